import { expect, test } from 'vitest';
import type { Course, CycleSchedule, DailySchedule, ScheduleConfig } from '@/domain/records/course';
import { aCourse, aMedicine } from '../../../../tests/fixtures/smallFamily';
import {
  applyQuickEdit,
  nextRow,
  plannedTimes,
  type QuickEdit,
  quickEditFault,
  quickEditOf,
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
  return applyQuickEdit(course, { ...quickEditOf(course, TODAY, 'ru'), ...changes }, medicines, TODAY);
}

function faultOf(course: Course, changes: Partial<QuickEdit>): string | null {
  return quickEditFault(course, { ...quickEditOf(course, TODAY, 'en'), ...changes }, TODAY, 'en');
}

const rowsAt = (...times: string[]) => times.map((time) => ({ time }));

function scheduleAfter(schedule: ScheduleConfig, changes: Partial<QuickEdit>): ScheduleConfig {
  return edited(aCourse({ schedule, doseAmount: 2, unitsPerIntake: 2 }), changes).schedule;
}

test.each(['0.1', '21', '1.23456', '', '0', '-3', 'two'])('the typed dose "%s" is not saved', (doseText) => {
  expect(faultOf(aCourse(), { doseText })).toMatch(/^Enter/);
});

test('a stored dose that could not be typed anew does not stand in the way of other changes', () => {
  const digoxin = aCourse({ doseAmount: 0.25, doseUnit: 'MG' });
  expect(faultOf(digoxin, { doseText: '0,25', rows: rowsAt('09:00') })).toBeNull();
});

test.each<[name: string, doses: number[], days: number[], endDateIso: string, isHeld: boolean]>([
  ['four weeks of a steroid', [3, 2], [14, 14], '2025-03-30', true],
  [
    'four weeks of a steroid in small steps',
    [9, 8, 7, 6, 3, 2, 1],
    [3, 3, 3, 3, 3, 3, 10],
    '2025-03-30',
    true,
  ],
  ['four weeks of a steroid whose last dose gets smaller', [9, 5], [14, 14], '2025-03-30', false],
  ['four weeks of a rising dose', [1, 2], [14, 14], '2025-03-30', false],
  ['four weeks of an antibiotic after a double dose', [2, 1], [1, 27], '2025-03-30', false],
  ['ten days of an antibiotic', [3, 2], [5, 5], '2025-03-12', false],
  ['a taper that somebody ended by hand', [3, 2], [14, 14], '2025-03-25', false],
])('%s, changed to one dose', (_name, doses, days, endDateIso, isHeld) => {
  const titrationSteps = doses.map((doseAmount, index) => ({
    doseAmount,
    durationValue: days[index],
    isCycles: false,
  }));
  const course = aCourse({ endDateIso, schedule: { ...DAILY, titrationSteps } });
  expect(edited(course, { doseText: '4' }).endDateIso).toBe(isHeld ? null : endDateIso);
  expect(edited(course, { rows: rowsAt('09:00') }).endDateIso).toBe(endDateIso);
});

test('during a taper the dose in force leaves the stages, and the first one again is a new dose', () => {
  const titrationSteps = [40, 20, 10].map((doseAmount) => ({
    doseAmount,
    durationValue: 7,
    isCycles: false,
  }));
  const schedule = { ...DAILY, slotDoses: undefined, titrationSteps };
  const taper = aCourse({ doseAmount: 40, doseUnit: 'MG', startDateIso: '2025-02-28', schedule });
  expect(edited(taper, { doseText: '20' })).toMatchObject({ doseAmount: 40, schedule: { titrationSteps } });
  expect(edited(taper, { doseText: '40' }).schedule).not.toHaveProperty('titrationSteps');

  // Also where the taper has reached the new dose on the very day from which it holds.
  for (const doseAmount of [20, 10]) {
    const stays = { ...quickEditOf(taper, TODAY, 'en'), doseText: `${doseAmount}` };
    const later = applyQuickEdit(taper, stays, [], '2025-03-20');
    expect(later.doseAmount).toBe(doseAmount);
    expect(later.schedule).not.toHaveProperty('titrationSteps');
  }
});

test('a tenth of a millilitre stays one, typed or stored', () => {
  const injection = aCourse({ form: 'INJECTION', doseUnit: 'ML', doseAmount: 0.1, unitsPerIntake: 0.1 });
  expect(edited(injection, {}).doseAmount).toBe(0.1);
  expect(edited({ ...injection, doseAmount: 1 }, { doseText: '0,1' }).doseAmount).toBe(0.1);
});

test.each<[schedule: ScheduleConfig, cleared: ScheduleConfig]>([
  [DAILY, { kind: 'DAILY', daysOfWeek: DAILY.daysOfWeek, times: DAILY.times }],
  [CYCLE, { ...scheduleWithoutDoses(CYCLE), titrationSteps: [] }],
])('a new dose drops stages and doses by time, the same one keeps them', (schedule, cleared) => {
  expect(scheduleAfter(schedule, { doseText: '3' })).toEqual(schedule);
  expect(scheduleAfter(schedule, { doseText: '2.5' })).toEqual(cleared);
});

function scheduleWithoutDoses({ slotDoses: _, ...schedule }: CycleSchedule): CycleSchedule {
  return schedule;
}

test('a dose follows its row, to another time and out of the course', () => {
  const [morning, evening] = quickEditOf(aCourse({ schedule: DAILY }), TODAY, 'en').rows;
  const dosesOf = (rows: QuickEdit['rows']) => scheduleAfter(DAILY, { rows });
  expect(dosesOf([morning, { ...evening, time: '21:00' }])).toHaveProperty('slotDoses', {
    '08:00': 3,
    '21:00': 1,
  });
  expect(dosesOf([{ ...morning, time: '20:00' }])).toHaveProperty('slotDoses', { '20:00': 3 });
  expect(dosesOf(rowsAt('20:00'))).not.toHaveProperty('slotDoses');
  expect(faultOf(aCourse({ schedule: DAILY }), { rows: [morning, { ...evening, time: '08:00' }] })).toContain(
    'Two different doses stand at 08:00',
  );
});

test('a time that is changed on the day of a planned dose brings no former dose back', () => {
  const { rows } = quickEditOf(aCourse({ schedule: DAILY }), TODAY, 'en');
  const planned: DailySchedule = { kind: 'DAILY', daysOfWeek: DAILY.daysOfWeek, times: DAILY.times };
  expect(scheduleAfter(planned, { rows: [{ ...rows[0], time: '09:00' }, rows[1]] })).toEqual({
    ...planned,
    times: ['09:00', '20:00'],
  });
});

test.each<[text: string, days: number | null, hours: number | null]>([
  ['', null, null],
  ['0', null, null],
  ['x', null, null],
  ['1', 1, 1],
  ['2.5', null, 2.5],
  ['72', 72, null],
  ['400', null, null],
])('the typed interval "%s" is saved as %s days or %s hours', (intervalText, intervalDays, intervalHours) => {
  const days: ScheduleConfig = { kind: 'EVERY_N_DAYS', intervalDays: 9, time: '09:00' };
  const hours: ScheduleConfig = { kind: 'EVERY_N_HOURS', intervalHours: 9, startTime: '07:00' };
  const saved = (schedule: ScheduleConfig) =>
    faultOf(aCourse({ schedule }), { intervalText }) ? null : scheduleAfter(schedule, { intervalText });
  expect(saved(days)).toEqual(intervalDays && { ...days, intervalDays });
  expect(saved(hours)).toEqual(intervalHours && { ...hours, intervalHours });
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
  expect(scheduleAfter(days, { rows: rowsAt('10:00', '10:00') })).toEqual({
    kind: 'EVERY_N_DAYS',
    intervalDays: 3,
    time: '10:00',
  });
  expect(scheduleAfter(days, { rows: rowsAt('22:00', '10:00') })).toMatchObject({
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
  const rows = rowsAt('08:30', '20:30');
  while (rows.length < 5) rows.push(nextRow(rows));
  expect(rows).toEqual(rowsAt('08:30', '20:30', '14:00', '22:00', '19:00'));
  const edit = quickEditOf(aCourse(), TODAY, 'ru');
  expect(plannedTimes({ ...edit, rows: rowsAt('20:00', '', '08:00', '20:00') })).toEqual(['20:00', '08:00']);
  expect(plannedTimes({ ...edit, rows: rowsAt('') })).toEqual(['08:30']);
});

test('a weekday goes and comes back in its place; the last one stays', () => {
  expect(withToggledWeekday([1, 3, 5], 3)).toEqual([1, 5]);
  expect(withToggledWeekday([1, 5], 3)).toEqual([1, 3, 5]);
  expect(withToggledWeekday([3], 3)).toEqual([3]);
});
