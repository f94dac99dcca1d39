import { describe, expect, it, test } from 'vitest';
import { SUPPORTED_LOCALE_CODES } from '@/core/languages';
import { syncI18nLocale } from '@/core/texts';
import {
  extractActiveSubstances,
  getSubstanceDisplayName,
  splitIngredientSegments,
} from './activeSubstances';
import { aliasMatchesNormalized, findSubstances, normalizeText } from './matching';
import { CLINICAL_SUBSTANCES } from './substances';

const found = (name: string, inn?: string, composition?: string) =>
  extractActiveSubstances({ name, inn, composition }, 'ru').map(
    ({ canonicalId, matchedFrom }) => `${canonicalId} ${matchedFrom}`,
  );

test.each([
  ['миг 400', 'миг', true],
  ['от миг-рени', 'миг', true],
  ['мигрень', 'миг', false],
  ['тамиг', 'миг', false],
  ['миг2', 'миг', false],
  ['таблетки ибупрофена', 'Ибупрофен', true],
  ['дезибупрофен', 'ибупрофен', false],
  ['тромбо асс', 'Тромбо  Асс', true],
  ['тромбоасс', 'тромбо асс', false],
  ['5 разоў на дзень', 'разо', false],
  ['мёд', 'ё', false],
  ['', 'миг', false],
])('"%s" names "%s": %s', (text, alias, isNamed) => {
  expect(aliasMatchesNormalized(normalizeText(text), alias)).toBe(isNamed);
});

it('finds every substance by each of its names, and no name belongs to two', () => {
  const owners = new Map<string, string>();
  for (const { id, aliases } of CLINICAL_SUBSTANCES) {
    for (const alias of aliases) {
      expect(owners.get(alias), alias).toBeUndefined();
      owners.set(alias, id);
    }
  }
  for (const [alias, id] of owners) {
    const text = `(препарат ${alias.toUpperCase()}, 20 шт.)`;
    const expected = CLINICAL_SUBSTANCES.filter(({ aliases }) =>
      aliases.some((name) => aliasMatchesNormalized(normalizeText(text), name)),
    );
    expect(expected.map((substance) => substance.id)).toContain(id);
    expect(findSubstances(normalizeText(text)), alias).toEqual(expected);
  }
});

it.each(SUPPORTED_LOCALE_CODES)('knows every substance by what the app calls it in %s', (lng) => {
  for (const { id } of CLINICAL_SUBSTANCES) {
    const name = getSubstanceDisplayName(id, lng);
    expect(
      findSubstances(normalizeText(name)).map((substance) => substance.id),
      name,
    ).toEqual([id]);
  }
});

test.each([
  ['Нурофен', ['ibuprofen name']],
  ['Терафлю Лимон', ['paracetamol brand', 'phenylephrine brand']],
  ['Цитрамон П', ['aspirin brand', 'paracetamol brand', 'caffeine brand']],
  ['Кальций - Д3 Никомед', ['calcium brand', 'vitamin_d brand']],
  ['Next', ['ibuprofen brand', 'paracetamol brand']],
  ['Nextera', []],
  ['Энап', ['enalapril name']],
  ['Энап Н', ['enalapril brand', 'hydrochlorothiazide brand']],
  ['Энап новый', ['enalapril name']],
  ['Лозап плюс', ['losartan brand', 'hydrochlorothiazide brand']],
  ['Лориста', ['losartan name']],
  ['Вода', []],
  ['Аўгментын', ['amoxicillin brand', 'clavulanic_acid brand']],
  ['Тэрафлю', ['paracetamol brand', 'phenylephrine brand']],
  ['Вітамін D3 2000 МА', ['vitamin_d name']],
  ['D3 дәрумені 2000 ХБ', ['vitamin_d name']],
  // Neither iron nor a blood thinner, but a gland, a ketone and "times".
  ['Щитовидная железа', []],
  ['Кетоновые полоски', []],
  ['2 раза в день, 2 разы на дзень', []],
])('%s contains %s', (name, substances) => {
  expect(found(name)).toEqual(substances);
});

describe('the sources', () => {
  it('name a substance once, as it was found first', () => {
    expect(found('Нурофен', 'Ибупрофен')).toEqual(['ibuprofen inn']);
    expect(found('Терафлю', 'фенилэфрин', 'терафлю, кофеин')).toEqual([
      'phenylephrine inn',
      'paracetamol composition',
      'caffeine composition',
    ]);
  });

  it('leave what is unknown in the INN as a substance of its own', () => {
    const substances = extractActiveSubstances(
      { name: 'X', inn: 'Ибупрофен 200 мг + Неведомин 5,5 мг' },
      'en',
    );
    expect(substances).toMatchObject([
      { canonicalId: 'ibuprofen', matchedFrom: 'inn', drugClasses: ['nsaid'], displayNameRu: 'Ibuprofen' },
      { canonicalId: 'raw:неведомин', matchedFrom: 'inn', drugClasses: [], displayNameRu: 'Неведомин' },
    ]);
    expect(found('X', 'Абв')).toEqual([]);
    expect(found('X', 'Абвг')).toEqual(['raw:абвг inn']);
    expect(found('X', 'Неведомин; неведомина гидрат')).toEqual(['raw:неведомин inn']);
  });
});

test.each([
  ['Амоксициллин 875 мг+клавулановая кислота 125мг', ['амоксициллин', 'клавулановая кислота']],
  ['железо и фолиевая кислота with zinc', ['железо', 'фолиевая кислота', 'zinc']],
  ['Форте Неведомин №20 таблетки 5%', ['неведомин']],
  ['Индий | 12.5mg', ['индий']],
  ['рэтынол 5000 МА і біятын, парашок', ['рэтынол', 'біятын']],
  [null, []],
])('the ingredients of "%s" are %s', (inn, segments) => {
  expect(splitIngredientSegments(inn)).toEqual(segments);
});

it('names substances in the language asked for, or else the current one', () => {
  syncI18nLocale('en');
  const [substance] = extractActiveSubstances({ name: 'Аспирин' });
  expect(substance?.displayNameRu).toBe('Acetylsalicylic acid');
  syncI18nLocale('ru');
  expect(substance?.displayNameRu).toBe(getSubstanceDisplayName('aspirin', 'RU'));
  expect(getSubstanceDisplayName('aspirin', 'EN')).toBe('Acetylsalicylic acid');
  expect([getSubstanceDisplayName('raw:'), getSubstanceDisplayName('new_one')]).toEqual(['raw:', 'new_one']);
});
