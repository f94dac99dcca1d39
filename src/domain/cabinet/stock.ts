import { todayIso } from '@/core/dates';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import { changeEach, changeRecord } from '../records/change';
import {
  batchesOf,
  compareExpiry,
  firstThose,
  isWholePackMedicine,
  SAME_STOCK,
  stockUnits,
  sumOfPacks,
  sumOfUnits,
} from './batches';
import {
  applyEffectiveExpiry,
  type EffectiveMedicineExpiry,
  evaluateCabinetWarnings,
  getEffectiveMedicineExpiry,
  getUsableBatches,
} from './expiry';
import { deductLooseUnits, restoreLooseUnits, withUnits } from './looseStock';
import { normalizeWholePackMedicine } from './packNormalization';
import { deductPackUnits, restorePackUnits } from './packStock';
import { adjustActivePackUnits } from './packs';

export { evaluateCabinetWarnings, getEffectiveMedicineExpiry, getUsableBatches };

export interface FefoDeductionResult {
  updated: CabinetMedicine;
  /** The first batch or pack that units came from. */
  deductedBatchId: string | null;
  /** Whole packs only: a pack was emptied. */
  finishedPack?: boolean;
  /** Whole packs only. */
  remainingSealedPacks?: number;
}

export type CabinetBatchPatch = Partial<
  Pick<CabinetBatch, 'remainingUnits' | 'packSize' | 'expiryDateIso' | 'batchNumber' | 'openedDateIso'>
>;

export interface StockAdjustmentOptions {
  batchId?: string | null;
  packSize?: number | null;
  today?: string;
}

/** Takes an intake's units out of what expires first. Units beyond the stock are dropped. */
export function deductFromCabinetFefo(
  medicine: CabinetMedicine,
  units: number,
  dateIso: string = todayIso(),
): FefoDeductionResult {
  const need = Math.max(0, units || 0);
  return isWholePackMedicine(medicine)
    ? deductPackUnits(medicine, need, dateIso)
    : deductLooseUnits(medicine, need);
}

/** Puts units back, first of all into the batch they were taken from. */
export function restoreToCabinetFefo(
  medicine: CabinetMedicine,
  units: number,
  batchId?: string | null,
): CabinetMedicine {
  if (!(units > 0)) return medicine;
  return isWholePackMedicine(medicine)
    ? restorePackUnits(medicine, units, batchId)
    : restoreLooseUnits(medicine, units, batchId);
}

/** Spreads a total that was entered by hand over the batches. */
export function syncBatchesToRemaining(medicine: CabinetMedicine): CabinetMedicine {
  if (isWholePackMedicine(medicine)) return applyEffectiveExpiry(normalizeWholePackMedicine(medicine));
  const batches = batchesOf(medicine);
  if (batches.length === 0) return medicine;
  const surplus = stockUnits(medicine.remainingUnits) - sumOfUnits(batches);
  if (surplus >= SAME_STOCK) return applyEffectiveExpiry(restoreLooseUnits(medicine, stockUnits(surplus)));
  if (surplus <= -SAME_STOCK) {
    return applyEffectiveExpiry(deductLooseUnits(medicine, stockUnits(-surplus)).updated);
  }
  return applyEffectiveExpiry(medicine);
}

/** Changes one batch. A field that the patch lacks stays; a date or number given as null is cleared. */
export function updateCabinetBatchInMedicine(
  medicine: CabinetMedicine,
  batchId: string,
  patch: CabinetBatchPatch,
  dateIso: string = todayIso(),
): CabinetMedicine {
  const normalized = normalizeWholePackMedicine(medicine, dateIso);
  const former = batchesOf(normalized).find((batch) => batch.id === batchId);
  if (!former) return normalized;
  const isWholePacks = isWholePackMedicine(normalized);
  const batches = changeEach(batchesOf(normalized), (batch) => {
    if (batch.id !== batchId) return batch;
    const patched = patchBatch(batch, patch);
    return isWholePacks ? withDerivedStatus(patched, dateIso) : withUnits(patched, patched.remainingUnits);
  });
  return withoutLabelsOf(former, normalizeWholePackMedicine(withTotal(normalized, batches), dateIso));
}

export function removeCabinetBatchFromMedicine(
  medicine: CabinetMedicine,
  batchId: string,
  dateIso: string = todayIso(),
): CabinetMedicine {
  const normalized = normalizeWholePackMedicine(medicine, dateIso);
  const removed = batchesOf(normalized).find((batch) => batch.id === batchId);
  if (!removed) return normalized;
  const kept = batchesOf(normalized).filter((batch) => batch.id !== batchId);
  return withoutLabelsOf(removed, withTotal(normalized, kept));
}

/** Sets the stock to what the user counted; in a medicine counted in whole packs, that of the open pack. */
export function adjustCabinetStockUnits(
  medicine: CabinetMedicine,
  units: number,
  { batchId, packSize, today = todayIso() }: StockAdjustmentOptions = {},
): CabinetMedicine {
  const remainingUnits = stockUnits(units);
  const sizeGiven = packSize == null ? undefined : Math.max(1, stockUnits(packSize));
  const size = sizeGiven === undefined ? {} : { packSize: sizeGiven };
  if (batchId) return updateCabinetBatchInMedicine(medicine, batchId, { remainingUnits, ...size }, today);

  if (isWholePackMedicine(medicine)) {
    const adjusted = adjustActivePackUnits(medicine, remainingUnits, today, { allowGrowPackSize: true });
    return applyEffectiveExpiry(changeRecord(adjusted, size));
  }
  const resized = changeRecord(medicine, size);
  const [onlyBatch, ...others] = batchesOf(medicine);
  if (onlyBatch && others.length === 0) {
    return updateCabinetBatchInMedicine(resized, onlyBatch.id, { remainingUnits, ...size }, today);
  }
  return syncBatchesToRemaining(changeRecord(resized, { remainingUnits }));
}

/** Records that a batch was opened: the one named, else the one in use or the next to expire. */
export function markCabinetMedicineOpenedOnDate(
  medicine: CabinetMedicine,
  { openedDateIso, batchId }: { openedDateIso?: string | null; batchId?: string | null } = {},
): CabinetMedicine {
  const opened = openedDateIso || todayIso();
  const normalized = normalizeWholePackMedicine(medicine, opened);
  const isWholePacks = isWholePackMedicine(normalized);
  const isInUse = (batch: CabinetBatch) => isWholePacks && batch.packStatus === 'ACTIVE';
  const [next] = getUsableBatches(normalized).sort(
    (a, b) => firstThose(isInUse)(a, b) || compareExpiry(a, b),
  );
  const openedId = batchId || next?.id;
  const batches = changeEach(batchesOf(normalized), (batch) => {
    if (batch.id !== openedId) return batch;
    const isActive = isWholePacks && batch.remainingUnits > 0;
    return changeRecord(batch, { openedDateIso: opened, ...(isActive && { packStatus: 'ACTIVE' }) });
  });
  const marked = changeRecord(normalized, { openedDateIso: opened, ...(batches.length > 0 && { batches }) });
  return hasBatch(marked, openedId) ? applyEffectiveExpiry(marked) : marked;
}

/** Gives the units that can still be taken. */
export function getEffectiveCabinetRemaining(medicine: CabinetMedicine): number {
  const batches = batchesOf(medicine);
  if (batches.length === 0) return stockUnits(medicine.remainingUnits);
  if (isWholePackMedicine(medicine)) return sumOfPacks(batches);
  return sumOfUnits(batches.filter((batch) => batch.packStatus !== 'DISCARDED'));
}

/** What the medicine only took over from a batch goes with that, or with its correction. */
function withoutLabelsOf(former: CabinetBatch, medicine: CabinetMedicine): CabinetMedicine {
  const own = (label: keyof EffectiveMedicineExpiry) => {
    const value = medicine[label] || null;
    const isGone = value === former[label] && !batchesOf(medicine).some((batch) => batch[label] === value);
    return isGone ? null : value;
  };
  return applyEffectiveExpiry(
    changeRecord(medicine, {
      expiryDateIso: own('expiryDateIso'),
      batchNumber: own('batchNumber'),
      openedDateIso: own('openedDateIso'),
    }),
  );
}

function hasBatch(medicine: CabinetMedicine, batchId: string | undefined): boolean {
  return batchesOf(medicine).some((batch) => batch.id === batchId);
}

function withTotal(medicine: CabinetMedicine, batches: CabinetBatch[]): CabinetMedicine {
  const remainingUnits = isWholePackMedicine(medicine) ? sumOfPacks(batches) : sumOfUnits(batches);
  return changeRecord(medicine, { batches, remainingUnits });
}

function patchBatch(batch: CabinetBatch, patch: CabinetBatchPatch): CabinetBatch {
  const remainingUnits = stockUnits(patch.remainingUnits ?? batch.remainingUnits);
  const packSize =
    patch.packSize == null ? stockUnits(batch.packSize) : Math.max(1, stockUnits(patch.packSize));
  return changeRecord(batch, {
    remainingUnits,
    // A batch that holds more than its size is larger than was thought.
    packSize: Math.max(packSize, remainingUnits),
    expiryDateIso: given(patch.expiryDateIso, batch.expiryDateIso),
    batchNumber: given(patch.batchNumber, batch.batchNumber),
    openedDateIso: given(patch.openedDateIso, batch.openedDateIso),
  });
}

function given(patched: string | null | undefined, kept: string | null | undefined): string | null {
  return (patched === undefined ? kept : patched) ?? null;
}

function withDerivedStatus(pack: CabinetBatch, dateIso: string): CabinetBatch {
  if (pack.remainingUnits <= 0) return changeRecord(pack, { packStatus: 'FINISHED' });
  if (pack.remainingUnits >= pack.packSize) {
    return changeRecord(pack, { packStatus: pack.openedDateIso ? 'ACTIVE' : 'SEALED' });
  }
  return changeRecord(pack, { packStatus: 'ACTIVE', openedDateIso: pack.openedDateIso || dateIso });
}
