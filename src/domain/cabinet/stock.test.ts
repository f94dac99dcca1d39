import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createRandom, pickFrom, wholeBetween } from '../../../tests/fixtures/random';
import { aCabinetBatch, aMedicine } from '../../../tests/fixtures/smallFamily';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import { startNextSealedPack } from './packs';
import {
  adjustCabinetStockUnits,
  deductFromCabinetFefo,
  evaluateCabinetWarnings,
  getEffectiveCabinetRemaining,
  getEffectiveMedicineExpiry,
  markCabinetMedicineOpenedOnDate,
  removeCabinetBatchFromMedicine,
  restoreToCabinetFefo,
  syncBatchesToRemaining,
  updateCabinetBatchInMedicine,
} from './stock';

const TODAY = '2025-03-03';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${TODAY}T12:00`) }));
afterEach(() => void vi.useRealTimers());

const aBatch = (id: string, remainingUnits: number, overrides: Partial<CabinetBatch> = {}) =>
  aCabinetBatch({ id, remainingUnits, ...overrides });

function withBatches(batches: CabinetBatch[], overrides: Partial<CabinetMedicine> = {}): CabinetMedicine {
  const remainingUnits = batches.reduce((sum, batch) => sum + batch.remainingUnits, 0);
  return aMedicine({ remainingUnits, batches, ...overrides });
}

const inPacks = (batches: CabinetBatch[], overrides: Partial<CabinetMedicine> = {}) =>
  withBatches(batches, { packAccountingMode: 'WHOLE_PACKS', packSize: 28, ...overrides });
const aPack = (id: string, units: number, packIndex: number, overrides: Partial<CabinetBatch> = {}) =>
  aBatch(id, units, { packSize: 28, packStatus: units < 28 ? 'ACTIVE' : 'SEALED', packIndex, ...overrides });

/** "A3 B8": what the batches hold, in their order. */
const held = (medicine: CabinetMedicine) =>
  medicine.batches?.map(({ id, remainingUnits }) => `${id}${remainingUnits}`).join(' ');
const statuses = (medicine: CabinetMedicine) => medicine.batches?.map((batch) => batch.packStatus).join(' ');

test('the opened batch is drawn on first, then the one that expires first', () => {
  const medicine = withBatches([
    aBatch('C', 5),
    aBatch('B', 10, { expiryDateIso: '2025-06-30' }),
    aBatch('A', 3, { expiryDateIso: '2025-12-31', openedDateIso: '2025-01-01' }),
  ]);
  const { updated, deductedBatchId } = deductFromCabinetFefo(medicine, 5);
  expect([held(updated), updated.remainingUnits, deductedBatchId]).toEqual(['A0 B8 C5', 13, 'A']);
  expect(held(deductFromCabinetFefo(updated, 99).updated)).toBe('A0 B0 C0');
  expect(held(medicine)).toBe('C5 B10 A3');
  expect(deductFromCabinetFefo(withBatches([aBatch('A', 10)]), 0.125).updated.remainingUnits).toBe(9.88);
  expect(deductFromCabinetFefo(aMedicine({ remainingUnits: 3 }), 5).updated.remainingUnits).toBe(0);
  expect(deductFromCabinetFefo(medicine, -1).updated).toBe(medicine);
});

test('an intake can finish a pack and open the next; undoing it fills the old one', () => {
  const medicine = inPacks([
    aPack('A', 1, 1),
    aPack('B', 28, 2),
    aPack('C', 28, 3, { expiryDateIso: '2025-09-30' }),
  ]);
  const taken = deductFromCabinetFefo(medicine, 2, TODAY);
  expect(taken).toMatchObject({ deductedBatchId: 'A', finishedPack: true, remainingSealedPacks: 1 });
  expect([held(taken.updated), statuses(taken.updated)]).toEqual(['A0 B28 C27', 'FINISHED SEALED ACTIVE']);
  expect(taken.updated.batches?.[2].openedDateIso).toBe(TODAY);

  const undone = restoreToCabinetFefo(taken.updated, 2, 'A');
  expect([held(undone), statuses(undone)]).toEqual(['A2 B28 C27', 'ACTIVE SEALED ACTIVE']);
  const full = restoreToCabinetFefo(undone, 1, 'C').batches?.[2];
  expect(full).toMatchObject({ packStatus: 'SEALED', openedDateIso: null, remainingUnits: 28 });
});

test('a pack that was thrown away does not come back with an intake that is undone', () => {
  const taken = deductFromCabinetFefo(inPacks([aPack('A', 5, 1), aPack('B', 28, 2)]), 1, TODAY);
  const thrownAway = startNextSealedPack(taken.updated, { today: TODAY }).updated;
  const undone = restoreToCabinetFefo(thrownAway, 1, taken.deductedBatchId);
  expect([held(thrownAway), statuses(undone)]).toEqual(['A0 B28', 'DISCARDED ACTIVE']);
});

test.each<[name: string, batchId: string | undefined, units: number, expected: string]>([
  ['to their batch', 'A', 5, 'A10 B20 C25'],
  ['beyond its room to what keeps longest', 'A', 27, 'A30 B20 C27'],
  ['all to their batch when it is full', 'D', 9, 'A5 B20 C25 D39'],
  ['without a batch to what keeps longest, expired ones last', undefined, 13, 'A5 B28 C30 D30'],
  ['beyond all room to what keeps longest', undefined, 50, 'A30 B30 C40'],
])('units go back %s', (_name, batchId, units, expected) => {
  const batches = [
    aBatch('A', 5, { expiryDateIso: '2025-03-02' }),
    aBatch('B', 20, { expiryDateIso: '2025-06-30' }),
    aBatch('C', 25, { expiryDateIso: '2026-01-31' }),
  ];
  if (expected.includes('D')) batches.push(aBatch('D', 30));
  const restored = restoreToCabinetFefo(withBatches(batches), units, batchId);
  const before = batches.reduce((sum, batch) => sum + batch.remainingUnits, 0);
  expect([held(restored), restored.remainingUnits]).toEqual([expected, before + units]);
});

test('a used-up pack that is given units in a medicine counted in units is a usable batch again', () => {
  const medicine = withBatches([aBatch('A', 0, { packStatus: 'DISCARDED', packIndex: 1 })], {
    remainingUnits: 0,
  });
  const changed = [
    restoreToCabinetFefo(medicine, 10),
    adjustCabinetStockUnits(medicine, 10),
    updateCabinetBatchInMedicine(medicine, 'A', { remainingUnits: 10 }),
    syncBatchesToRemaining({ ...medicine, remainingUnits: 10 }),
  ];
  for (const given of changed) {
    expect(getEffectiveCabinetRemaining(given)).toBe(10);
    expect(given.batches?.[0]).not.toHaveProperty('packStatus');
  }
  expect(updateCabinetBatchInMedicine(medicine, 'A', { batchNumber: 'X' }).batches?.[0].packStatus).toBe(
    'DISCARDED',
  );
});

test('a total entered by hand is spread over the batches', () => {
  const medicine = withBatches([aBatch('A', 4), aBatch('B', 6, { expiryDateIso: '2025-06-30' })], {
    expiryDateIso: '2025-06-30',
    batchNumber: null,
    openedDateIso: null,
  });
  const entered = (remainingUnits: number) => held(syncBatchesToRemaining({ ...medicine, remainingUnits }));
  expect([entered(10.004), entered(10.01), entered(3), entered(65)]).toEqual([
    'A4 B6',
    'A4.01 B6',
    'B0 A3',
    'A35 B30',
  ]);
  expect(syncBatchesToRemaining(medicine)).toBe(medicine);
  expect(held(adjustCabinetStockUnits(medicine, 3))).toBe('B0 A3');
  expect(adjustCabinetStockUnits(aMedicine(), 3.456, { packSize: 0 })).toMatchObject({
    remainingUnits: 3.46,
    packSize: 1,
  });
});

test('a changed batch keeps what the change leaves out, and the medicine follows', () => {
  const medicine = withBatches([
    aBatch('A', 4, { expiryDateIso: '2025-06-30', batchNumber: 'N1' }),
    aBatch('B', 6),
  ]);
  const changed = updateCabinetBatchInMedicine(medicine, 'A', {
    remainingUnits: 40,
    expiryDateIso: undefined,
  });
  expect(changed.batches?.[0]).toMatchObject({
    remainingUnits: 40,
    packSize: 40,
    expiryDateIso: '2025-06-30',
  });
  expect(changed).toMatchObject({ remainingUnits: 46, expiryDateIso: '2025-06-30', batchNumber: 'N1' });
  const cleared = updateCabinetBatchInMedicine(changed, 'A', { expiryDateIso: null });
  expect(cleared.batches?.[0].expiryDateIso).toBeNull();
  expect(updateCabinetBatchInMedicine(medicine, 'none', { remainingUnits: 1 })).toBe(medicine);
});

test.each<[units: number, openedDateIso: string | null, status: string, opened: string | null]>([
  [0, null, 'FINISHED', null],
  [5, null, 'ACTIVE', TODAY],
  [28, null, 'SEALED', null],
  [28, '2025-02-01', 'ACTIVE', '2025-02-01'],
])('a pack set to %s units, opened %s, is %s', (remainingUnits, openedDateIso, packStatus, opened) => {
  const medicine = inPacks([aPack('A', 28, 1)]);
  const [pack] = updateCabinetBatchInMedicine(medicine, 'A', { remainingUnits, openedDateIso }).batches ?? [];
  expect(pack).toMatchObject({ packStatus, openedDateIso: opened, remainingUnits });
});

test.each<[string, CabinetBatch[]]>([
  ['its last batch', []],
  ['one batch of two', [aBatch('B', 6)]],
])('with %s a medicine loses what only mirrored it', (_, kept) => {
  const medicine = withBatches([aBatch('A', 4, { expiryDateIso: '2025-06-30' }), ...kept], {
    expiryDateIso: '2025-06-30',
    batchNumber: 'own',
  });
  const left = removeCabinetBatchFromMedicine(medicine, 'A');
  expect(left).toMatchObject({ batches: kept, expiryDateIso: null, batchNumber: 'own' });
  // A wrong date that is cleared goes too.
  const corrected = updateCabinetBatchInMedicine(medicine, 'A', { expiryDateIso: null });
  expect(corrected).toMatchObject({ expiryDateIso: null, batchNumber: 'own' });
});

test('opening marks the named batch, or the one to use next', () => {
  const loose = withBatches([aBatch('A', 4), aBatch('B', 6, { expiryDateIso: '2025-06-30' })]);
  const openedOf = (medicine: CabinetMedicine) => medicine.batches?.map((batch) => batch.openedDateIso);
  expect(openedOf(markCabinetMedicineOpenedOnDate(loose))).toEqual([null, TODAY]);
  expect(
    openedOf(markCabinetMedicineOpenedOnDate(loose, { batchId: 'A', openedDateIso: '2025-02-01' })),
  ).toEqual(['2025-02-01', null]);
  const packs = markCabinetMedicineOpenedOnDate(inPacks([aPack('A', 28, 1)]));
  expect(packs).toMatchObject({
    openedDateIso: TODAY,
    batches: [{ packStatus: 'ACTIVE', openedDateIso: TODAY }],
  });
  expect(markCabinetMedicineOpenedOnDate(aMedicine()).openedDateIso).toBe(TODAY);
});

test('a medicine shows its earliest expiry, and number and opening of the batch in use', () => {
  const medicine = withBatches([
    aBatch('A', 4, { expiryDateIso: '2025-06-30', batchNumber: 'early' }),
    aBatch('B', 6, { expiryDateIso: '2025-12-31', batchNumber: 'in use', openedDateIso: '2025-01-01' }),
    aBatch('C', 0, { expiryDateIso: '2025-01-31' }),
  ]);
  expect(getEffectiveMedicineExpiry(medicine)).toEqual({
    expiryDateIso: '2025-06-30',
    batchNumber: 'in use',
    openedDateIso: '2025-01-01',
  });
  expect(getEffectiveMedicineExpiry(aMedicine({ batchNumber: 'own' }))).toEqual({
    expiryDateIso: null,
    batchNumber: 'own',
    openedDateIso: null,
  });
  const usedUp = { expiryDateIso: '2025-01-31', batchNumber: 'N1', openedDateIso: '2025-01-01' };
  const next = withBatches([aBatch('A', 0, usedUp), aBatch('B', 30)], { ...usedUp, batchNumber: 'own' });
  expect(getEffectiveMedicineExpiry(next)).toEqual({
    expiryDateIso: null,
    batchNumber: 'own',
    openedDateIso: null,
  });
});

test.each<[medicine: Partial<CabinetMedicine>, warnings: string[]]>([
  [{ expiryDateIso: '2025-04-02' }, ['EXPIRING_SOON']],
  [{ expiryDateIso: '2025-04-03' }, []],
  [{ expiryDateIso: '2025-03-03' }, ['EXPIRING_SOON']],
  [{ expiryDateIso: '2025-03-02' }, ['EXPIRED']],
  [{ openedDateIso: '2025-01-01', shelfLifeAfterOpeningDays: 61 }, []],
  [{ openedDateIso: '2025-01-01', shelfLifeAfterOpeningDays: 60 }, ['OPENED_EXPIRED']],
  [{ openedDateIso: '2020-01-01', shelfLifeAfterOpeningDays: 0 }, []],
  [{ expiryDateIso: '2025-03-02', batches: [aBatch('A', 0, { expiryDateIso: '2025-03-02' })] }, []],
  [{ expiryDateIso: '2025-03-02', batches: [aBatch('A', 1)] }, ['EXPIRED']],
  // The date is that of the pack which is used up, not of the one bought after it.
  [
    {
      expiryDateIso: '2025-03-02',
      openedDateIso: '2025-01-01',
      shelfLifeAfterOpeningDays: 10,
      batches: [
        aBatch('A', 0, { expiryDateIso: '2025-03-02', openedDateIso: '2025-01-01' }),
        aBatch('B', 30),
      ],
    },
    [],
  ],
  [
    {
      shelfLifeAfterOpeningDays: 10,
      batches: [
        aBatch('A', 1, { openedDateIso: '2025-02-01', expiryDateIso: '2025-03-10' }),
        aBatch('B', 1, { expiryDateIso: '2025-03-01' }),
        aBatch('C', 1, { expiryDateIso: '2025-03-09' }),
      ],
    },
    ['EXPIRING_SOON', 'OPENED_EXPIRED', 'EXPIRED'],
  ],
])('%j warns of %j', (medicine, warnings) => {
  expect(evaluateCabinetWarnings(aMedicine(medicine), TODAY)).toEqual(warnings);
});

interface Intake {
  units: number;
  batchId: string | null;
}

/** Draws, undoes and opens at random, and counts the stock on its fingers beside it. */
function liveWith(medicine: CabinetMedicine, seed: number, steps: number): void {
  const random = createRandom(seed);
  const log: string[] = [];
  const intakes: Intake[] = [];
  let expected = getEffectiveCabinetRemaining(medicine);
  let current = medicine;
  for (let step = 0; step < steps; step++) {
    const before = JSON.stringify(current);
    const previous = current;
    const action = pickFrom(random, ['take', 'take', 'take', 'undo', 'open', 'start next', 'normalise']);
    if (action === 'take') {
      const units = Math.min(expected, pickFrom(random, [0.25, 0.5, 1, 1, 2, 5, 30]));
      const { updated, deductedBatchId } = deductFromCabinetFefo(current, units, TODAY);
      intakes.push({ units, batchId: deductedBatchId });
      expected -= units;
      current = updated;
    } else if (action === 'undo' && intakes.length > 0) {
      const [{ units, batchId }] = intakes.splice(wholeBetween(random, 0, intakes.length - 1), 1);
      current = restoreToCabinetFefo(current, units, batchId);
      expected += units;
    } else if (action === 'open') {
      current = markCabinetMedicineOpenedOnDate(current);
    } else if (action === 'start next' && current.packAccountingMode === 'WHOLE_PACKS') {
      const { updated, discardedUnits } = startNextSealedPack(current, { today: TODAY });
      // What was thrown away has no pack to return to.
      if (discardedUnits > 0) intakes.length = 0;
      expected -= discardedUnits;
      current = updated;
    } else {
      current = syncBatchesToRemaining(current);
    }
    log.push(action);
    expect(getEffectiveCabinetRemaining(current), `${seed}: ${log.join(', ')}`).toBe(expected);
    expect(current.remainingUnits).toBe(expected);
    expect(JSON.stringify(previous)).toBe(before);
  }
}

test('no unit is gained or lost, whatever is taken, undone, opened or started in whatever order', () => {
  for (let seed = 1; seed <= 50; seed++) {
    liveWith(
      inPacks([aPack('A', 13, 1), aPack('B', 28, 2), aPack('C', 28, 3, { expiryDateIso: '2025-09-30' })]),
      seed,
      60,
    );
    liveWith(aMedicine({ packAccountingMode: 'WHOLE_PACKS', packSize: 21, remainingUnits: 100 }), seed, 60);
    liveWith(
      withBatches([aBatch('A', 4), aBatch('B', 30, { expiryDateIso: '2025-06-30' }), aBatch('C', 50)]),
      seed,
      60,
    );
    liveWith(aMedicine({ remainingUnits: 12.5 }), seed, 60);
  }
});
