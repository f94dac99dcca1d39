import { describe, expect, it } from 'vitest';
import type { FamilyMember, PetMeta } from '@/domain/records/member';
import { aMember } from '../../../../tests/fixtures/smallFamily';
import { applyPetEdit, type PetEdit, petEditOf, targetWeightFault } from './petEdit';

const aPet = (petMeta: Partial<PetMeta> = {}, overrides: Partial<FamilyMember> = {}) =>
  aMember({
    id: 'barsik',
    name: 'Barsik',
    role: 'PET_NO_DEVICE',
    petMeta: { species: 'Cat', ...petMeta },
    ...overrides,
  });

const edited = (pet: FamilyMember, changes: Partial<PetEdit> = {}) =>
  applyPetEdit(pet, { ...petEditOf(pet, 'en'), ...changes }, 'en');

it('saves an untouched form as it was, with what the form does not show', () => {
  const pet = aPet(
    {
      breed: 'Siberian',
      passportNumber: 'VET-1',
      chipNumber: '643',
      clinicName: 'White Fang',
      targetWeightMinKg: 4,
      targetWeightMaxKg: 5.5,
    },
    {
      initials: 'BA',
      birthDateIso: '2020-05-04',
      avatarIconKey: 'fam-pet-cat',
      allergies: ['chicken'],
      notes: 'shy',
    },
  );
  expect(edited(pet)).toEqual(pet);
  expect(edited(aPet()).avatarIconKey).toBe('fam-pet-cat');
});

it.each([
  ['4,5', 4.5],
  [' 4.5 ', 4.5],
  ['0', 0],
  ['', undefined],
  ['about 5', undefined],
])('reads a target typed as "%s" as %s', (leastWeight, expected) => {
  const { petMeta } = edited(aPet({ targetWeightMinKg: 3 }), { leastWeight });
  expect(petMeta?.targetWeightMinKg).toBe(expected);
});

it.each([
  ['4', '5.5', null],
  ['4,500', '4.5', null],
  ['', '4', null],
  ['5.5', '4', 'Enter a number, 5.5 or more'],
])('a healthy weight from "%s" to "%s" kg: %s', (leastWeight, greatestWeight, fault) => {
  expect(targetWeightFault({ leastWeight, greatestWeight })).toBe(fault);
});

it.each([
  ['Barsik', 'BA'],
  ['tom sawyer junior', 'TS'],
  ['🐈 Tom', '🐈T'],
  ['X', 'X'],
])('%s is shortened to %s', (name, initials) => {
  expect(edited(aPet(), { name }).initials).toBe(initials);
});

describe('species', () => {
  it.each([
    ['Chinchilla', 'Mia', 'other', 'Chinchilla'],
    ['Pet', 'Barsik', 'cat', ''],
    ['Собака', 'Mia', 'dog', ''],
  ])('%s of %s opens as %s', (species, name, speciesId, customSpecies) => {
    expect(petEditOf(aPet({ species }, { name }), 'en')).toMatchObject({ speciesId, customSpecies });
  });

  it.each<[Partial<PetEdit>, string, string]>([
    [{ speciesId: 'dog' }, 'Dog', 'fam-pet-dog'],
    [{ speciesId: 'other', customSpecies: ' Hedgehog ' }, 'Hedgehog', 'fam-pet'],
    [{ speciesId: 'other' }, 'Pet', 'fam-pet'],
  ])('%o is kept as %s and takes the place of the portrait', (changes, species, avatarIconKey) => {
    const portrayed = aPet({}, { avatarLocalKey: 'barsik', avatarIconKey: null });
    const { petMeta, ...pet } = edited(portrayed, changes);
    expect(petMeta?.species).toBe(species);
    expect(pet).toMatchObject({ avatarLocalKey: undefined, avatarIconKey });
  });

  it('leaves a photo, and a portrait of the same species', () => {
    const photographed = aPet({}, { avatarBase64: 'data:a', avatarIconKey: null });
    expect(edited(photographed, { speciesId: 'dog' }).avatarIconKey).toBeNull();
    const portrayed = aPet({}, { avatarLocalKey: 'barsik', avatarIconKey: null });
    expect(edited(portrayed)).toMatchObject({ avatarLocalKey: 'barsik', avatarIconKey: null });
  });
});
