import { expect, test } from 'vitest';
import { addDays } from '@/core/dates';
import { aCourse, aSlot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import type { Course, CycleSchedule, DailySchedule, TitrationStep } from '../records/course';
import {
  effectiveDoseForDate,
  effectiveUnitsForDate,
  effectiveUnitsForSlot,
  resolveSlotDoseAmount,
} from './doses';

const DAILY: DailySchedule = { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00', '20:00'] };
const CYCLE: CycleSchedule = {
  kind: 'COURSE',
  takeDays: 2,
  pauseDays: 1,
  repeatCount: null,
  pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  times: ['08:00'],
  titrationSteps: [],
};

const days = (doseAmount: number, durationValue: number): TitrationStep => ({
  doseAmount,
  durationValue,
  isCycles: false,
});
const cycles = (doseAmount: number, durationValue: number): TitrationStep => ({
  doseAmount,
  durationValue,
  isCycles: true,
});

function dosesOf(course: Course, count: number): number[] {
  return Array.from({ length: count }, (_, day) => effectiveDoseForDate(course, addDays(FIRST_DAY, day)));
}

test.each<[name: string, schedule: Course['schedule'], doses: number[]]>([
  [
    'steps in days',
    { ...DAILY, titrationSteps: [days(0.5, 2), days(1, 2), days(3, 1)] },
    [0.5, 0.5, 1, 1, 3, 3, 3],
  ],
  ['steps in cycles', { ...CYCLE, titrationSteps: [cycles(1, 1), cycles(4, 1)] }, [1, 1, 1, 4, 4, 4, 4]],
  // Each kind counts its own durations from the start: the cycle step ends with day 3, the day steps don't wait.
  ['both kinds', { ...CYCLE, titrationSteps: [cycles(1, 1), days(2, 5), days(3, 1)] }, [1, 1, 1, 2, 2, 3, 3]],
  [
    'a step without a length lasts a week',
    { ...DAILY, titrationSteps: JSON.parse('[{"doseAmount":7},{"doseAmount":9}]') },
    [7, 7, 7, 7, 7, 7, 7, 9],
  ],
  ['no steps', { ...DAILY }, [2, 2]],
  ['a kind without steps', { kind: 'EVERY_N_DAYS', intervalDays: 1, time: '08:00' }, [2, 2]],
])('doses with %s', (_name, schedule, doses) => {
  const course = aCourse({ schedule, doseAmount: 2 });
  expect(dosesOf(course, doses.length)).toEqual(doses);
  expect(effectiveDoseForDate(course, addDays(FIRST_DAY, -1))).toBe(2);
});

test('the dose of a time of day wins over titration, and draws its share of stock', () => {
  const schedule: DailySchedule = { ...DAILY, slotDoses: { '08:00': 2 }, titrationSteps: [days(0.5, 1)] };
  const course = aCourse({ schedule, doseAmount: 1, unitsPerIntake: 3 });
  expect(effectiveDoseForDate(course, FIRST_DAY, '08:00')).toBe(2);
  expect(effectiveDoseForDate(course, FIRST_DAY, '20:00')).toBe(0.5);
  expect(effectiveUnitsForDate(course, FIRST_DAY, '08:00')).toBe(6);
  expect(effectiveUnitsForDate(course, FIRST_DAY, '20:00')).toBe(1.5);
});

test('an intake draws an eighth of a unit at least', () => {
  const schedule: DailySchedule = { ...DAILY, titrationSteps: [days(0.05, 1)] };
  expect(effectiveUnitsForDate(aCourse({ schedule }), FIRST_DAY)).toBe(0.125);
});

test('what was really taken decides dose and units', () => {
  const course = aCourse({ doseAmount: 500, unitsPerIntake: 1 });
  const slot = aSlot({ actualDoseAmount: 750 });
  expect(resolveSlotDoseAmount(course, slot)).toBe(750);
  expect(resolveSlotDoseAmount(course, { ...slot, actualDoseAmount: 0 })).toBe(500);
  expect(effectiveUnitsForSlot(course, FIRST_DAY, '08:00', 750)).toBe(1.5);
  expect(effectiveUnitsForSlot(course, FIRST_DAY, '08:00', 1)).toBe(0.01);
  expect(effectiveUnitsForSlot(course, FIRST_DAY, '08:00', Number.NaN)).toBe(1);
  expect(effectiveUnitsForSlot(aCourse({ doseAmount: 0 }), FIRST_DAY, '08:00', 1.23456)).toBe(1.235);
});

test('an intake of the planned dose draws the planned units, whatever the course says of them', () => {
  const schedule: DailySchedule = { ...DAILY, titrationSteps: [days(0.05, 1)] };
  expect(effectiveUnitsForSlot(aCourse({ schedule }), FIRST_DAY, '08:00', 0.05)).toBe(0.125);
  const { unitsPerIntake: _, ...older } = aCourse({ doseAmount: 500, doseUnit: 'MG' });
  expect(effectiveUnitsForSlot(JSON.parse(JSON.stringify(older)), FIRST_DAY, '08:00', 500)).toBe(1);
});

test('a pending update brings its dose and its units on its day', () => {
  const course = aCourse({
    doseAmount: 1,
    unitsPerIntake: 1,
    pendingUpdate: {
      effectiveDateIso: addDays(FIRST_DAY, 1),
      doseAmount: 2,
      unitsPerIntake: 4,
      schedule: DAILY,
    },
  });
  expect(dosesOf(course, 2)).toEqual([1, 2]);
  expect(effectiveUnitsForSlot(course, FIRST_DAY, '08:00', 2)).toBe(2);
  expect(effectiveUnitsForSlot(course, addDays(FIRST_DAY, 1), '08:00', 2)).toBe(4);
});
