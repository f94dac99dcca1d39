import { describe, expect, it } from 'vitest';
import { getLocalizedPetSpeciesOptions } from '@/design/avatars/petSpecies';
import { firstWeightKg, memberFromForm } from './memberFromForm';
import { emptyForm, type NewMemberForm, withProfileType, withSpecies } from './newMemberForm';

const person = (changed: Partial<NewMemberForm> = {}) => ({
  ...emptyForm(),
  name: ' Anna  Maria ',
  ...changed,
});
const pet = (changed: Partial<NewMemberForm> = {}) => ({ ...emptyForm('pet'), name: 'Rex', ...changed });
const photo = { avatarBase64: 'data:image/jpeg;base64,AAAA' };

describe('memberFromForm', () => {
  it('leaves out what nobody filled in', () => {
    expect(JSON.parse(JSON.stringify(memberFromForm(person())))).toEqual({
      name: 'Anna  Maria',
      role: 'MEMBER_WITH_DEVICE',
      hasOwnDevice: true,
      contact: '',
      initials: 'AM',
      isCurrentUser: false,
      isArchived: false,
      avatarBase64: null,
      avatarIconKey: null,
      birthDateIso: null,
      allergies: [],
    });
  });

  it.each([
    [person({ role: 'HELPER' }), { role: 'HELPER', hasOwnDevice: true }],
    [withProfileType(person({ role: 'HELPER' }), 'child'), { role: 'CHILD_NO_DEVICE', hasOwnDevice: false }],
    [withProfileType(person(), 'no_device'), { role: 'ADULT_NO_DEVICE', hasOwnDevice: false }],
    [person({ allergies: ' Penicillin , , lactose,' }), { allergies: ['Penicillin', 'lactose'] }],
    [person({ picture: { avatarLocalKey: 'viza' } }), { avatarLocalKey: 'viza', avatarIconKey: null }],
    [pet(), { role: 'PET_NO_DEVICE', avatarIconKey: 'fam-pet-cat', petMeta: { species: 'Cat' } }],
    // The breed does not decide what a pet of no said species looks like.
    [pet({ species: ' ', breed: 'Corgi' }), { avatarIconKey: 'fam-pet', petMeta: { species: 'Pet' } }],
    [pet({ picture: { avatarIconKey: 'fam-pet-dog' } }), { avatarIconKey: 'fam-pet-dog' }],
    [pet({ picture: { avatarLocalKey: 'barsik' } }), { avatarLocalKey: 'barsik', avatarIconKey: null }],
    [pet({ picture: photo }), { ...photo, avatarLocalKey: undefined, avatarIconKey: null }],
    [
      pet({ leastWeight: '4,5', greatestWeight: ' 5.25 ' }),
      { petMeta: { targetWeightMinKg: 4.5, targetWeightMaxKg: 5.25 } },
    ],
    [
      pet({ leastWeight: '0', greatestWeight: 'five' }),
      { petMeta: { targetWeightMinKg: undefined, targetWeightMaxKg: undefined } },
    ],
  ])('case %#', (form, expected) => {
    expect(memberFromForm(form)).toMatchObject(expected);
  });
});

it.each([
  ['4,856', 4.86],
  [' 12 ', 12],
  ['0', null],
  ['0,004', null],
  ['-3', null],
  ['heavy', null],
  ['1,2,3', null],
  ['', null],
])('reads the first weight "%s"', (firstWeight, weightKg) => {
  expect(firstWeightKg(pet({ firstWeight }))).toBe(weightKg);
  expect(firstWeightKg(person({ firstWeight }))).toBeNull();
});

it('keeps the picture where it fits the new type or species', () => {
  const pictureAs = (type: NewMemberForm['type'], picture: NewMemberForm['picture']) =>
    withProfileType(pet({ picture }), type).picture;
  expect(pictureAs('child', { avatarLocalKey: 'barsik' })).toEqual({});
  expect(pictureAs('child', { avatarIconKey: 'fam-pet-dog' })).toEqual({});
  expect(pictureAs('child', photo)).toEqual(photo);
  expect(pictureAs('pet', { avatarLocalKey: 'viza' })).toEqual({ avatarLocalKey: 'viza' });

  const dog = getLocalizedPetSpeciesOptions('en').find(({ id }) => id === 'dog')!;
  expect(withSpecies(pet({ picture: { avatarLocalKey: 'barsik' } }), dog)).toMatchObject({
    species: 'Dog',
    picture: { avatarIconKey: 'fam-pet-dog' },
  });
  expect(withSpecies(pet({ picture: photo }), dog).picture).toEqual(photo);
});
