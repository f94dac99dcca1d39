import { roundToDecimals } from '@/core/numbers';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import type { PackStatus } from '../records/enumerations';
import { recordsOf } from '../records/storedLists';
import { numberOr } from '../records/storedNumbers';

/* What the rules for loose batches and those for whole packs share. */

/** Amounts that differ by less are the same stock. */
export const SAME_STOCK = 0.005;

const AFTER_ALL_DATED = '9999-12-31';
const USED_UP: ReadonlySet<PackStatus | undefined> = new Set<PackStatus>(['FINISHED', 'DISCARDED']);

/** Gives the medicine's batches or packs; there are none while it is counted by its own total. */
export function batchesOf(medicine: CabinetMedicine): CabinetBatch[] {
  return recordsOf(medicine.batches);
}

/** Reads an amount of stock: two decimals, never negative, 0 where there is none. */
export function stockUnits(value: unknown): number {
  return Math.max(0, roundToDecimals(numberOr(value, 0), 2));
}

export function sumOfUnits(batches: readonly CabinetBatch[]): number {
  return stockUnits(batches.reduce((sum, batch) => sum + Math.max(0, numberOr(batch.remainingUnits, 0)), 0));
}

/** History that stays in the list: its units no longer count. */
export function isUsedUp(batch: Pick<CabinetBatch, 'packStatus'>): boolean {
  return USED_UP.has(batch.packStatus);
}

/** The usable stock of a medicine counted in whole packs. */
export function sumOfPacks(packs: readonly CabinetBatch[]): number {
  return sumOfUnits(packs.filter((pack) => !isUsedUp(pack)));
}

export function isWholePackMedicine(medicine: CabinetMedicine | null | undefined): boolean {
  return medicine?.packAccountingMode === 'WHOLE_PACKS';
}

/** The earliest first, undated ones last. */
export function compareExpiry(a: CabinetBatch, b: CabinetBatch): number {
  const [first, second] = [a.expiryDateIso || AFTER_ALL_DATED, b.expiryDateIso || AFTER_ALL_DATED];
  if (first === second) return 0;
  return first < second ? -1 : 1;
}

export function comparePackIndex(a: CabinetBatch, b: CabinetBatch): number {
  return numberOr(a.packIndex, 0) - numberOr(b.packIndex, 0);
}

/** Puts those that fulfil the condition first. */
export function firstThose(condition: (batch: CabinetBatch) => boolean) {
  return (a: CabinetBatch, b: CabinetBatch) => Number(condition(b)) - Number(condition(a));
}
