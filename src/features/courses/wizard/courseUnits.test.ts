import { expect, it } from 'vitest';
import { estimateCourseUnits } from './courseUnits';

type Use = Parameters<typeof estimateCourseUnits>[0];

const MONTH: Use = {
  effectiveDurationDays: 30,
  scheduleMode: 'DAILY',
  timesCount: 1,
  unitsPerIntake: 1,
  daysOfWeekCount: 3,
  intervalDays: '2',
  intervalHours: '8',
  takeDays: '21',
  pauseDays: '7',
};

it.each<[string, Partial<Use>, number | null]>([
  ['twice a day', { timesCount: 2 }, 60],
  ['three days a week, twice', { scheduleMode: 'WEEKDAYS', timesCount: 2 }, 26],
  ['every 30 days', { scheduleMode: 'EVERY_N_DAYS', intervalDays: '30' }, 1],
  ['every 8 hours, whatever the times', { scheduleMode: 'EVERY_N_HOURS', timesCount: 2 }, 90],
  ['21 days on and 7 off', { scheduleMode: 'COURSE' }, 23],
  ['two such cycles, which end with a taking day', { scheduleMode: 'COURSE', effectiveDurationDays: 49 }, 42],
  ['half a unit for a week', { effectiveDurationDays: 7, unitsPerIntake: 0.5 }, 3.5],
  ['a tenth three times: no rounding error', { effectiveDurationDays: 3, unitsPerIntake: 0.1 }, 0.3],
  ['an eighth, rounded up', { effectiveDurationDays: 1, unitsPerIntake: 0.125 }, 0.2],
  ['as needed', { scheduleMode: 'PRN' }, null],
  ['without an end', { effectiveDurationDays: null }, null],
])('estimates the use of a course: %s', (_, use, expected) => {
  expect(estimateCourseUnits({ ...MONTH, ...use })).toBe(expected);
});
