import { expect, it } from 'vitest';
import { nowTimeHHmm, todayIso } from '@/core/dates';
import type { Course } from '@/domain/records/course';
import { damagedCopies } from '../../tests/fixtures/damagedCopies';
import { aCourse, aMember, aSlot } from '../../tests/fixtures/smallFamily';
import { findFirstUnplannedAlarms } from './firstUnplannedAlarm';
import { computeReminderPlan } from './reminderPlan';
import { aCareEvent, type PlannedFamily, planInputFor } from './testing/planFor';

/** The plan is made on 3 March at 07:00, and ends a week later. */
function firstUnplanned(family: PlannedFamily): string | null {
  const input = planInputFor(family);
  const [alarm] = findFirstUnplannedAlarms(input, computeReminderPlan(input).plannedThroughMillis);
  return alarm ? `${todayIso(alarm.triggerAtMillis)} ${nowTimeHHmm(alarm.triggerAtMillis)}` : null;
}

const withCourse = (changes: Partial<Course>): PlannedFamily => ({ courses: [aCourse(changes)] });
const lastSlot = aSlot({ dateIso: '2025-03-10' });

it.each<[string, PlannedFamily, string | null]>([
  ['a course without an end', {}, '2025-03-10 08:00'],
  ['its announcement', { settings: { preReminderEnabled: true } }, '2025-03-10 07:45'],
  ['a dose taken ahead', { slots: [{ ...lastSlot, status: 'TAKEN' }] }, '2025-03-11 08:00'],
  ['a course that begins later', withCourse({ startDateIso: '2025-05-01' }), '2025-05-01 08:00'],
  [
    'an injection twice a year',
    withCourse({ schedule: { kind: 'EVERY_N_DAYS', intervalDays: 180, time: '09:00' } }),
    '2025-08-30 09:00',
  ],
  [
    'a pause that ends',
    withCourse({ status: 'PAUSED', autoResumeDateIso: '2025-04-02' }),
    '2025-04-02 08:00',
  ],
  [
    'a plan that is full',
    {
      ...withCourse({ endDateIso: '2025-03-04' }),
      slots: [aSlot(), aSlot({ dateIso: '2025-03-04' })],
      maxPending: 1,
    },
    '2025-03-04 08:00',
  ],
  ['a course that ends within the plan', withCourse({ endDateIso: '2025-03-09' }), null],
  [
    'a taper that is to be held instead of ending',
    withCourse({
      endDateIso: '2025-03-09',
      pendingUpdate: { ...aCourse(), effectiveDateIso: '2025-03-09', endDateIso: null },
    }),
    '2025-03-10 08:00',
  ],
  ['only a repeat', { ...withCourse({ endDateIso: '2025-03-10' }), slots: [lastSlot], now: '08:05' }, null],
  ['a pause without an end', withCourse({ status: 'PAUSED' }), null],
  ['doses as needed', withCourse({ schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 } }), null],
  ['an archived member', { members: [aMember({ isArchived: true })] }, null],
  ['a care event', { courses: [], events: [aCareEvent({ dateIso: '2025-03-20' })] }, null],
  ['reminders switched off', { settings: { enabled: false } }, null],
])('beyond the plan: %s', (_, family, expected) => {
  expect(firstUnplanned(family)).toBe(expected);
});

it('is not kept from a course by a damaged one', () => {
  for (const damaged of damagedCopies(aCourse({ id: 'damaged' }))) {
    expect(firstUnplanned({ courses: [damaged, aCourse()] })).not.toBeNull();
  }
});
