import { expect, it } from 'vitest';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, ScheduleConfig } from '@/domain/records/course';
import { aCourse, aMedicine, aMember } from '../../../../tests/fixtures/smallFamily';
import { factsOf } from '../medicineFacts';
import { expiryTone } from './batchText';
import { consumerRow } from './consumerRow';
import { supplyForecast } from './supplyForecast';

const TODAY = '2026-03-10';
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];
const anna = aMember();
const ben = aMember({ id: 'ben', name: 'Ben', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });

function view(medicine: Partial<CabinetMedicine>, medications: Course[]) {
  const family = { members: [anna, ben], medications, familySettings: undefined };
  return { ...factsOf(aMedicine(medicine), family, TODAY), family, viewer: anna, today: TODAY };
}

const asNeeded: ScheduleConfig = { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 };

it.each<[string, Partial<CabinetMedicine>, Course[], object]>([
  ['no use', {}, [], { value: 'Not in use', tone: 'normal', note: null }],
  ['as-needed use', {}, [aCourse({ schedule: asNeeded })], { value: 'As needed', note: null }],
  ['a month', {}, [aCourse()], { value: '~30d', tone: 'normal', note: 'until Apr 9 · 1 tab./day' }],
  [
    'years',
    {},
    [aCourse({ schedule: { kind: 'EVERY_N_DAYS', intervalDays: 30, time: '08:00' } })],
    { note: 'until Aug 27 · 0.03 tab./day' },
  ],
  ['a week', { remainingUnits: 7, packSize: 7 }, [aCourse()], { value: '~7d', tone: 'warning' }],
  [
    'half a day',
    { remainingUnits: 0.5 },
    [aCourse()],
    { value: '< 1 day', note: 'until Mar 10 · 1 tab./day' },
  ],
  [
    'nothing left',
    { remainingUnits: 0 },
    [aCourse()],
    { value: 'Out of stock', tone: 'error', note: 'Needs restocking' },
  ],
])('foresees %s', (_, medicine, courses, expected) => {
  expect(supplyForecast(view(medicine, courses), TODAY, 'en')).toMatchObject(expected);
});

it.each<[string, Partial<Course>, string]>([
  ['a daily course', { doseAmount: 1.5 }, '1.5 tab. · daily at 08:00'],
  [
    'a course of two weekdays, which is not daily',
    { schedule: { kind: 'DAILY', daysOfWeek: [1, 4], times: ['08:30'] } },
    expect.stringMatching(/^1 tab\. · .*Mon, Thu.*08:30$/),
  ],
  [
    'seven tablets a week, which are not one a day',
    { doseAmount: 7, schedule: { kind: 'EVERY_N_DAYS', intervalDays: 7, time: '08:00' } },
    '7 tab. · Weekly · 08:00',
  ],
  [
    'a course with another dose in the evening',
    {
      schedule: {
        kind: 'DAILY',
        daysOfWeek: EVERY_DAY,
        times: ['08:00', '20:00'],
        slotDoses: { '20:00': 2 },
      },
    },
    '1 tab. / 2 tab. · daily at 08:00, 20:00',
  ],
  ['a course as needed', { schedule: asNeeded }, '1 tab. · as needed (PRN)'],
  [
    'any other',
    { schedule: { kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '06:00' } },
    '3 tab./day · scheduled',
  ],
  [
    'a change that holds by now',
    {
      pendingUpdate: {
        effectiveDateIso: TODAY,
        doseAmount: 2,
        unitsPerIntake: 2,
        schedule: { kind: 'DAILY', daysOfWeek: EVERY_DAY, times: ['21:00'] },
      },
    },
    '2 tab. · daily at 21:00',
  ],
])('tells who may manage it the plan of %s', (_, course, subtitle) => {
  const shown = view({}, [aCourse(course)]);
  expect(consumerRow(shown.consumers[0], shown, 'en')).toMatchObject({
    title: 'Anna (You)',
    subtitle,
    courseId: 'course_paracetamol',
  });
});

it('tells others only how much is used', () => {
  const elsewhere = {
    courseId: 'x',
    memberId: 'gone',
    dailyConsumption: 2,
    isPrn: false,
    updatedAtEpochMs: 1,
  };
  const shown = view({ activeConsumers: [elsewhere] }, [aCourse({ memberId: 'ben' })]);
  expect(shown.consumers.map((consumer) => consumerRow(consumer, shown, 'en'))).toMatchObject([
    { title: 'Ben', subtitle: 'Usage: 1 tab./day', courseId: null },
    { title: 'Family member', subtitle: 'Usage: 2 tab./day', courseId: null },
  ]);
});

it.each([
  ['2026-03-09', 'error'],
  ['2026-03-10', 'warning'],
  ['2026-04-09', 'warning'],
  ['2026-04-10', 'normal'],
  [null, 'normal'],
])('colours a batch good until %s: %s', (expiryDateIso, tone) => {
  expect(expiryTone({ expiryDateIso }, TODAY)).toBe(tone);
});
