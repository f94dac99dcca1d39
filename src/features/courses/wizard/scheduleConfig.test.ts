import { expect, it } from 'vitest';
import { buildWizardScheduleConfig, type EnteredSchedule } from './scheduleConfig';

const STAGES = [{ doseAmount: 0.5, durationValue: 7, isCycles: false }];

function build(entered: Partial<EnteredSchedule>) {
  return buildWizardScheduleConfig({
    scheduleMode: 'DAILY',
    parsedTimes: ['08:30', '20:30'],
    daysOfWeek: [1, 3, 5],
    intervalDays: '2',
    intervalHours: '8',
    takeDays: '21',
    pauseDays: '7',
    repeatCount: null,
    pauseStartMode: 'FROM_PLANNED_CYCLE_END',
    prnMinHours: '6',
    prnMaxPerDay: '3',
    prnCondition: '',
    titrationEnabled: false,
    titrationSteps: STAGES.map((stage) => ({ ...stage, isDoseChosen: true, doseText: '0.5' })),
    ...entered,
  });
}

it('stores every mode as its kind of schedule, each time once', () => {
  const parsedTimes = ['08:30', '20:30', '08:30'];
  const times = ['08:30', '20:30'];
  expect(build({ parsedTimes })).toEqual({ kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times });
  expect(build({ parsedTimes, scheduleMode: 'WEEKDAYS', titrationEnabled: true })).toEqual({
    kind: 'DAILY',
    daysOfWeek: [1, 3, 5],
    times,
    titrationSteps: STAGES,
  });
  expect(build({ parsedTimes, scheduleMode: 'EVERY_N_DAYS' })).toEqual({
    kind: 'EVERY_N_DAYS',
    intervalDays: 2,
    time: '08:30',
    times,
  });
  expect(build({ parsedTimes: ['09:00'], scheduleMode: 'EVERY_N_DAYS' })).not.toHaveProperty('times');
  expect(build({ scheduleMode: 'EVERY_N_HOURS' })).toEqual({
    kind: 'EVERY_N_HOURS',
    intervalHours: 8,
    startTime: '08:30',
  });
  expect(build({ parsedTimes, scheduleMode: 'COURSE', repeatCount: 3 })).toEqual({
    kind: 'COURSE',
    takeDays: 21,
    pauseDays: 7,
    repeatCount: 3,
    pauseStartMode: 'FROM_PLANNED_CYCLE_END',
    times,
    titrationSteps: [],
  });
  expect(build({ scheduleMode: 'PRN', prnCondition: ' Pain ' })).toEqual({
    kind: 'PRN',
    minIntervalHours: 6,
    maxPerDay: 3,
    conditionNote: 'Pain',
  });
  expect(build({ scheduleMode: 'PRN', prnCondition: ' ' })).not.toHaveProperty('conditionNote');
});

it.each([
  ['EVERY_N_DAYS', 'intervalDays', 'intervalDays', '1', 1],
  ['EVERY_N_HOURS', 'intervalHours', 'intervalHours', '7,5', 7.5],
  ['COURSE', 'takeDays', 'takeDays', '24', 24],
  ['COURSE', 'pauseDays', 'pauseDays', ' 4 ', 4],
  ['PRN', 'prnMinHours', 'minIntervalHours', '0,5', 0.5],
  ['PRN', 'prnMaxPerDay', 'maxPerDay', '4', 4],
] as const)('%s stores what is typed as %s', (scheduleMode, field, stored, typed, expected) => {
  expect(build({ scheduleMode, [field]: typed })).toHaveProperty(stored, expected);
});
