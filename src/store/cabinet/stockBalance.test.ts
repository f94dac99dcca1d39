import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import type { DailySchedule } from '@/domain/records/course';
import { createRandom, pickFrom, wholeBetween } from '../../../tests/fixtures/random';
import { aCabinetBatch, aCourse, aMedicine, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { findCourse, unitsOfIntake } from '../intakes/intakeChanges';
import type { StoreState } from '../storeState';
import { createTestStore } from '../testing/createTestStore';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T12:00`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const daily = (...times: string[]): DailySchedule => ({
  kind: 'DAILY',
  daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
  times,
});

const aBatch = (id: string, remainingUnits: number, expiryDateIso: string | null) =>
  aCabinetBatch({ id, expiryDateIso, remainingUnits, packSize: 60 });

/** One medicine for each way of counting, and courses that draw on them in different doses. */
const aStockedFamily = () =>
  aSnapshot({
    cabinetMedicines: [
      aMedicine({ id: 'total', remainingUnits: 100 }),
      aMedicine({ id: 'batches', batches: [aBatch('old', 30, '2025-02-01'), aBatch('new', 50, null)] }),
      aMedicine({ id: 'packs', packSize: 28, remainingUnits: 84, packAccountingMode: 'WHOLE_PACKS' }),
    ],
    medications: ['total', 'batches', 'packs'].flatMap((cabinetMedicineId, n) => [
      aCourse({
        id: `daily_${n}`,
        cabinetMedicineId,
        doseAmount: 2,
        unitsPerIntake: 1.5,
        schedule: {
          ...daily('08:00', '20:00'),
          titrationSteps: [{ doseAmount: 1, durationValue: 3, isCycles: false }],
        },
      }),
      aCourse({
        id: `prn_${n}`,
        cabinetMedicineId,
        schedule: { kind: 'PRN', maxPerDay: 9, minIntervalHours: 1 },
      }),
    ]),
  });

/** What is left of each medicine, and what was taken of it. */
function stockWithIntakes({ snapshot }: StoreState): number[] {
  return snapshot.cabinetMedicines.map((medicine) => {
    const taken = snapshot.intakeSlots.filter((slot) => slot.status === 'TAKEN');
    const units = taken.map((slot) => {
      const course = findCourse(snapshot, slot.medicationId);
      return course?.cabinetMedicineId === medicine.id ? unitsOfIntake(snapshot, course, slot) : 0;
    });
    return units.reduce((sum, drawn) => sum + drawn, getEffectiveCabinetRemaining(medicine));
  });
}

function doSomething(store: StoreState, random: () => number): Promise<unknown> {
  const slot = pickFrom(random, store.snapshot.intakeSlots);
  const course = pickFrom(random, store.snapshot.medications);
  const actions = [
    () => store.markSlotTaken(slot.id),
    () => store.markSlotTaken(slot.id, { actualDoseAmount: wholeBetween(random, 1, 4) }),
    () => store.undoSlotTaken(slot.id),
    () => store.skipSlot(slot.id, 'FORGOT'),
    () => store.rescheduleSlot(slot.id, '21:00'),
    () => store.logPrnIntake(course.id, undefined, { force: true }),
    () => store.ensureRollingSlotsAndAlarms(),
    () => store.updateCourse({ ...course, schedule: daily(pickFrom(random, ['08:00', '09:00'])) }),
  ];
  return pickFrom(random, actions)();
}

it('loses and makes no unit of stock, however intakes are marked, changed and taken back', async () => {
  const { store } = await createTestStore(aStockedFamily());
  for (let seed = 1; seed <= 20; seed++) {
    const random = createRandom(seed);
    store.setState({ snapshot: aStockedFamily(), outbox: [] });
    await store.getState().ensureRollingSlotsAndAlarms();
    const balance = stockWithIntakes(store.getState());

    const done: Promise<unknown>[] = [];
    for (let step = 0; step < 50; step++) done.push(doSomething(store.getState(), random));
    await Promise.all(done);

    expect(stockWithIntakes(store.getState()), `seed ${seed}`).toEqual(balance);
    const ids = store.getState().snapshot.intakeSlots.map(({ id }) => id);
    expect(new Set(ids).size).toBe(ids.length);
  }
});
