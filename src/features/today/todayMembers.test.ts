import { expect, it } from 'vitest';
import type { FamilyMember } from '@/domain/records/member';
import { aCourse, aMember } from '../../../tests/fixtures/smallFamily';
import { groupTodayMembers, shownMemberIds } from './todayMembers';

const viewer = aMember({ id: 'anna' });
const family = [
  aMember({ id: 'cat', role: 'PET_NO_DEVICE', hasOwnDevice: false }),
  viewer,
  aMember({ id: 'open', role: 'HELPER' }),
  aMember({ id: 'watched', role: 'HELPER', intakeVisibility: 'FAMILY_SUPERVISED' }),
  aMember({ id: 'closed', role: 'HELPER', intakeVisibility: 'PRIVATE' }),
  aMember({ id: 'half open', role: 'HELPER', intakeVisibility: 'PRIVATE' }),
  aMember({ id: 'gone', role: 'HELPER', isArchived: true }),
];
const courses = [aCourse({ memberId: 'half open', visibility: 'SHARED' }), aCourse({ memberId: 'closed' })];
const ids = (members: FamilyMember[]) => members.map(({ id }) => id);

it('tells whom the viewer cares for, whom he may only look at, and who keeps it private', () => {
  const groups = groupTodayMembers(viewer, family, courses);
  expect(ids(groups.supervised)).toEqual(['cat', 'watched']);
  expect(ids(groups.viewOnly)).toEqual(['open', 'half open']);
  expect(ids(groups.hidden)).toEqual(['closed']);
  expect(ids(groups.visible)).toEqual(['cat', 'anna', 'open', 'watched', 'half open']);
});

it.each([
  ['FOCUS', ['anna', 'cat']],
  ['ONLY_ME', ['anna']],
  ['open', ['open']],
  ['closed', ['anna', 'cat']],
  ['gone', ['anna', 'cat']],
])('the filter %s shows %j', (filter, expected) => {
  const { visible } = groupTodayMembers(viewer, family, courses);
  expect([...shownMemberIds(filter, viewer, ['anna', 'cat'], visible)]).toEqual(expected);
});
