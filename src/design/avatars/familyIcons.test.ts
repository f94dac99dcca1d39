import { expect, it } from 'vitest';
import type { MemberRole } from '@/domain/records/enumerations';
import { resolveCareEventIcon, resolveFamilyGroupIcon } from './familyIcons';

const member = (role: MemberRole, species?: string, isArchived = false) => ({
  role,
  name: '',
  isArchived,
  petMeta: species ? { species } : undefined,
});
const adult = member('HELPER');
const senior = member('ADULT_NO_DEVICE');
const child = member('CHILD_NO_DEVICE');
const cat = member('PET_NO_DEVICE', 'Кот');
const dog = member('PET_NO_DEVICE', 'Dog');
const bird = member('PET_NO_DEVICE', 'Попугай');

it.each([
  [[adult, senior, child], 'fam-group-one-child'],
  [[adult, senior, child, member('CHILD_NO_DEVICE', undefined, true)], 'fam-group-one-child'],
  [[adult, senior, child, child], 'fam-group-two-children'],
  [[adult, senior, child, cat], 'fam-group-one-child-cat'],
  [[adult, senior, child, dog], 'fam-group-one-child-dog'],
  [[adult, senior, child, cat, dog], 'fam-group-one-child-two-pets'],
  [[adult, senior, child, child, dog], 'fam-group-two-children-one-pet'],
  [[adult, senior, child, child, child, cat, dog], 'fam-group-two-children-two-pets'],
  [[adult, senior, child, child, cat], 'fam-group'],
  [[adult, senior, child, bird], 'fam-group'],
  [[adult, senior, child, cat, bird], 'fam-group'],
  [[adult, senior, child, child, child], 'fam-group'],
  [[adult, child], 'fam-group'],
  [[], 'fam-group'],
])('%# is shown as the family %s', (members, icon) => {
  expect(resolveFamilyGroupIcon(members)).toBe(icon);
});

it('finds the icon of a care event, in capitals or not', () => {
  expect(resolveCareEventIcon('vaccination')).toBe('form-injection');
  expect(resolveCareEventIcon('PROCEDURE')).toBe('fam-care-event');
});
