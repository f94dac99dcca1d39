import { expect, test } from 'vitest';
import { aCourse } from '../../../tests/fixtures/smallFamily';
import type { ScheduleConfig } from '../records/course';
import { formatCourseScheduleSummary } from './summary';

const times = ['20:00', '08:00'];

test.each<[summary: string, schedule: ScheduleConfig]>([
  ['Daily · 20:00, 08:00', { kind: 'DAILY', daysOfWeek: [7, 6, 5, 4, 3, 2, 1], times }],
  ['Weekly (Mon) · 20:00, 08:00', { kind: 'DAILY', daysOfWeek: [1], times }],
  ['On Mon, Wed, Sun · 20:00, 08:00', { kind: 'DAILY', daysOfWeek: [7, 1, 3], times }],
  ['Daily · 08:00, 20:00', { kind: 'EVERY_N_DAYS', intervalDays: 1, time: '', times }],
  ['Every other day · 09:00', { kind: 'EVERY_N_DAYS', intervalDays: 2, time: '' }],
  ['Weekly · 10:00', { kind: 'EVERY_N_DAYS', intervalDays: 7, time: '10:00' }],
  ['Every 3 days · 10:00', { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '10:00' }],
  ['Every 8 h · from 07:00', { kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '07:00' }],
  ['As needed (PRN)', { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 }],
  [
    'Cycle 21/7 d · 20:00, 08:00',
    {
      kind: 'COURSE',
      takeDays: 21,
      pauseDays: 7,
      repeatCount: null,
      pauseStartMode: 'FROM_PLANNED_CYCLE_END',
      times,
      titrationSteps: [],
    },
  ],
])('%s', (summary, schedule) => {
  expect(formatCourseScheduleSummary(aCourse({ schedule }), 'en')).toBe(summary);
});

test('weekdays are named in the language of the text', () => {
  const course = aCourse({ schedule: { kind: 'DAILY', daysOfWeek: [2, 4], times: ['08:00'] } });
  expect(formatCourseScheduleSummary(course, 'BE')).toContain('Аў, Чц');
});
