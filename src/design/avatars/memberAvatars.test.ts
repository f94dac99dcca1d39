import { describe, expect, it } from 'vitest';
import { damagedCopies } from '../../../tests/fixtures/damagedCopies';
import { getKalvioPngAsset } from '../icons/iconPictures';
import { BUNDLED_AVATARS, isPhoto, isSameImage, normalizeAvatarDataUri } from './avatarImages';
import {
  type AvatarMember,
  isCatMember,
  resolveAccountAvatarSource,
  resolveMemberAvatarSource,
} from './memberAvatars';

const pet = (name: string, species = '', rest: AvatarMember = {}): AvatarMember => ({
  role: 'PET_NO_DEVICE',
  name,
  petMeta: { species },
  ...rest,
});

describe('resolveMemberAvatarSource', () => {
  const photo = { uri: 'data:image/jpeg;base64,abc' };
  it.each<[string, AvatarMember | null, unknown]>([
    ['no member', null, null],
    [
      'an own photo above all',
      pet('Барсик', 'кот', { avatarBase64: ' abc ', avatarIconKey: 'fam-pet-dog' }),
      photo,
    ],
    [
      'a chosen icon',
      { avatarIconKey: 'fam-pet-rat', avatarLocalKey: 'mama' },
      getKalvioPngAsset('fam-pet-rat'),
    ],
    [
      'a portrait, where the icon has no picture',
      { avatarIconKey: 'none', avatarLocalKey: 'mama' },
      BUNDLED_AVATARS.mama,
    ],
    ['a name that only looks like a portrait', { avatarLocalKey: 'toString' }, null],
    ['a pet of a known species', pet('Рекс', 'Собака'), getKalvioPngAsset('fam-pet-dog')],
    ['a pet of another species, whatever its name', pet('Барсик', 'шиншилла'), BUNDLED_AVATARS.pet],
    ['a cat called Барсик', pet('Барсик', 'Other pet'), BUNDLED_AVATARS.barsik],
    [
      'a species makes a pet',
      { name: 'Мама', petMeta: { species: 'Bird' } },
      getKalvioPngAsset('fam-pet-bird'),
    ],
    ['a grandmother before her name', { name: 'Бабушка Анна' }, getKalvioPngAsset('fam-grandmother')],
    ['a name', { name: 'Анна', role: 'ORGANIZER' }, BUNDLED_AVATARS.viza],
    ['a child', { name: 'Оля', role: 'CHILD_NO_DEVICE' }, getKalvioPngAsset('fam-child')],
    ['an adult without a device', { name: 'Пётр', role: 'ADULT_NO_DEVICE' }, getKalvioPngAsset('fam-senior')],
    ['anybody else', { name: 'Пётр', role: 'HELPER' }, null],
  ])('%s', (_case, member, expected) => {
    expect(resolveMemberAvatarSource(member)).toEqual(expected);
  });

  it.each([
    ['Анина мама', BUNDLED_AVATARS.mama],
    ['Мишаня', BUNDLED_AVATARS.misha],
    ['Ганна', BUNDLED_AVATARS.viza],
    ['Прабабушка', getKalvioPngAsset('fam-grandmother')],
    ['Сергей Мамаев', null],
    ['Селена', null],
    ['Олег Мишарин', null],
    ['Жанна', null],
    ['Иван Бабушкин', null],
    ['Ольга Дедушкина', null],
  ])('takes "%s" for whom the name means', (name, expected) => {
    expect(resolveMemberAvatarSource({ name })).toEqual(expected);
  });

  it('prefers the photo of the account', () => {
    expect(resolveAccountAvatarSource('https://example.com/a.png', { name: 'Анна' })).toEqual({
      uri: 'https://example.com/a.png',
    });
    expect(resolveAccountAvatarSource('  ', { name: 'Анна' })).toBe(BUNDLED_AVATARS.viza);
  });
});

it.each([
  ['by species', pet('Мурка', 'Кошка'), true],
  ['by name, where the species says nothing', pet('Барсик', 'Other pet'), true],
  ['not by name alone', { name: 'Барсик', role: 'HELPER' as const }, false],
  ['the chosen icon decides', pet('Мурка', 'Кошка', { avatarIconKey: 'fam-pet-dog' }), false],
  ['by portrait', pet('Рекс', 'Собака', { avatarLocalKey: 'barsik' }), true],
  [
    'not by portrait under an own photo',
    pet('Рекс', 'Собака', { avatarLocalKey: 'barsik', avatarBase64: 'abc' }),
    false,
  ],
])('isCatMember: %s', (_case, member, expected) => {
  expect(isCatMember(member)).toBe(expected);
});

it('gives a damaged member some picture or none', () => {
  const member = pet('Мурка', 'Кошка', { id: 'm', avatarBase64: '', avatarIconKey: '', avatarLocalKey: '' });
  const damagedPets = damagedCopies({ species: '', breed: '' }).map((petMeta) => ({ ...member, petMeta }));
  for (const damaged of [...damagedCopies(member), ...damagedPets]) {
    expect(() => [resolveMemberAvatarSource(damaged), isCatMember(damaged)]).not.toThrow();
  }
});

it('reads stored photos', () => {
  expect(normalizeAvatarDataUri(' content://photos/1 ')).toEqual({ uri: 'content://photos/1' });
  expect(normalizeAvatarDataUri(' ')).toBeNull();
});

it('tells photos from pictures of the app, and compares by address', () => {
  expect(isPhoto({ uri: 'file:///photo.jpg' })).toBe(true);
  expect(isPhoto(BUNDLED_AVATARS.cat)).toBe(false);
  expect(isSameImage({ uri: 'file:///a' }, { uri: 'file:///a' })).toBe(true);
  expect(isSameImage({ uri: 'file:///a' }, { uri: 'file:///b' })).toBe(false);
});
