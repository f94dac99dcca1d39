// Icons that stand for a care event and for the family as a whole.
import type { FamilyMember } from '@/domain/records/member';
import { codeWord } from '@/domain/records/storedTexts';
import { resolvePetSpeciesIcon } from './petSpecies';

const careEventIcons = new Map([
  ['VACCINATION', 'form-injection'],
  ['FLEA_TICK', 'pest_control'],
  ['DEWORMING', 'care-deworming'],
  ['VET_VISIT', 'prototype-pet-care'],
  ['DOCTOR_VISIT', 'local_hospital'],
  ['LAB_TEST', 'care-lab-test'],
]);

export function resolveCareEventIcon(type: string): string {
  return careEventIcons.get(codeWord(type)) ?? 'fam-care-event';
}

interface FamilyPicture {
  icon: string;
  fewestChildren: number;
  mostChildren: number;
  cats: number;
  dogs: number;
}

/** The pictures of families with two adults or more; in each, all pets are cats and dogs. */
const familyPictures: readonly FamilyPicture[] = [
  { icon: 'fam-group-one-child', fewestChildren: 1, mostChildren: 1, cats: 0, dogs: 0 },
  { icon: 'fam-group-two-children', fewestChildren: 2, mostChildren: 2, cats: 0, dogs: 0 },
  { icon: 'fam-group-one-child-cat', fewestChildren: 1, mostChildren: 1, cats: 1, dogs: 0 },
  { icon: 'fam-group-one-child-dog', fewestChildren: 1, mostChildren: 1, cats: 0, dogs: 1 },
  { icon: 'fam-group-one-child-two-pets', fewestChildren: 1, mostChildren: 1, cats: 1, dogs: 1 },
  { icon: 'fam-group-two-children-one-pet', fewestChildren: 2, mostChildren: 2, cats: 0, dogs: 1 },
  { icon: 'fam-group-two-children-two-pets', fewestChildren: 2, mostChildren: Infinity, cats: 1, dogs: 1 },
];

type GroupMember = Pick<FamilyMember, 'role' | 'isArchived' | 'name' | 'petMeta'>;

/** The picture that shows who belongs to the family, or the general one. */
export function resolveFamilyGroupIcon(members: readonly GroupMember[]): string {
  const present = members.filter((member) => !member.isArchived);
  const pets = present.filter((member) => member.role === 'PET_NO_DEVICE');
  const children = present.filter((member) => member.role === 'CHILD_NO_DEVICE').length;
  const adults = present.length - pets.length - children;
  const petIcons = pets.map(resolvePetSpeciesIcon);
  const cats = petIcons.filter((icon) => icon === 'fam-pet-cat').length;
  const dogs = petIcons.filter((icon) => icon === 'fam-pet-dog').length;

  const picture =
    adults >= 2 &&
    cats + dogs === pets.length &&
    familyPictures.find(
      (candidate) =>
        children >= candidate.fewestChildren &&
        children <= candidate.mostChildren &&
        cats === candidate.cats &&
        dogs === candidate.dogs,
    );
  return picture ? picture.icon : 'fam-group';
}
