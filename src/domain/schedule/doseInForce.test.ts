import { expect, test } from 'vitest';
import { aCourse } from '../../../tests/fixtures/smallFamily';
import type { Course, DailySchedule } from '../records/course';
import { doseInForce, formatDoseInForce } from './doseInForce';

const DAILY: DailySchedule = { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00', '20:00'] };
const titrationSteps = [30, 20, 10].map((doseAmount) => ({ doseAmount, durationValue: 7, isCycles: false }));
const TAPER = { ...DAILY, titrationSteps };
const pendingUpdate = { effectiveDateIso: '2025-03-11', doseAmount: 15, unitsPerIntake: 1, schedule: DAILY };

test.each<[name: string, course: Partial<Course>, dose: number, text: string]>([
  ['the stage of the day', { schedule: TAPER }, 20, '20 mg'],
  ['the first stage before the start', { schedule: TAPER, startDateIso: '2025-04-01' }, 30, '30 mg'],
  ["the last day's after the end", { schedule: TAPER, endDateIso: '2025-03-05' }, 30, '30 mg'],
  ['a change whose day has come', { schedule: TAPER, pendingUpdate }, 15, '15 mg'],
  ['one time of its own', { schedule: { ...DAILY, slotDoses: { '08:00': 5 } } }, 40, '5 mg / 40 mg'],
  ['all times of their own', { schedule: { ...DAILY, slotDoses: { '08:00': 5, '20:00': 5 } } }, 5, '5 mg'],
])('the dose in force: %s', (_name, values, dose, text) => {
  const course = aCourse({ doseAmount: 40, doseUnit: 'MG', startDateIso: '2025-03-01', ...values });
  expect(doseInForce(course, '2025-03-11')).toBe(dose);
  expect(formatDoseInForce(course, '2025-03-11', 'en')).toBe(text);
});
