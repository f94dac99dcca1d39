import { expect, test } from 'vitest';
import { aCourse, aSlot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import type { IntakeSlot } from '../records/course';
import { calculateDayIndicator, calculateDayProgress } from './dayProgress';

const asNeeded = aCourse({ id: 'prn', schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 } });
const courses = new Map([aCourse(), asNeeded].map((course) => [course.id, course]));
const at = (scheduledTimeIso: string, status: IntakeSlot['status'], more: Partial<IntakeSlot> = {}) =>
  aSlot({ id: scheduledTimeIso, scheduledTimeIso, status, ...more });
const prnTaken = aSlot({ medicationId: 'prn', scheduledTimeIso: null, status: 'TAKEN' });
const prnPlaceholder = aSlot({ medicationId: 'prn', scheduledTimeIso: null, status: 'PRN' });

const progress = (slots: IntakeSlot[], today = FIRST_DAY) =>
  calculateDayProgress(slots, courses, '09:00', FIRST_DAY, today);

test('as-needed intakes count apart from planned ones', () => {
  const slots = [
    at('07:00', 'TAKEN'),
    at('08:00', 'MISSED'),
    at('20:00', 'UPCOMING', { medicationId: 'a deleted course' }),
    prnTaken,
    prnTaken,
    prnPlaceholder,
  ];
  expect(progress(slots)).toEqual({
    plannedTotal: 3,
    plannedTaken: 1,
    missedCount: 1,
    prnTakenCount: 2,
    completionPercent: 33,
    nextSlotId: '20:00',
    minutesUntilNext: 660,
  });
  expect(progress([prnTaken]).completionPercent).toBe(100);
  expect(progress([])).toMatchObject({ completionPercent: 0, nextSlotId: null, minutesUntilNext: null });
});

test('the next intake is the earliest open one, moved intakes by their new time', () => {
  const slots = [
    at('08:30', 'DUE'),
    at('10:00', 'UPCOMING'),
    at('21:00', 'SNOOZED', { oneTimeOverrideTimeIso: '07:00' }),
    at('06:00', 'TAKEN'),
  ];
  expect(progress(slots.slice(0, 2))).toMatchObject({ nextSlotId: '08:30', minutesUntilNext: -30 });
  expect(progress(slots)).toMatchObject({ nextSlotId: '21:00', minutesUntilNext: -120 });
  expect(progress(slots, '2030-01-01')).toMatchObject({ nextSlotId: '10:00', minutesUntilNext: null });
});

test.each<[indicator: string, slots: IntakeSlot[]]>([
  ['EMPTY', [prnTaken, prnPlaceholder]],
  ['HAS_MISSED', [at('08:00', 'TAKEN'), at('09:00', 'MISSED'), at('10:00', 'DUE')]],
  ['ALL_TAKEN', [at('08:00', 'TAKEN'), prnPlaceholder]],
  ['IN_PROGRESS', [at('08:00', 'TAKEN'), at('10:00', 'DUE')]],
])('a day is %s', (indicator, slots) => {
  expect(calculateDayIndicator(slots, courses)).toBe(indicator);
});
