import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { aCourse, aMedicine, aMember } from '../../../tests/fixtures/smallFamily';
import type { ActiveConsumer, CabinetMedicine } from '../records/cabinet';
import type { Course } from '../records/course';
import {
  backfillCourseCabinetLinks,
  doesCourseNameMatchCabinet,
  findCabinetIdsNeedingConsumerSync,
  findLinkedActiveCourses,
  findLinkedCabinetMedicine,
  getCabinetActiveConsumers,
  getCourseDailyConsumptionRate,
  isCabinetMedicineLowStock,
  reconcileCabinetActiveConsumers,
} from './links';

const NOW = Date.parse('2025-03-03T12:00Z');
beforeEach(() => void vi.useFakeTimers({ now: NOW }));
afterEach(() => void vi.useRealTimers());

const PRN: Course['schedule'] = { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 };

function consumer(courseId: string, overrides: Partial<ActiveConsumer> = {}): ActiveConsumer {
  return { courseId, memberId: 'far', dailyConsumption: 1, isPrn: false, updatedAtEpochMs: 5, ...overrides };
}

test.each<[course: string | undefined, name: string, strengthText: string | undefined, matches: boolean]>([
  ['  ЁЛКА  форте ', 'елка форте', undefined, true],
  ['Витамин 2,5', 'Витамин 2.5', undefined, true],
  ['Ibuprofen 2,5 mg', 'Ibuprofen', '2.5 mg', true],
  ['Ibuprofen, 200 mg', 'Ibuprofen', '200 mg', true],
  ['Ibuprofen (200 mg)', 'Ibuprofen', '200 mg', true],
  ['Ibuprofen · 200 mg', 'Ibuprofen', '200 mg', true],
  ['Ibuprofen', 'Ibuprofen - 200 mg', '200 mg', true],
  ['Ibuprofen 200 mg', 'Ibuprofen', undefined, false],
  ['Ibuprofen 400 mg', 'Ibuprofen', '200 mg', false],
  // The keyboard's letters and the pack's Latin ones.
  ['магнеВ6', 'МагнеB6', undefined, true],
  ['Л-Тироксин 50 мг', 'L-Тироксин', '50 mg', true],
  ['Коэнзим Ку10', 'Коэнзим Q10', undefined, true],
  ['Энап-НЛ', 'Энап-HL', undefined, true],
  ['Курантил Н 75', 'Курантил N 75', undefined, true],
  ['Диабетон МР', 'Диабетон MR', undefined, true],
  ['Німесіл', 'Нимесил', undefined, true],
  ['Витамин Н', 'Витамин H', undefined, true],
  ['Витамин Н', 'Витамин N', undefined, false],
  ['Humulin N', 'Humulin R', undefined, false],
  ['DHA', 'DNA', undefined, false],
  ['', '', undefined, false],
  [undefined, 'Ibuprofen', undefined, false],
])('a course "%s" and a medicine "%s" of %s: %s', (course, name, strengthText, matches) => {
  expect(doesCourseNameMatchCabinet(course, { name, strengthText })).toBe(matches);
});

test('a link decides before a name, and an owner before another', () => {
  const first = aMedicine({ id: 'first' });
  const owned = aMedicine({ id: 'owned', ownerMemberIds: ['member_anna'] });
  const archived = aMedicine({ id: 'archived', isArchived: true });
  const exclusive = aMedicine({ id: 'exclusive', exclusiveToOwner: true, ownerMemberIds: ['ben'] });
  const cabinet = [exclusive, archived, first, owned];
  const found = (cabinetMedicineId: string | null) =>
    findLinkedCabinetMedicine(cabinet, aCourse({ cabinetMedicineId }))?.id;
  expect([found('first'), found('archived'), found(null), found('exclusive'), found('gone')]).toEqual([
    'first',
    'archived',
    'owned',
    'owned',
    'owned',
  ]);
  expect(findLinkedCabinetMedicine([archived], aCourse({ cabinetMedicineId: null }))).toBeUndefined();
  expect(findLinkedCabinetMedicine(cabinet, null)).toBeUndefined();
  expect(findLinkedActiveCourses([aCourse({ cabinetMedicineId: 'first' })], owned)).toEqual([]);
});

test('a course keeps to the card that is written like it, where there is one in each alphabet', () => {
  // The second with a Cyrillic "В".
  const cabinet = ['Магне B6', 'Магне В6'].map((name) => aMedicine({ id: name, name }));
  const found = (name: string, medicines = cabinet) =>
    findLinkedCabinetMedicine(medicines, aCourse({ name, cabinetMedicineId: null }))?.id;
  expect([found('магне b6'), found('магне в6'), found('магне в6', cabinet.slice(0, 1))]).toEqual([
    'Магне B6',
    'Магне В6',
    'Магне B6',
  ]);
});

test('a course draws on its medicine up to its last day, whether or not it is then completed', () => {
  const course = aCourse({ endDateIso: '2025-03-03' });
  const drawnOn = (today: string) => {
    const { totalDaily, daysLeft } = isCabinetMedicineLowStock(aMedicine(), [course], null, null, today);
    return [totalDaily, daysLeft];
  };
  expect([drawnOn('2025-03-03'), drawnOn('2025-03-04')]).toEqual([
    [1, 30],
    [0, null],
  ]);
});

test('the days that a stock lasts are reckoned at the dose in force', () => {
  const lastsOn = (today: string, course: Partial<Course>) =>
    isCabinetMedicineLowStock(aMedicine({ remainingUnits: 54 }), [aCourse(course)], null, null, today)
      .daysLeft;
  const { schedule } = aCourse();
  const stage = { durationValue: 14, isCycles: false };
  const titrationSteps = [25, 50, 100, 200].map((doseAmount) => ({ ...stage, doseAmount }));
  const lamotrigine = { doseAmount: 25, doseUnit: 'MG', schedule: { ...schedule, titrationSteps } } as const;
  const days = ['2025-03-03', '2025-03-17', '2025-03-31', '2025-04-14', '2025-06-01'];
  expect(days.map((today) => lastsOn(today, lamotrigine))).toEqual([54, 27, 13, 6, 6]);

  const pendingUpdate = { effectiveDateIso: '2025-03-17', doseAmount: 2, unitsPerIntake: 2, schedule };
  expect(days.slice(0, 2).map((today) => lastsOn(today, { pendingUpdate }))).toEqual([54, 27]);
});

test('courses without a link get one by name, archived ones don’t', () => {
  const courses = [
    aCourse({ id: 'linked', cabinetMedicineId: 'x' }),
    aCourse({ id: 'paused', cabinetMedicineId: null, status: 'PAUSED' }),
    aCourse({ id: 'archived', cabinetMedicineId: null, status: 'ARCHIVED' }),
    aCourse({ id: 'other', cabinetMedicineId: null, name: 'Other' }),
  ];
  const { medications, linkedCourseIds } = backfillCourseCabinetLinks(courses, [aMedicine({ id: 'm' })]);
  expect(linkedCourseIds).toEqual(['paused']);
  expect(medications.map((course) => course.cabinetMedicineId)).toEqual(['x', 'm', null, null]);
  expect(backfillCourseCabinetLinks(medications, []).medications).toBe(medications);
});

test('a course’s rate is computed, else the stored one', () => {
  expect(getCourseDailyConsumptionRate(aCourse({ unitsPerIntake: 2 }))).toBe(2);
  expect(getCourseDailyConsumptionRate(aCourse({ unitsPerIntake: 0, dailyConsumption: 1.5 }))).toBe(1.5);
  expect(getCourseDailyConsumptionRate(aCourse({ schedule: PRN, dailyConsumption: 2 }))).toBe(0);
});

test('courses of other devices draw on the medicine too, unless their member is archived', () => {
  const medicine = aMedicine({
    activeConsumers: [
      consumer('far', { dailyConsumption: 0.33333 }),
      consumer('course_paracetamol', { dailyConsumption: 9 }),
      consumer('gone', { memberId: 'archived' }),
      consumer('', {}),
    ],
  });
  const members = [aMember(), aMember({ id: 'archived', isArchived: true })];
  const courses = [aCourse(), aCourse({ id: 'prn', schedule: PRN })];
  const rates = (shown: CabinetMedicine) =>
    getCabinetActiveConsumers(shown, courses, members).map((entry) => [
      entry.courseId,
      entry.dailyConsumption,
      entry.isPrn,
    ]);
  const own = [
    ['course_paracetamol', 1, false],
    ['prn', 0, true],
  ];
  expect(rates(medicine)).toEqual([...own, ['far', 0.3333, false]]);
  expect(rates({ ...medicine, visibility: 'PRIVATE' })).toEqual(own);
});

test('reconciling writes this device’s courses and leaves the others’', () => {
  const medicine = aMedicine({
    activeConsumers: [consumer('far'), consumer('deleted', { memberId: 'member_anna' }), consumer('dropped')],
  });
  const hidden = aMedicine({ id: 'hidden', visibility: 'PRIVATE', activeConsumers: [consumer('x')] });
  const courses = [aCourse()];
  const idsOf = (list: CabinetMedicine[]) => list[0].activeConsumers?.map((entry) => entry.courseId);

  const first = reconcileCabinetActiveConsumers(
    [medicine, hidden],
    courses,
    'member_anna',
    new Set(['dropped']),
  );
  expect(idsOf(first)).toEqual(['far', 'course_paracetamol']);
  expect(first[0].activeConsumers?.[1]).toEqual(
    consumer('course_paracetamol', { memberId: 'member_anna', updatedAtEpochMs: NOW }),
  );
  expect(first[1]).toBe(hidden);
  // Without a viewer, the entry of a deleted course looks like another device's.
  expect(idsOf(reconcileCabinetActiveConsumers([medicine], courses))).toEqual([
    'far',
    'deleted',
    'dropped',
    'course_paracetamol',
  ]);
  expect(idsOf(reconcileCabinetActiveConsumers(first, [aCourse({ status: 'PAUSED' })]))).toEqual(['far']);

  vi.advanceTimersByTime(1000);
  expect(reconcileCabinetActiveConsumers(first, courses, 'member_anna')).toBe(first);
  const timeAt = (unitsPerIntake: number) =>
    reconcileCabinetActiveConsumers(first, [aCourse({ unitsPerIntake })])[0].activeConsumers?.[1]
      .updatedAtEpochMs;
  expect([timeAt(1.0004), timeAt(1.001)]).toEqual([NOW, NOW + 1000]);
});

test('only changes of the viewer’s own entries on shared medicines go to the server', () => {
  const before = [
    aMedicine({ id: 'a', activeConsumers: [consumer('1', { memberId: 'me' })] }),
    aMedicine({ id: 'b', activeConsumers: [consumer('1')] }),
    aMedicine({ id: 'c', visibility: 'PRIVATE' }),
  ];
  const after = before.map((medicine) => ({
    ...medicine,
    activeConsumers: [consumer('2', { memberId: 'me' })],
  }));
  const others = before.map((medicine) => ({
    ...medicine,
    activeConsumers: [...(medicine.activeConsumers ?? []), consumer('3')],
  }));
  expect(findCabinetIdsNeedingConsumerSync(before, [...after, aMedicine({ id: 'new' })], 'me')).toEqual([
    'a',
    'b',
  ]);
  expect(findCabinetIdsNeedingConsumerSync(before, others, 'me')).toEqual([]);
  expect(findCabinetIdsNeedingConsumerSync(before, after, null)).toEqual([]);
});

test.each<
  [remainingUnits: number, dailyUnits: number, settings: Record<string, number> | null, isLow: boolean]
>([
  [6, 0, null, true],
  [7, 0, null, false],
  [14, 0, { lowStockPercentThreshold: 80 }, true],
  [16, 0, { lowStockPercentThreshold: 80 }, false],
  [11, 2, null, true],
  [12, 2, null, false],
  [11, 10, { lowStockDaysThreshold: 0 }, true],
  [20, 10, { lowStockDaysThreshold: 0 }, false],
])(
  '%s units of a pack of 30 at %s a day with %j: low is %s',
  (remainingUnits, dailyUnits, settings, isLow) => {
    const courses = dailyUnits > 0 ? [aCourse({ unitsPerIntake: dailyUnits })] : [];
    expect(isCabinetMedicineLowStock(aMedicine({ remainingUnits }), courses, settings)).toMatchObject({
      isLow,
      remainingUnits,
      totalDaily: dailyUnits,
      daysLeft: dailyUnits > 0 ? Math.floor(remainingUnits / dailyUnits) : null,
    });
  },
);

test.each<[units: number, isLow: boolean, sealed: number]>([
  [29, false, 1],
  [7, false, 0],
  [6, true, 0],
  [0, true, 0],
])('%s units in whole packs of 28: low is %s', (remainingUnits, isLow, sealedPacksCount) => {
  const medicine = aMedicine({ packAccountingMode: 'WHOLE_PACKS', packSize: 28, remainingUnits });
  expect(isCabinetMedicineLowStock(medicine, [])).toMatchObject({ isLow, sealedPacksCount });
});
