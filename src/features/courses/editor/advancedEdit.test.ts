import { expect, test } from 'vitest';
import type { Course, CycleSchedule, DailySchedule, ScheduleConfig } from '@/domain/records/course';
import { aCourse, aMedicine, FIRST_DAY as TODAY } from '../../../../tests/fixtures/smallFamily';
import {
  type AdvancedEdit,
  advancedEditFault,
  advancedEditOf,
  applyAdvancedEdit,
  withAddedRow,
  withAddedStage,
} from './advancedEdit';
import { previewDays } from './coursePreview';

const CONDITION = 'Fever';
const STAGE = { doseText: '1', durationText: '7', isCycles: false };
const DAILY: DailySchedule = { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00', '20:00'] };
const CYCLE: CycleSchedule = {
  kind: 'COURSE',
  takeDays: 5,
  pauseDays: 2,
  repeatCount: null,
  pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  times: ['08:00'],
  titrationSteps: [],
};

function edited(course: Course, changes: Partial<AdvancedEdit>): Course {
  const edit = { ...advancedEditOf(course, CONDITION, 'ru', TODAY), ...changes };
  return applyAdvancedEdit(course, edit, [aMedicine()]);
}

function faultOf(course: Course, changes: Partial<AdvancedEdit>): string | null {
  return advancedEditFault(course, { ...advancedEditOf(course, CONDITION, 'en', TODAY), ...changes }, 'en');
}

const rowsOf = (...rows: Array<[time: string, doseText: string]>) =>
  rows.map(([time, doseText]) => ({ time, doseText }));

const AS_NEEDED: ScheduleConfig = { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 };

test('as-needed limits are saved as they were typed', () => {
  const changes = { minIntervalText: '2,25', maxPerDayText: '24', conditionNote: '  ' };
  expect(edited(aCourse({ schedule: AS_NEEDED }), changes).schedule).toEqual({
    kind: 'PRN',
    minIntervalHours: 2.25,
    maxPerDay: 24,
  });
});

test.each<[schedule: ScheduleConfig, changes: Partial<AdvancedEdit>, fault: string]>([
  [AS_NEEDED, { minIntervalText: '48' }, 'from 0.5 to 24'],
  [AS_NEEDED, { maxPerDayText: '0' }, 'whole number from 1 to 24'],
  [DAILY, { rows: rowsOf(['08:00', '1'], ['20:00', '']) }, 'Enter a dose'],
  [DAILY, { rows: rowsOf(['14:00', '1'], ['14:00', '2']) }, 'Two different doses stand at 14:00'],
  [DAILY, { stages: [STAGE, { ...STAGE, doseText: '0.1' }] }, 'Enter a dose'],
  [CYCLE, { stages: [{ ...STAGE, durationText: '10.8' }] }, 'whole number from 1 to 365'],
  [
    { kind: 'EVERY_N_DAYS', intervalDays: 2, time: '07:00' },
    { rows: rowsOf(['07:00', '25']) },
    'Enter a dose',
  ],
])('what cannot be taken keeps the course from being saved: %#', (schedule, changes, fault) => {
  expect(faultOf(aCourse({ schedule }), changes)).toContain(fault);
});

test('a dose that stages have hidden does not stand in the way', () => {
  expect(faultOf(aCourse({ schedule: DAILY }), { rows: rowsOf(['08:00', '']), stages: [STAGE] })).toBeNull();
});

test('an untouched course stays as it is', () => {
  const schedules: ScheduleConfig[] = [
    { ...DAILY, slotDoses: { '20:00': 2 } },
    { ...DAILY, titrationSteps: [{ doseAmount: 0.5, durationValue: 3, isCycles: false }] },
    { ...CYCLE, titrationSteps: [{ doseAmount: 2, durationValue: 2, isCycles: true }] },
    { kind: 'EVERY_N_DAYS', intervalDays: 2.5, time: '07:00', times: ['07:00', '19:00'] },
    { kind: 'EVERY_N_HOURS', intervalHours: 4.5, startTime: '07:00' },
    { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4, conditionNote: 'Headache' },
  ];
  for (const schedule of schedules) {
    const course = aCourse({ schedule, mealRelation: 'AFTER_MEAL' });
    expect(faultOf(course, {})).toBeNull();
    expect(edited(course, {})).toEqual(course);
  }
});

test('only a dose that differs is stored with its time, equal times once', () => {
  const rows = rowsOf(['08:00', '1.0004'], ['14:00', '1,5'], ['14:00', '1.5'], ['21:00', '1']);
  expect(edited(aCourse({ schedule: DAILY }), { rows }).schedule).toEqual({
    ...DAILY,
    times: ['08:00', '14:00', '21:00'],
    slotDoses: { '14:00': 1.5 },
  });
  const former = aCourse({ schedule: { ...DAILY, slotDoses: { '20:00': 2 } } });
  expect(edited(former, { rows: rowsOf(['08:00', '1'], ['20:00', '1']) }).schedule).toEqual(DAILY);
});

test('stages take the place of doses by time; without any a daily course forgets them', () => {
  const withDoses = aCourse({ schedule: { ...DAILY, slotDoses: { '20:00': 2 } } });
  const titrationSteps = [{ doseAmount: 1, durationValue: 7, isCycles: false }];
  expect(edited(withDoses, { stages: [STAGE] }).schedule).toEqual({ ...DAILY, titrationSteps });
  expect(edited(aCourse({ schedule: { ...DAILY, titrationSteps } }), { stages: [] }).schedule).toEqual(DAILY);
  expect(edited(aCourse({ schedule: { ...CYCLE, titrationSteps } }), { stages: [] }).schedule).toEqual(CYCLE);
});

test('where a course has one dose, it changes with the stock that an intake uses', () => {
  const course = aCourse({ doseAmount: 500, doseUnit: 'MG', unitsPerIntake: 1 });
  const rows = rowsOf(['09:00', '750'], ['21:00', '750']);
  const dose = { doseAmount: 750, unitsPerIntake: 1.5, mealRelation: 'WITH_MEAL' };
  const days: ScheduleConfig = { kind: 'EVERY_N_DAYS', intervalDays: 2, time: '07:00' };
  expect(edited({ ...course, schedule: days }, { rows, meal: 'WITH_MEAL' })).toMatchObject({
    ...dose,
    schedule: { ...days, time: '09:00', times: ['09:00', '21:00'] },
  });
  const hours: ScheduleConfig = { kind: 'EVERY_N_HOURS', intervalHours: 6, startTime: '07:00' };
  expect(edited({ ...course, schedule: hours }, { rows, meal: 'WITH_MEAL' })).toMatchObject({
    ...dose,
    schedule: { ...hours, startTime: '09:00' },
  });
});

test('what is added goes on from what is there', () => {
  const course = aCourse({ doseAmount: 2 });
  expect(withAddedStage([STAGE], course, 'ru')[1]).toEqual({ ...STAGE, doseText: '1,5' });
  expect(withAddedStage([], course, 'en')).toEqual([{ ...STAGE, doseText: '2' }]);
  expect(withAddedRow([], course, 'en')).toEqual(rowsOf(['14:00', '2']));
});

test('the preview shows today, other doses, pauses and the end, also of a paused course', () => {
  const phases = (course: Course) =>
    previewDays(course, TODAY)
      .map(({ phase }) => ({ today: 'T', stage1: '1', stage2: '2', pause: '-' })[phase])
      .join('');
  const titrationSteps = [{ doseAmount: 0.5, durationValue: 3, isCycles: false }];
  const course = aCourse({ status: 'PAUSED', endDateIso: '2025-03-15' });
  expect(phases({ ...course, schedule: { ...CYCLE, titrationSteps } })).toBe(
    `T2222--22222-${'-'.repeat(17)}`,
  );
  expect(phases({ ...course, schedule: CYCLE })).toBe(`T1111--11111-${'-'.repeat(17)}`);
  expect(phases({ ...course, startDateIso: '2025-03-05' }).slice(0, 4)).toBe('T-11');
  const asNeeded: ScheduleConfig = { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 };
  expect(phases({ ...course, schedule: asNeeded })).toBe(`T${'1'.repeat(12)}${'-'.repeat(17)}`);
});

test('the preview shows a change that is to come, also of what is taken as needed', () => {
  const { schedule, unitsPerIntake } = aCourse();
  for (const planned of [schedule, AS_NEEDED]) {
    const update = { effectiveDateIso: '2025-03-05', doseAmount: 2, unitsPerIntake, schedule: planned };
    const days = previewDays(aCourse({ schedule: planned, pendingUpdate: update }), TODAY);
    expect(days.slice(0, 3).map(({ doseAmount }) => doseAmount)).toEqual([1, 1, 2]);
  }
});
