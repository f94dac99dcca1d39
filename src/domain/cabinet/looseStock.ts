import { todayIso } from '@/core/dates';
import { roundToDecimals } from '@/core/numbers';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import { changeRecord } from '../records/change';
import { batchesOf, compareExpiry, firstThose, isUsedUp, stockUnits, sumOfUnits } from './batches';

/* Taking from and putting back into a medicine that is counted in units. */

export interface LooseDeduction {
  updated: CabinetMedicine;
  deductedBatchId: string | null;
}

/** Draws on opened batches first, then on what expires first. Stock never falls below zero. */
export function deductLooseUnits(medicine: CabinetMedicine, units: number): LooseDeduction {
  if (units === 0) return { updated: medicine, deductedBatchId: null };
  const stored = batchesOf(medicine);
  if (stored.length === 0) {
    const remainingUnits = stockUnits(stockUnits(medicine.remainingUnits) - units);
    return { updated: { ...medicine, remainingUnits }, deductedBatchId: null };
  }
  let need = units;
  let deductedBatchId: string | null = null;
  const inOrder = [...stored].sort((a, b) => firstThose(isOpened)(a, b) || compareExpiry(a, b));
  // The list stays in the order in which it is drawn on.
  const batches = inOrder.map((batch) => {
    if (need <= 0 || !(batch.remainingUnits > 0)) return batch;
    const taken = Math.min(batch.remainingUnits, need);
    need = roundToDecimals(need - taken, 2);
    deductedBatchId ??= batch.id;
    return { ...batch, remainingUnits: stockUnits(batch.remainingUnits - taken) };
  });
  return { updated: withBatches(medicine, batches), deductedBatchId };
}

/**
 * Puts units back.
 *
 * 1. Into the batch they came from, as far as it has room. A batch known to be the source takes everything
 *    when it is the only one or is full: its pack size was entered too small.
 * 2. Then into batches with room, the one that keeps longest first, expired ones last.
 * 3. What is still left goes to the first of that order, beyond its size.
 */
export function restoreLooseUnits(
  medicine: CabinetMedicine,
  units: number,
  batchId?: string | null,
): CabinetMedicine {
  const stored = batchesOf(medicine);
  if (stored.length === 0) {
    return { ...medicine, remainingUnits: stockUnits(stockUnits(medicine.remainingUnits) + units) };
  }
  const filled = stored.map((batch) => stockUnits(batch.remainingUnits));
  const roomAt = (position: number) => stockUnits(stored[position].packSize - filled[position]);
  let left = units;
  const put = (position: number, amount: number) => {
    filled[position] = stockUnits(filled[position] + amount);
    left = roundToDecimals(left - amount, 2);
  };

  const source = stored.findIndex((batch) => batch.id === batchId);
  if (source >= 0) {
    const room = roomAt(source);
    put(source, stored.length === 1 || room === 0 ? units : Math.min(units, room));
  }

  const today = todayIso();
  const isFresh = (batch: CabinetBatch) => !batch.expiryDateIso || batch.expiryDateIso >= today;
  const keepsLongest = [...stored.keys()].sort(
    (a, b) => firstThose(isFresh)(stored[a], stored[b]) || compareExpiry(stored[b], stored[a]),
  );
  for (const position of keepsLongest) {
    const amount = Math.min(left, roomAt(position));
    if (amount > 0) put(position, amount);
  }
  if (left > 0) put(keepsLongest[0], left);
  return withBatches(
    medicine,
    stored.map((batch, position) =>
      filled[position] > stockUnits(batch.remainingUnits) ? withUnits(batch, filled[position]) : batch,
    ),
  );
}

/** Gives a loose batch its units. With units in it, it is no longer the pack that was once used up. */
export function withUnits(batch: CabinetBatch, units: number): CabinetBatch {
  const remainingUnits = stockUnits(units);
  if (remainingUnits === 0 || !isUsedUp(batch)) return changeRecord(batch, { remainingUnits });
  const { packStatus: _formerStatus, ...loose } = batch;
  return { ...loose, remainingUnits };
}

function withBatches(medicine: CabinetMedicine, batches: CabinetBatch[]): CabinetMedicine {
  return { ...medicine, batches, remainingUnits: sumOfUnits(batches) };
}

function isOpened(batch: CabinetBatch): boolean {
  return Boolean(batch.openedDateIso);
}
