import { describe, expect, it } from 'vitest';
import {
  classifySpeciesText,
  getLocalizedPetSpeciesOptions,
  getPetSpeciesLabel,
  resolvePetSpeciesIcon,
} from './petSpecies';

describe('classifySpeciesText', () => {
  it.each(['ru', 'be', 'kk', 'en'])('recognises what the species picker stores in %s', (language) => {
    for (const { id, icon, label, shortLabel } of getLocalizedPetSpeciesOptions(language)) {
      const expected = id === 'other' ? null : icon;
      expect([label, classifySpeciesText(label)]).toEqual([label, expected]);
      expect([shortLabel, classifySpeciesText(shortLabel)]).toEqual([shortLabel, expected]);
    }
  });

  it.each([
    ['шотландская овчарка', 'fam-pet-dog'],
    ['catfish', 'fam-pet-cat'],
    ['Ит, үлкен', 'fam-pet-dog'],
    ['итальянская борзая', null],
    ['Попугай Ара', 'fam-pet-bird'],
    ['Синий ара', 'fam-pet-bird'],
    ['Карамелька', null],
    ['чарапаха', 'fam-pet-turtle'],
    ['Теңіз  шошқасы', 'fam-pet-guinea-pig'],
    ['трусливый', null],
    ['шиншилла', null],
    ['  ', null],
  ])('reads "%s" as %s', (text, icon) => {
    expect(classifySpeciesText(text)).toBe(icon);
  });
});

describe('resolvePetSpeciesIcon', () => {
  it.each([
    ['a known species', { name: 'Рекс', petMeta: { species: 'Кот' } }, 'fam-pet-cat'],
    [
      'an unknown species keeps the general icon',
      { name: 'Барсик', petMeta: { species: 'шиншилла' } },
      'fam-pet',
    ],
    [
      'a general word leaves it to the name',
      { name: 'Барсик', petMeta: { species: ' Other PET ' } },
      'fam-pet-cat',
    ],
    ['the breed alone', { petMeta: { species: '', breed: 'корги' } }, 'fam-pet-dog'],
    ['nothing known', { name: 'Чип' }, 'fam-pet'],
    ['no member', undefined, 'fam-pet'],
  ])('%s', (_case, member, icon) => {
    expect(resolvePetSpeciesIcon(member)).toBe(icon);
  });

  it('takes the label of "other" in any language for a general word', () => {
    for (const language of ['ru', 'be', 'kk', 'en']) {
      const species = getPetSpeciesLabel('unicorn', language);
      expect(resolvePetSpeciesIcon({ name: 'корги', petMeta: { species } })).toBe('fam-pet-dog');
    }
  });
});
