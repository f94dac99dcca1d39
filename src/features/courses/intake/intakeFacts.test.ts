import { expect, test } from 'vitest';
import type { LocaleCode } from '@/core/languages';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, IntakeSlot, ScheduleConfig } from '@/domain/records/course';
import { aCabinetBatch, aCourse, aMedicine, aSlot } from '../../../../tests/fixtures/smallFamily';
import { durationText, scheduleText } from './courseTexts';
import { type IntakeStock, loggedDate, recentHistory, stockOf } from './intakeFacts';

test.each<
  [name: string, course: Partial<Course>, medicine: Partial<CabinetMedicine>, stock: IntakeStock | null]
>([
  ['linked', { unitsPerIntake: 4 }, { remainingUnits: 30 }, { amount: 30, unit: 'TABLET', days: 7 }],
  [
    'in batches, one of them thrown away',
    {},
    {
      batches: [
        aCabinetBatch({ id: 'b1', remainingUnits: 7.5 }),
        aCabinetBatch({ id: 'b2', remainingUnits: 20 }),
        aCabinetBatch({ id: 'b3', remainingUnits: 3, packStatus: 'DISCARDED' }),
      ],
    },
    { amount: 27.5, unit: 'TABLET', days: 27 },
  ],
  [
    'dosed by weight',
    { doseUnit: 'MG', doseAmount: 500 },
    { defaultDoseUnit: 'MG' },
    { amount: 30, unit: 'TABLET', days: 30 },
  ],
  [
    'dosed by the spoon',
    { form: 'SYRUP', doseUnit: 'SPOON', doseAmount: 2, dailyConsumption: 10 },
    { form: 'SYRUP', defaultDoseUnit: 'ML', remainingUnits: 95 },
    { amount: 95, unit: 'ML', days: 9 },
  ],
  [
    'of the same name',
    { cabinetMedicineId: null, schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 } },
    { name: ' PARACETAMOL' },
    { amount: 30, unit: 'TABLET', days: null },
  ],
  ['gone', { remainingUnits: 12 }, { id: 'other', name: 'Other' }, { amount: 12, unit: 'TABLET', days: 12 }],
  [
    'a syrup without a card, beside tablets of its name',
    { cabinetMedicineId: null, form: 'SYRUP', doseUnit: 'SPOON', remainingUnits: 95, unitsPerIntake: 5 },
    {},
    { amount: 95, unit: 'ML', days: 19 },
  ],
  [
    'taken in drops and counted in millilitres',
    { form: 'DROPS', doseUnit: 'DROP', doseAmount: 2, unitsPerIntake: 2, dailyConsumption: 2 },
    { form: 'DROPS', defaultDoseUnit: 'ML', remainingUnits: 0.3 },
    { amount: 0.3, unit: 'ML', days: 3 },
  ],
  ['unknown', JSON.parse('{"cabinetMedicineId":null,"remainingUnits":null}'), { name: 'Other' }, null],
])('the stock of a medicine that is %s', (_name, course, medicine, stock) => {
  expect(stockOf(aCourse(course), [aMedicine(medicine)])).toEqual(stock);
});

const putOff = { oneTimeOverrideDateIso: '2025-03-10', oneTimeOverrideTimeIso: '00:30' };
test.each<[name: string, values: Partial<IntakeSlot>, date: string]>([
  ['taken after midnight', { takenAtIso: '00:35' }, '2025-03-10'],
  ['put off past midnight', { ...putOff, takenAtIso: '00:35' }, '2025-03-10'],
  ['put off past midnight, and taken before', { ...putOff, takenAtIso: '23:40' }, '2025-03-09'],
  ['taken half a day late', { scheduledTimeIso: '08:00', takenAtIso: '21:10' }, '2025-03-09'],
  ['put off past midnight, and skipped', { ...putOff, status: 'MISSED' }, '2025-03-09'],
])('the day of a dose that was %s', (_name, values, date) => {
  const slot = aSlot({ dateIso: '2025-03-09', scheduledTimeIso: '23:00', status: 'TAKEN', ...values });
  expect(loggedDate(slot)).toBe(date);
});

test('the history holds the five latest others, by day and the time they were taken at', () => {
  const slot = aSlot({ dateIso: '2025-03-09', status: 'TAKEN' });
  const others: Partial<IntakeSlot>[] = [
    { dateIso: '2025-03-05', status: 'TAKEN' },
    { dateIso: '2025-03-08', status: 'MISSED', scheduledTimeIso: '20:00' },
    { dateIso: '2025-03-08', status: 'TAKEN', takenAtIso: '21:10' },
    { dateIso: '2025-03-09', status: 'TAKEN', scheduledTimeIso: null, takenAtIso: '03:00' },
    { dateIso: '2025-03-10', status: 'UPCOMING' },
    { dateIso: '2025-03-07', status: 'TAKEN' },
    { dateIso: '2025-03-06', status: 'TAKEN' },
    { dateIso: '2025-03-08', status: 'TAKEN', medicationId: 'another' },
  ];
  const history = recentHistory(slot, [slot, ...others.map(aSlot)]);
  expect(history.map(({ dateIso, takenAtIso }) => `${dateIso} ${takenAtIso ?? '-'}`)).toEqual([
    '2025-03-09 03:00',
    '2025-03-08 21:10',
    '2025-03-08 -',
    '2025-03-07 -',
    '2025-03-06 -',
  ]);
});

test.each<[locale: LocaleCode, schedule: ScheduleConfig, text: string, duration: string]>([
  [
    'en',
    { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00', '20:00'] },
    'Daily at 08:00, 20:00',
    'Ongoing course',
  ],
  ['en', { kind: 'EVERY_N_DAYS', intervalDays: 1, time: '08:00' }, 'Daily at 08:00', 'Ongoing course'],
  [
    'en',
    { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '08:00', times: ['08:00', '20:00'] },
    'Every 3 days at 08:00, 20:00',
    'Ongoing course',
  ],
  [
    'ru',
    { kind: 'EVERY_N_HOURS', intervalHours: 4.5, startTime: '07:00' },
    'Каждые 4,5 ч с 07:00',
    'Бессрочный курс',
  ],
  ['en', { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 }, 'As needed (max 1×/4h)', 'Ongoing course'],
  [
    'en',
    {
      kind: 'COURSE',
      takeDays: 21,
      pauseDays: 7,
      repeatCount: null,
      pauseStartMode: 'FROM_PLANNED_CYCLE_END',
      times: ['08:00'],
      titrationSteps: [],
    },
    'Course 21/7 d · 08:00',
    '21-day cycle',
  ],
])('in %s: %j', (locale, schedule, text, duration) => {
  expect(scheduleText(aCourse({ schedule }), locale)).toBe(text);
  expect(durationText(aCourse({ schedule }), locale)).toBe(duration);
});

test('certain weekdays are not "daily"', () => {
  const schedule: ScheduleConfig = { kind: 'DAILY', daysOfWeek: [1, 4], times: ['08:00'] };
  expect(scheduleText(aCourse({ schedule }), 'en')).toMatch(/Mon.*Thu.*08:00/);
});
