import { expect, test } from 'vitest';
import { aCourse } from '../../../tests/fixtures/smallFamily';
import type { Course, DailySchedule, ScheduleConfig, SlotDoses } from '../records/course';
import { pendingAfterEdit } from './pendingAfterEdit';

const MARCH_16 = '2025-03-16';
const at = (times: string[], slotDoses?: SlotDoses): DailySchedule => ({
  kind: 'DAILY',
  daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
  times,
  ...(slotDoses && { slotDoses }),
});
const onMondays = { ...at(['08:00']), daysOfWeek: [1] };
const tapered = { ...at(['08:00']), titrationSteps: [{ doseAmount: 1, durationValue: 5, isCycles: false }] };
const warfarin = (changes: Partial<Course> = {}) =>
  aCourse({ doseAmount: 2.5, doseUnit: 'MG', unitsPerIntake: 1, schedule: at(['08:00']), ...changes });
const FIVE = { doseAmount: 5, unitsPerIntake: 2 };

/** Plans one change, makes the other from today on, and gives what then is to come. */
function planThenEdit(planned: Partial<Course>, edit: Partial<Course>, course = warfarin()) {
  const { doseAmount, unitsPerIntake, schedule, startDateIso } = { ...course, ...planned };
  const pendingUpdate = { effectiveDateIso: MARCH_16, doseAmount, unitsPerIntake, schedule, startDateIso };
  const stored = { ...course, pendingUpdate };
  return pendingAfterEdit(stored, { ...stored, ...edit });
}

test.each<[name: string, planned: Partial<Course>, edit: Partial<Course>, coming: Partial<Course>]>([
  ['a dose, then the meal', FIVE, { mealRelation: 'AFTER_MEAL' }, { ...FIVE, schedule: at(['08:00']) }],
  ['a dose, then the time', FIVE, { schedule: at(['21:00']) }, { ...FIVE, schedule: at(['21:00']) }],
  [
    'a dose, then the first day',
    FIVE,
    { startDateIso: '2025-03-01' },
    { ...FIVE, startDateIso: '2025-03-01' },
  ],
  ['a time, then the dose', { schedule: at(['21:00']) }, FIVE, { ...FIVE, schedule: at(['21:00']) }],
  [
    'weekdays, then a taper',
    { schedule: onMondays },
    { schedule: tapered },
    { schedule: { ...tapered, ...onMondays } },
  ],
  [
    'both, then the time',
    { ...FIVE, schedule: at(['21:00']) },
    { schedule: at(['09:00']) },
    { ...FIVE, schedule: at(['21:00']) },
  ],
])('a planned change survives an edit of something else: %s', (_name, planned, edit, coming) => {
  expect(planThenEdit(planned, edit)).toMatchObject({ effectiveDateIso: MARCH_16, ...coming });
});

test.each<[name: string, planned: Partial<Course>, edit: Partial<Course>]>([
  ['a dose, then another one', FIVE, { doseAmount: 3 }],
  ['a dose, then a taper', FIVE, { schedule: tapered }],
  ['a time, then another one', { schedule: at(['21:00']) }, { schedule: at(['09:00']) }],
])('an edit of the same takes it back: %s', (_name, planned, edit) => {
  expect(planThenEdit(planned, edit)).toBeNull();
});

test('a dose of one time of day goes along with its time, or the plan is given up', () => {
  const twice = warfarin({ schedule: at(['08:00', '20:00'], { '20:00': 5 }) });
  const later = at(['08:00', '21:00'], { '21:00': 5 });
  const one = at(['08:00', '20:00']);
  expect(planThenEdit({ doseAmount: 7.5, schedule: one }, { schedule: later }, twice)).toMatchObject({
    doseAmount: 7.5,
    schedule: at(['08:00', '21:00']),
  });
  expect(
    planThenEdit({ schedule: later }, { schedule: at(['08:00', '20:00'], { '20:00': 6 }) }, twice),
  ).toBeNull();

  // Changed about between the times.
  const swapped = warfarin({ schedule: at(['08:00', '20:00'], { '08:00': 5 }) });
  expect(planThenEdit(FIVE, swapped, twice)).toBeNull();
});

test('other kinds of schedule have one dose', () => {
  const days = (time: string): ScheduleConfig => ({ kind: 'EVERY_N_DAYS', intervalDays: 2, time });
  const course = warfarin({ schedule: days('08:00') });
  expect(planThenEdit(FIVE, { schedule: days('21:00') }, course)).toMatchObject({
    ...FIVE,
    schedule: days('21:00'),
  });
});
