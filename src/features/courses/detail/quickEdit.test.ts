import { expect, test } from 'vitest';
import type { Course, CycleSchedule, DailySchedule, ScheduleConfig } from '@/domain/records/course';
import { aCourse, aMedicine } from '../../../../tests/fixtures/smallFamily';
import {
  applyQuickEdit,
  plannedTimes,
  type QuickEdit,
  quickEditOf,
  withAddedTime,
  withToggledWeekday,
} from './quickEdit';

const TODAY = '2025-03-10';
const DAILY: DailySchedule = {
  kind: 'DAILY',
  daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
  times: ['08:00', '20:00'],
  slotDoses: { '08:00': 3, '20:00': 1 },
  titrationSteps: [{ doseAmount: 1, durationValue: 7, isCycles: false }],
};
const CYCLE: CycleSchedule = {
  ...DAILY,
  kind: 'COURSE',
  takeDays: 21,
  pauseDays: 7,
  repeatCount: null,
  pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  titrationSteps: [{ doseAmount: 1, durationValue: 1, isCycles: true }],
};

function edited(course: Course, changes: Partial<QuickEdit>, medicines = [aMedicine()]): Course {
  return applyQuickEdit(course, { ...quickEditOf(course, TODAY, 'ru'), ...changes }, medicines);
}

function scheduleAfter(schedule: ScheduleConfig, changes: Partial<QuickEdit>): ScheduleConfig {
  return edited(aCourse({ schedule, doseAmount: 2, unitsPerIntake: 2 }), changes).schedule;
}

test.each<[text: string, dose: number]>([
  ['1,5', 1.5],
  [' 1.23456 ', 1.235],
  ['0.1', 0.125],
  ['', 2],
  ['0', 2],
  ['-3', 2],
  ['two', 2],
])('the typed dose "%s" gives %d', (doseText, dose) => {
  expect(edited(aCourse({ doseAmount: 2 }), { doseText }).doseAmount).toBe(dose);
});

test('a tenth of a millilitre stays one, typed or stored', () => {
  const injection = aCourse({ form: 'INJECTION', doseUnit: 'ML', doseAmount: 0.1, unitsPerIntake: 0.1 });
  expect(edited(injection, {}).doseAmount).toBe(0.1);
  expect(edited(injection, { doseText: '0,05' }).doseAmount).toBe(0.05);
});

test.each<[schedule: ScheduleConfig, cleared: ScheduleConfig]>([
  [DAILY, { kind: 'DAILY', daysOfWeek: DAILY.daysOfWeek, times: DAILY.times }],
  [CYCLE, { ...scheduleWithoutDoses(CYCLE), titrationSteps: [] }],
])('a new dose drops stages and doses by time, the same one keeps them', (schedule, cleared) => {
  expect(scheduleAfter(schedule, { doseText: '2.0004' })).toEqual(schedule);
  expect(scheduleAfter(schedule, { doseText: '2.5' })).toEqual(cleared);
});

function scheduleWithoutDoses({ slotDoses: _, ...schedule }: CycleSchedule): CycleSchedule {
  return schedule;
}

test('doses by time stay with their times', () => {
  expect(scheduleAfter(DAILY, { times: ['08:00', '14:00'] })).toMatchObject({
    times: ['08:00', '14:00'],
    slotDoses: { '08:00': 3 },
  });
  expect(scheduleAfter(DAILY, { times: ['14:00'] })).not.toHaveProperty('slotDoses');
});

test.each<[text: string, days: number, hours: number]>([
  ['', 2, 8],
  ['0', 2, 8],
  ['x', 2, 8],
  ['-5', 1, 1],
  ['1', 1, 1],
  ['2.7', 2, 2],
  ['400', 365, 24],
])('the typed interval "%s" gives %d days or %d hours', (text, intervalDays, intervalHours) => {
  const days: ScheduleConfig = { kind: 'EVERY_N_DAYS', intervalDays: 9, time: '09:00' };
  const hours: ScheduleConfig = { kind: 'EVERY_N_HOURS', intervalHours: 9, startTime: '07:00' };
  expect(scheduleAfter(days, { intervalDaysText: text })).toEqual({ ...days, intervalDays });
  expect(scheduleAfter(hours, { intervalHoursText: text })).toEqual({ ...hours, intervalHours });
});

test('an interval that nobody touched stays, also one that could not be typed', () => {
  const hours: ScheduleConfig = { kind: 'EVERY_N_HOURS', intervalHours: 4.5, startTime: '07:00' };
  const days: ScheduleConfig = { kind: 'EVERY_N_DAYS', intervalDays: 400, time: '09:00' };
  expect(scheduleAfter(hours, { doseText: '3' })).toEqual(hours);
  expect(scheduleAfter(days, { doseText: '3' })).toEqual(days);
});

test('a course every few days stores one time alone, several as a list, a repeated one once', () => {
  const days: ScheduleConfig = {
    kind: 'EVERY_N_DAYS',
    intervalDays: 3,
    time: '09:00',
    times: ['09:00', '21:00'],
  };
  expect(scheduleAfter(days, { times: ['10:00', '10:00'] })).toEqual({
    kind: 'EVERY_N_DAYS',
    intervalDays: 3,
    time: '10:00',
  });
  expect(scheduleAfter(days, { times: ['22:00', '10:00'] })).toMatchObject({
    time: '22:00',
    times: ['22:00', '10:00'],
  });
});

test('an as-needed course changes its dose only', () => {
  const schedule: ScheduleConfig = { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 };
  const course = aCourse({ schedule });
  expect(edited(course, { doseText: '2' })).toEqual({ ...course, doseAmount: 2, unitsPerIntake: 2 });
});

test.each<[name: string, course: Partial<Course>, doseText: string, units: number]>([
  ['tablets of a known strength', { doseAmount: 500, doseUnit: 'MG', unitsPerIntake: 1 }, '750', 1.5],
  ['pieces', { doseAmount: 1, doseUnit: 'TABLET', unitsPerIntake: 1 }, '0.5', 0.5],
  [
    'spoons of a syrup counted in millilitres',
    { form: 'SYRUP', doseAmount: 1, doseUnit: 'SPOON', unitsPerIntake: 5 },
    '2',
    10,
  ],
])('the stock that an intake uses follows the dose: %s', (_name, course, doseText, units) => {
  expect(edited(aCourse(course), { doseText }).unitsPerIntake).toBe(units);
});

test('a course without a cabinet medicine is linked to its namesake', () => {
  const course = aCourse({ cabinetMedicineId: null });
  expect(edited(course, {}).cabinetMedicineId).toBe('cab_paracetamol');
  expect(edited(course, {}, []).cabinetMedicineId).toBeNull();
});

test('rows of times: what is offered, and what is planned of them', () => {
  const rows = withAddedTime(withAddedTime(withAddedTime(['08:30', '20:30'])));
  expect(rows).toEqual(['08:30', '20:30', '14:00', '22:00', '19:00']);
  const edit = quickEditOf(aCourse(), TODAY, 'ru');
  expect(plannedTimes({ ...edit, times: ['20:00', '', '08:00', '20:00'] })).toEqual(['20:00', '08:00']);
  expect(plannedTimes({ ...edit, times: [''] })).toEqual(['08:30']);
});

test('a weekday goes and comes back in its place; the last one stays', () => {
  expect(withToggledWeekday([1, 3, 5], 3)).toEqual([1, 5]);
  expect(withToggledWeekday([1, 5], 3)).toEqual([1, 3, 5]);
  expect(withToggledWeekday([3], 3)).toEqual([3]);
});
