/*
 * Follows whole packs through normalising, buying, recounting, opening the next one, deducting and
 * restoring, and checks the summary and the ownership rules. Medicines are built from small
 * overrides, and stored batches mostly come without a status, so the functions under test have to
 * infer it. Results are largely compared as lines of id, status and units, which makes the order
 * of the packs part of what is checked.
 */
import { expect, test } from 'vitest';
import { aCabinetBatch, aMedicine } from '../../../tests/fixtures/smallFamily';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import {
  adjustActivePackUnits,
  appendWholePacksToMedicine,
  canMemberUseCabinetMedicine,
  formatPacksCount,
  getExclusiveOwnerId,
  normalizeWholePackMedicine,
  startNextSealedPack,
  summarizeMedicinePacks,
} from './packs';
import { deductFromCabinetFefo, restoreToCabinetFefo } from './stock';

const TODAY = '2025-03-03';

/**
 * The stock is zero unless a case sets it. Loose units given without batches are divided into
 * packs; given batches, the total is worked out from them.
 */
function inPacks(overrides: Partial<CabinetMedicine> = {}): CabinetMedicine {
  return aMedicine({
    id: 'm',
    packAccountingMode: 'WHOLE_PACKS',
    packSize: 28,
    remainingUnits: 0,
    ...overrides,
  });
}

/** A pack as an older version or another device may have stored it. */
const stored = (id: string, remainingUnits: number, overrides: Partial<CabinetBatch> = {}) =>
  aCabinetBatch({ id, remainingUnits, packSize: 28, ...overrides });

const packsOf = (medicine: CabinetMedicine) =>
  medicine.batches?.map(({ id, packStatus, remainingUnits }) => `${id} ${packStatus} ${remainingUnits}`);

// 60 units in packs of 28 make two full packs and a rest of 4, and that broken pack comes first.
// In the batch case, 84 units become three packs; the highest index so far is 2, so the split-off
// packs get 3 and 4, and the next batch goes on with 5. With 1.1 to a pack, the tolerance keeps a
// quotient just under 3 from losing a pack.
test.each<[name: string, medicine: Partial<CabinetMedicine>, packs: string[], total: number]>([
  [
    'a broken pack',
    { remainingUnits: 60 },
    ['pack_m_1 ACTIVE 4', 'pack_m_2 SEALED 28', 'pack_m_3 SEALED 28'],
    60,
  ],
  ['full packs', { remainingUnits: 56 }, ['pack_m_1 SEALED 28', 'pack_m_2 SEALED 28'], 56],
  [
    'full packs, one opened',
    { remainingUnits: 56, openedDateIso: '2025-02-01' },
    ['pack_m_1 ACTIVE 28', 'pack_m_2 SEALED 28'],
    56,
  ],
  [
    'packs of a size that is no binary fraction',
    { remainingUnits: 3.3, packSize: 1.1 },
    [1, 2, 3].map((n) => `pack_m_${n} SEALED 1.1`),
    3.3,
  ],
  ['nothing', { openedDateIso: '2025-02-01' }, [], 0],
  [
    'a damaged size',
    { remainingUnits: 30, packSize: Number.NaN },
    ['pack_m_1 ACTIVE 2', 'pack_m_2 SEALED 28'],
    30,
  ],
  [
    'one batch of several packs',
    { batches: [stored('a', 84), stored('b', 30, { openedDateIso: '2025-02-01' })] },
    ['a SEALED 28', 'a_split_3 SEALED 28', 'a_split_4 SEALED 28', 'b ACTIVE 2', 'b_split_5 SEALED 28'],
    114,
  ],
  [
    'two open packs, one of them full',
    {
      batches: [
        stored('a', 28, { packStatus: 'ACTIVE', openedDateIso: '2025-02-01' }),
        stored('b', 10, { packStatus: 'ACTIVE' }),
      ],
    },
    ['a SEALED 28', 'b ACTIVE 10'],
    38,
  ],
  ['two broken packs', { batches: [stored('a', 11), stored('b', 10)] }, ['a ACTIVE 11', 'b ACTIVE 10'], 21],
  [
    'units in a discarded pack',
    { batches: [stored('a', 5, { packStatus: 'DISCARDED' })] },
    ['a DISCARDED 0'],
    0,
  ],
  [
    'an unknown status',
    { batches: [stored('a', 5, JSON.parse('{"packStatus":"LENT"}'))] },
    ['a ACTIVE 5'],
    5,
  ],
])('%s: normal packs, which stay as they are', (_name, overrides, packs, total) => {
  const normalized = normalizeWholePackMedicine(inPacks(overrides), TODAY);
  expect([packsOf(normalized), normalized.remainingUnits]).toEqual([packs, total]);
  // The very same object must come back, not an equal copy, and the later date must not leak into
  // packs that are already normal.
  expect(normalizeWholePackMedicine(normalized, '2025-04-01')).toBe(normalized);
});

test('a medicine counted in units is left alone', () => {
  const medicine = aMedicine({ remainingUnits: 60 });
  expect(normalizeWholePackMedicine(medicine)).toBe(medicine);
});

// The 33 loose units are first divided by the old size into 3 and 30, then two packs of 21 join
// them, which makes 75. The old packs keep their size while the medicine takes the new one.
test('bought packs join the reserve, one to 24 at a time', () => {
  const medicine = aMedicine({ id: 'm', remainingUnits: 33, packSize: 30, inShoppingList: true });
  const bought = appendWholePacksToMedicine(medicine, 2, {
    // The factory gets the index of the new pack, which goes on from the packs already there.
    idFactory: (index) => `new_${index}`,
    packSize: 21,
    batchNumber: ' ',
    expiryDateIso: '2026-01-31',
  });
  expect(packsOf(bought)).toEqual([
    'pack_m_1 ACTIVE 3',
    'pack_m_2 SEALED 30',
    'new_3 SEALED 21',
    'new_4 SEALED 21',
  ]);
  expect(bought).toMatchObject({
    remainingUnits: 75,
    packSize: 21,
    replenishedToday: true,
    inShoppingList: false,
  });
  expect(bought.batches?.[3]).toMatchObject({ packIndex: 4, batchNumber: null, expiryDateIso: '2026-01-31' });
  // Counts are held between 1 and 24, and one that is no number becomes 1.
  for (const [count, added] of [
    [30, 24],
    [0.5, 1],
    [Number.NaN, 1],
  ]) {
    expect(appendWholePacksToMedicine(inPacks(), count).batches).toHaveLength(added);
  }
});

// The open pack is the one that is set, even if a sealed one stands before it. With none open, the
// sealed pack that expires first is set, and a dated pack goes before an undated one. 35 units in
// a pack of 28 are cut to 28 unless the pack may grow. A sealed pack whose count comes out full
// stays sealed.
test.each<[name: string, batches: CabinetBatch[], units: number, grow: boolean, packs: string[]]>([
  ['the open pack', [stored('a', 28), stored('b', 9)], 12, false, ['a SEALED 28', 'b ACTIVE 12']],
  ['the open pack to its end', [stored('b', 9)], 0, false, ['b FINISHED 0']],
  ['more than the open pack holds', [stored('b', 9)], 35, false, ['b ACTIVE 28']],
  ['a larger open pack', [stored('b', 9)], 35, true, ['b ACTIVE 35']],
  [
    'the next sealed pack',
    [stored('a', 28), stored('b', 28, { expiryDateIso: '2026-01-31' })],
    27,
    false,
    ['a SEALED 28', 'b ACTIVE 27'],
  ],
  ['a full sealed pack', [stored('a', 28)], 28, true, ['a SEALED 28']],
  ['a sealed pack that can’t hold so much', [stored('a', 28)], 29, false, ['a SEALED 28']],
  [
    'none left of a sealed pack',
    [stored('a', 28), stored('b', 28)],
    0,
    true,
    ['a FINISHED 0', 'b SEALED 28'],
  ],
])('setting %s', (_name, batches, units, allowGrowPackSize, packs) => {
  const adjusted = adjustActivePackUnits(inPacks({ batches }), units, TODAY, { allowGrowPackSize });
  expect(packsOf(adjusted)).toEqual(packs);
  // Some cases end with no open pack, and those have no opening date to check.
  const opened = adjusted.batches?.find((pack) => pack.packStatus === 'ACTIVE');
  if (opened) expect(opened.openedDateIso).toBe(TODAY);
});

// The new pack takes the size 30 rather than the medicine's 28, so that it holds all the units
// found. Zero units make no pack.
test('units found where no pack was left are a new open pack', () => {
  const adjusted = adjustActivePackUnits(inPacks(), 30, TODAY);
  expect(adjusted).toMatchObject({
    remainingUnits: 30,
    batches: [{ packStatus: 'ACTIVE', packSize: 30, packIndex: 1, openedDateIso: TODAY }],
  });
  expect(adjustActivePackUnits(inPacks(), 0, TODAY).batches).toEqual([]);
});

test('the next pack is the sealed one that expires first; the old one’s rest is thrown away', () => {
  // Only "c" has an expiry date, so it is opened before "b". The 3 units thrown away leave the
  // total at 56.
  const medicine = inPacks({
    batches: [stored('a', 3), stored('b', 28), stored('c', 28, { expiryDateIso: '2026-01-31' })],
  });
  const next = startNextSealedPack(medicine, { today: TODAY });
  expect(next).toMatchObject({
    openedPackId: 'c',
    discardedUnits: 3,
    updated: { remainingUnits: 56, openedDateIso: TODAY },
  });
  expect(packsOf(next.updated)).toEqual(['a DISCARDED 0', 'b SEALED 28', 'c ACTIVE 28']);
  const beside = startNextSealedPack(medicine, { today: TODAY, discardActiveRemainder: false });
  expect(packsOf(beside.updated)).toEqual(['a ACTIVE 3', 'b SEALED 28', 'c ACTIVE 28']);

  // With nothing in reserve the rest is still thrown away, but no pack is opened and the medicine
  // keeps its earlier opening date.
  const last = startNextSealedPack(inPacks({ batches: [stored('a', 3)], openedDateIso: '2025-02-01' }), {
    today: TODAY,
  });
  expect(last).toMatchObject({
    openedPackId: null,
    discardedUnits: 3,
    updated: { openedDateIso: '2025-02-01' },
  });
});

test('after an undone last unit, starting the next pack keeps the one already begun', () => {
  const medicine = inPacks({ batches: [stored('a', 1), stored('b', 28), stored('c', 28)] });
  // The first deduction finishes "a" and the second begins "b". Putting the unit back into "a" by
  // its id then leaves two packs open at once.
  const yesterday = deductFromCabinetFefo(medicine, 1, '2025-03-02');
  const today = deductFromCabinetFefo(yesterday.updated, 1, TODAY);
  const undone = restoreToCabinetFefo(today.updated, 1, yesterday.deductedBatchId);
  expect(packsOf(undone)).toEqual(['a ACTIVE 1', 'b ACTIVE 27', 'c SEALED 28']);

  // Starting the next pack discards the one unit in "a" and goes on with "b", which is already
  // open, instead of breaking into "c". The medicine's opening date becomes the day "b" was begun,
  // not the day of this call.
  const next = startNextSealedPack(undone, { today: '2025-03-04' });
  expect(next).toMatchObject({ openedPackId: 'b', discardedUnits: 1, updated: { openedDateIso: TODAY } });
  expect(packsOf(next.updated)).toEqual(['a DISCARDED 0', 'b ACTIVE 27', 'c SEALED 28']);
});

// With 4 of 28 units left, 24 are taken, so pill 25 is the first placebo; with 5 left, pill 24 is
// still active. A medicine with only sealed packs starts at pill 1, and one without packs has no
// next pill.
test.each<
  [
    medicine: Partial<CabinetMedicine>,
    pill: number | null,
    placebo: boolean,
    stock: string,
    today: string | null,
  ]
>([
  [{ batches: [stored('a', 4)] }, 25, true, 'Last pack: 4/28', 'Placebo · 25/28'],
  [{ batches: [stored('a', 5), stored('b', 28)] }, 24, false, 'Pack 5/28 · Reserve: +1 pack', 'Pack · 24/28'],
  [
    { batches: [stored('a', 28), stored('b', 28)] },
    1,
    false,
    'In reserve: 2 packs (28 ea.)',
    'New pack · 1/28',
  ],
  [{}, null, false, 'Out of packs (0)', 'No packs in cabinet'],
  [{ packAccountingMode: 'UNITS', remainingUnits: 7 }, null, false, '7 of 28', null],
])('%j', (overrides, nextPillNumber, nextPillIsPlacebo, compactSummaryRu, todaySlotMetaRu) => {
  const medicine = inPacks({ packCyclePreset: 'CONTINUOUS_28_24_4', ...overrides });
  expect(summarizeMedicinePacks(medicine, 'en')).toMatchObject({
    nextPillNumber,
    nextPillIsPlacebo,
    compactSummaryRu,
    todaySlotMetaRu,
    activeUnitsPerPack: 24,
  });
});

test('a medicine’s own cycle wins over its preset’s', () => {
  const medicine = inPacks({
    packCyclePreset: 'CONTINUOUS_28_24_4',
    activeUnitsPerPack: 21,
    placeboUnitsPerPack: 7,
    batches: [stored('a', 7)],
  });
  // With 7 of 28 left the next pill is 22, a placebo after the medicine's own 21 active units
  // though it would be active under the preset's 24. The pause comes from the preset.
  expect(summarizeMedicinePacks(medicine)).toMatchObject({
    nextPillNumber: 22,
    nextPillIsPlacebo: true,
    pauseDaysAfterPack: 0,
  });
  // Parsed JSON has no checked type, which lets a preset name outside the known ones through.
  const unknown = inPacks(JSON.parse('{"packCyclePreset":"WEEKLY"}'));
  expect(summarizeMedicinePacks(unknown).activeUnitsPerPack).toBeNull();
});

test('packs are counted in the forms of the language', () => {
  // A text found first at its own position has no earlier twin, so this holds only if all three
  // forms differ.
  expect(
    [1, 2, 5].map((count) => formatPacksCount(count, 'ru')).every((text, n, all) => all.indexOf(text) === n),
  ).toBe(true);
  expect(formatPacksCount(1, 'en')).toBe('1 pack');
});

// The columns are the exclusive owner, whether another member may use the medicine, and whether a
// course without a member may. A medicine marked exclusive or private but naming no owner is open
// to any named member, yet closed when no member is given.
test.each<[medicine: Partial<CabinetMedicine>, owner: string | null, others: boolean, nobody: boolean]>([
  [{}, null, true, true],
  [{ ownerMemberIds: ['x'] }, null, true, true],
  [{ exclusiveToOwner: true, ownerMemberIds: [' x '] }, 'x', false, false],
  [{ exclusiveToOwner: true, ownerMemberIds: [' '], privateOwnerMemberId: 'x' }, 'x', false, false],
  [{ exclusiveToOwner: true }, null, true, false],
  [{ visibility: 'PRIVATE', privateOwnerMemberId: 'x', ownerMemberIds: ['y'] }, 'x', false, false],
  [{ visibility: 'PRIVATE' }, null, true, false],
])('%j serves %s alone', (overrides, owner, others, nobody) => {
  const medicine = aMedicine(overrides);
  expect(getExclusiveOwnerId(medicine)).toBe(owner);
  // "x" may use it in each row, being either the exclusive owner or one member among others where
  // there is none.
  expect(canMemberUseCabinetMedicine(medicine, 'x')).toBe(true);
  expect(canMemberUseCabinetMedicine(medicine, 'someone')).toBe(others);
  expect(canMemberUseCabinetMedicine(medicine, null)).toBe(nobody);
});
