import { expect, it } from 'vitest';
import { computeHourlyPreview } from './hourlyPreview';
import { formatWizardScheduleSummary } from './scheduleSummary';

type Entered = Parameters<typeof formatWizardScheduleSummary>[0];

const ENTERED: Entered = {
  scheduleMode: 'DAILY',
  parsedTimes: ['08:30', '20:30'],
  daysOfWeek: [5, 1],
  intervalDays: '2',
  intervalHours: '8',
  takeDays: '21',
  pauseDays: '7',
  repeatCount: null,
  prnMinHours: '0,1',
  prnMaxPerDay: '3',
  hourlyPreview: ['08:30', '16:30', '00:30'],
  hasEnd: false,
  lng: 'en',
};

it.each<[string, Partial<Entered>]>([
  ['Daily · 08:30, 20:30', {}],
  ['Mon, Fri · 08:30, 20:30', { scheduleMode: 'WEEKDAYS' }],
  ['Пн, Ср, Пт · 08:30', { scheduleMode: 'WEEKDAYS', daysOfWeek: [], parsedTimes: ['08:30'], lng: 'ru' }],
  ['Every 2 days at 08:30, 20:30', { scheduleMode: 'EVERY_N_DAYS' }],
  ['21d on / 7d off · 08:30, 20:30', { scheduleMode: 'COURSE', hasEnd: true }],
  ['Every 8 h (from 08:30: 08:30, 16:30, 00:30)', { scheduleMode: 'EVERY_N_HOURS' }],
  ['21d on / 7d off, ongoing · 08:30, 20:30', { scheduleMode: 'COURSE' }],
  ['21d on / 7d off, 3 cycles · 08:30, 20:30', { scheduleMode: 'COURSE', repeatCount: 3 }],
  ['As needed (interval ≥ 0,1 h, up to 3/day)', { scheduleMode: 'PRN' }],
])('says "%s"', (expected, entered) => {
  expect(formatWizardScheduleSummary({ ...ENTERED, ...entered })).toBe(expected);
});

it.each<[string, number, string[]]>([
  ['22:00', 6, ['22:00', '04:00', '10:00', '16:00']],
  ['08:30', 0, ['08:30', '16:30', '00:30']],
  ['08:00', 1, ['08:00', '09:00', '10:00', '11:00', '12:00', '…', '07:00']],
  ['08:00', 30, ['08:00']],
])('previews the day from %s every %s hours', (start, hours, expected) => {
  expect(computeHourlyPreview(start, hours)).toEqual(expected);
});
