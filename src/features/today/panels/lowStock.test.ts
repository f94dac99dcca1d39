import { expect, it } from 'vitest';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';
import { aCourse, aMedicine, aMember, FIRST_DAY } from '../../../../tests/fixtures/smallFamily';
import { findLowStockMedicine } from './lowStock';

const anna = aMember();
const PRN: Course['schedule'] = { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 };

/** Each medicine with so many units, and the one course that draws on it. */
function lowStockOf(
  cabinet: Record<string, [remainingUnits: number, course: Partial<Course> | null]>,
  now?: string,
) {
  const medicines: CabinetMedicine[] = [];
  const courses: Course[] = [];
  for (const [id, [remainingUnits, course]] of Object.entries(cabinet)) {
    medicines.push(aMedicine({ id, name: id, remainingUnits, packSize: 100 }));
    if (course) courses.push(aCourse({ id, name: id, cabinetMedicineId: id, ...course }));
  }
  return findLowStockMedicine(anna, medicines, courses, [anna], undefined, FIRST_DAY, now);
}

it('names the medicine that runs out first, with who takes it', () => {
  const low = lowStockOf({
    antibiotic: [0, { status: 'COMPLETED' }],
    'since yesterday no more': [0, { endDateIso: '2025-03-02' }],
    paused: [0, { status: 'PAUSED' }],
    'of nobody': [0, null],
    'for three weeks': [20, {}],
    'from next month on': [1, { startDateIso: '2025-04-01' }],
    'as needed': [1, { schedule: PRN }],
    tomorrow: [7, { unitsPerIntake: 4 }],
    'in two days': [8, { unitsPerIntake: 4 }],
    plenty: [90, {}],
  });
  expect(low).toMatchObject({ cab: { id: 'tomorrow' }, rem: 7, owner: anna, daysLeft: 1 });
});

it('lets a medicine taken as needed wait for what runs out within the week, and no longer', () => {
  const asNeeded = { 'as needed': [0, { schedule: PRN }] } satisfies Parameters<typeof lowStockOf>[0];
  expect(lowStockOf({ ...asNeeded, daily: [6, {}] })?.cab.id).toBe('daily');
  expect(lowStockOf({ ...asNeeded, daily: [8, {}] })?.cab.id).toBe('as needed');
});

const takenOn = (...daysOfWeek: number[]): Course['schedule'] => ({
  kind: 'DAILY',
  daysOfWeek,
  times: ['08:00'],
});
const CYCLE: Course['schedule'] = {
  kind: 'COURSE',
  takeDays: 21,
  pauseDays: 7,
  repeatCount: null,
  pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  times: ['08:00'],
  titrationSteps: [],
};

// It is Monday noon, and what is due at 08:00 has been taken.
it.each<[name: string, remainingUnits: number, course: Partial<Course>]>([
  ['an empty weekly vitamin', 0, { schedule: takenOn(7) }],
  ['a weekly vitamin whose last capsule was taken this morning', 0, { schedule: takenOn(1) }],
  ['a contraceptive whose last pill ends its cycle', 1, { schedule: CYCLE, startDateIso: '2025-02-12' }],
])('does not let %s hide the daily pill that runs out tomorrow', (_, remainingUnits, course) => {
  const rare = { rare: [remainingUnits, course] } satisfies Parameters<typeof lowStockOf>[0];
  expect(lowStockOf({ ...rare, pill: [1, {}] }, '12:00')?.cab.id).toBe('pill');
  expect(lowStockOf({ ...rare, pill: [10, {}] }, '12:00')?.cab.id).toBe('rare');
});

it('names nothing that nobody takes, or that is another member’s secret', () => {
  expect(lowStockOf({ antibiotic: [0, { status: 'COMPLETED' }], 'of nobody': [0, null] })).toBeNull();
  const hidden = aMedicine({ remainingUnits: 0, visibility: 'PRIVATE', privateOwnerMemberId: 'peter' });
  const gone = aMedicine({ remainingUnits: 0, isArchived: true });
  expect(findLowStockMedicine(anna, [hidden, gone], [aCourse()], [anna], undefined, FIRST_DAY)).toBeNull();
});
