/*
 * Puts one slot or none on each of six days and checks in a single call how slots are grouped by
 * date, filtered by member and course, and summed up.
 */
import { expect, test } from 'vitest';
import type { IntakeSlot } from '@/domain/records/course';
import { aCourse, aMember, aSlot } from '../../../../tests/fixtures/smallFamily';
import { weekIndicators } from './weekIndicators';

/**
 * The zero is part of the text, so this gives a valid date for one-digit days alone.
 */
const day = (number: number) => `2026-10-0${number}`;

test('each day tells of the shown members, moved intakes and those whose course is gone or paused', () => {
  const anna = aMember({ id: 'anna', hasOwnDevice: true });
  const boris = aMember({ id: 'boris', hasOwnDevice: true });
  const courses = [
    aCourse({ id: 'paused', memberId: 'anna', status: 'PAUSED' }),
    aCourse({ id: 'hidden', memberId: 'boris', visibility: 'PRIVATE' }),
  ];
  const slot = (slotDay: number, fields: Partial<IntakeSlot>) =>
    aSlot({ id: `${slotDay}`, memberId: 'anna', medicationId: 'paused', dateIso: day(slotDay), ...fields });
  // Day 2 counts although its course is not in the map. Day 3's slot has moved, so day 3 is empty
  // and day 4 has the miss. Day 5 drops out because Anna may not see Boris's private course, day 6
  // because Clara is not shown.
  const slots = [
    slot(1, { status: 'UPCOMING' }),
    slot(2, { status: 'TAKEN', medicationId: 'gone' }),
    slot(3, { status: 'MISSED', oneTimeOverrideDateIso: day(4) }),
    slot(5, { status: 'MISSED', memberId: 'boris', medicationId: 'hidden' }),
    slot(6, { status: 'MISSED', memberId: 'clara' }),
  ];

  const indicators = weekIndicators([1, 2, 3, 4, 5, 6].map(day), slots, {
    currentUser: anna,
    shownMemberIds: new Set(['anna', 'boris']),
    medsById: new Map(courses.map((course) => [course.id, course])),
    membersById: new Map([anna, boris].map((member) => [member.id, member])),
  });
  expect(indicators).toEqual(['IN_PROGRESS', 'ALL_TAKEN', 'EMPTY', 'HAS_MISSED', 'EMPTY', 'EMPTY']);
});
