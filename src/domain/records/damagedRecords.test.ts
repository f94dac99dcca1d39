import { expect, test } from 'vitest';
import {
  aCourse,
  aMedicine,
  aMember,
  aSlot,
  aSnapshot,
  FIRST_DAY,
} from '../../../tests/fixtures/smallFamily';
import { isCabinetMedicineLowStock, reconcileCabinetActiveConsumers } from '../cabinet/links';
import { appendWholePacksToMedicine } from '../cabinet/packs';
import { adjustCabinetStockUnits, deductFromCabinetFefo, restoreToCabinetFefo } from '../cabinet/stock';
import { evaluatePrnAvailability } from '../intakes/asNeeded';
import { computeFamilyOrvane } from '../members/familyCare';
import { effectiveUnitsForSlot } from '../schedule/doses';
import { findNextCourseOccurrence, generateSlotsForDate } from '../schedule/slots';
import type { Course } from './course';
import type { AppSnapshot } from './snapshot';

/* Records come from servers, backups and other versions: whatever stands in a field, the day must go on. */

const DAMAGED: readonly unknown[] = [undefined, null, 5, 'x', {}, [], [null], ['x']];

const titrationSteps = [{ doseAmount: 2, durationValue: 3, isCycles: false }];
const slotDoses = { '08:00': 2 };
const cycle = { takeDays: 3, pauseDays: 2, repeatCount: 4, pauseStartMode: 'FROM_ACTUAL_INTAKE' } as const;
const schedules: Course['schedule'][] = [
  { kind: 'DAILY', daysOfWeek: [1, 2], times: ['08:00'], titrationSteps, slotDoses },
  { kind: 'EVERY_N_DAYS', intervalDays: 2, time: '08:00' },
  { kind: 'EVERY_N_HOURS', intervalHours: 6, startTime: '08:00' },
  { kind: 'COURSE', ...cycle, times: ['08:00'], titrationSteps, slotDoses },
  { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 },
];
const batch = {
  id: 'batch',
  batchNumber: null,
  expiryDateIso: '2026-01-01',
  openedDateIso: null,
  shelfLifeAfterOpeningDays: 20,
  remainingUnits: 10,
  packSize: 20,
  packIndex: 1,
};
const consumer = {
  courseId: 'course_1',
  memberId: 'member_anna',
  dailyConsumption: 1,
  isPrn: false,
  updatedAtEpochMs: 1,
};
const family = aSnapshot({
  members: [aMember()],
  medications: schedules.map((schedule, n) => aCourse({ id: `course_${n}`, schedule })),
  intakeSlots: [
    aSlot({ medicationId: 'course_0' }),
    aSlot({ medicationId: 'course_4', status: 'TAKEN', takenAtIso: '08:00' }),
  ],
  cabinetMedicines: (['UNITS', 'WHOLE_PACKS'] as const).map((packAccountingMode) =>
    aMedicine({ packAccountingMode, batches: [batch], activeConsumers: [consumer], ownerMemberIds: ['a'] }),
  ),
});

/** Gives the value once for each field in it, however deep, and each kind of damage, with that field damaged. */
function* damagedCopies(value: unknown): Generator<unknown> {
  if (typeof value !== 'object' || value === null) return;
  for (const [key, field] of Object.entries(value)) {
    for (const damaged of [...DAMAGED, ...damagedCopies(field)]) {
      yield Array.isArray(value) ? value.with(Number(key), damaged) : { ...value, [key]: damaged };
    }
  }
}

/** Gives all results as text, in which "no number" stands for a figure that went wrong. */
function liveThroughTheDay(snapshot: AppSnapshot): string {
  const { members, medications, cabinetMedicines, intakeSlots } = snapshot;
  const results: unknown[] = [
    computeFamilyOrvane(snapshot, members[0], FIRST_DAY, '12:00'),
    reconcileCabinetActiveConsumers(cabinetMedicines, medications, 'member_anna'),
  ];
  for (const course of medications) {
    results.push(
      generateSlotsForDate(course, FIRST_DAY, FIRST_DAY, '12:00', () => 'id', intakeSlots),
      findNextCourseOccurrence(course, FIRST_DAY, '12:00', 3),
      effectiveUnitsForSlot(course, FIRST_DAY, '08:00'),
      evaluatePrnAvailability(course, intakeSlots, '12:00'),
    );
  }
  for (const medicine of cabinetMedicines) {
    results.push(
      deductFromCabinetFefo(medicine, 3),
      restoreToCabinetFefo(medicine, 3, 'batch'),
      adjustCabinetStockUnits(medicine, 7),
      appendWholePacksToMedicine(medicine, 1),
      isCabinetMedicineLowStock(medicine, medications, {}, members),
    );
  }
  return JSON.stringify(results, (_key, value) => (Number.isNaN(value) ? 'no number' : value));
}

test.each(['medications', 'cabinetMedicines', 'intakeSlots'] as const)('damaged %s stop no rule', (list) => {
  for (const [position, record] of family[list].entries()) {
    for (const damaged of damagedCopies(record)) {
      const records: unknown[] = [...family[list]];
      records[position] = damaged;
      expect(liveThroughTheDay({ ...family, [list]: records }), JSON.stringify(damaged)).not.toContain(
        'no number',
      );
    }
  }
});
