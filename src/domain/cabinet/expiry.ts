import { addDays, daysBetween } from '@/core/dates';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import { changeRecord } from '../records/change';
import { batchesOf, compareExpiry, firstThose, isUsedUp, isWholePackMedicine } from './batches';

export interface EffectiveMedicineExpiry {
  expiryDateIso: string | null;
  batchNumber: string | null;
  openedDateIso: string | null;
}

export const NO_LABELS: EffectiveMedicineExpiry = {
  expiryDateIso: null,
  batchNumber: null,
  openedDateIso: null,
};

export type CabinetWarning = 'EXPIRED' | 'EXPIRING_SOON' | 'OPENED_EXPIRED';

const EXPIRING_SOON_DAYS = 30;

export function getUsableBatches(medicine: CabinetMedicine): CabinetBatch[] {
  return batchesOf(medicine).filter((batch) => batch.remainingUnits > 0 && !isUsedUp(batch));
}

/** Gives what the medicine as a whole shows: its earliest expiry, and number and opening of the batch in use. */
export function getEffectiveMedicineExpiry(medicine: CabinetMedicine): EffectiveMedicineExpiry {
  const isInUse = isWholePackMedicine(medicine)
    ? (batch: CabinetBatch) => batch.packStatus === 'ACTIVE'
    : (batch: CabinetBatch) => Boolean(batch.openedDateIso);
  const usable = getUsableBatches(medicine).sort((a, b) => firstThose(isInUse)(a, b) || compareExpiry(a, b));
  const earliest = [...usable].sort(compareExpiry).find((batch) => batch.expiryDateIso);
  const own = ownLabels(medicine);
  return {
    expiryDateIso: earliest?.expiryDateIso || own.expiryDateIso,
    batchNumber: usable[0]?.batchNumber || earliest?.batchNumber || own.batchNumber,
    openedDateIso: usable.find((batch) => batch.openedDateIso)?.openedDateIso || own.openedDateIso,
  };
}

/**
 * Gives the labels that the medicine has apart from its usable batches. What it took over from a batch that is used up
 * says nothing of the next one.
 */
function ownLabels(medicine: CabinetMedicine): EffectiveMedicineExpiry {
  const usable = getUsableBatches(medicine);
  const usedUp = usable.length > 0 ? batchesOf(medicine).filter((batch) => !usable.includes(batch)) : [];
  const own = (label: keyof EffectiveMedicineExpiry) => {
    const value = medicine[label] || null;
    return usedUp.some((batch) => batch[label] === value) ? null : value;
  };
  return {
    expiryDateIso: own('expiryDateIso'),
    batchNumber: own('batchNumber'),
    openedDateIso: own('openedDateIso'),
  };
}

/** Lets the medicine's own expiry fields say what its batches say. */
export function applyEffectiveExpiry(medicine: CabinetMedicine): CabinetMedicine {
  return batchesOf(medicine).length > 0
    ? changeRecord(medicine, getEffectiveMedicineExpiry(medicine))
    : medicine;
}

/** Tells whether there is some of it, and nothing that can still be taken. */
export function isAllExpired(medicine: CabinetMedicine, today: string): boolean {
  const stocks =
    batchesOf(medicine).length > 0
      ? getUsableBatches(medicine).map((batch) => ({ ...medicine, batches: [batch] }))
      : [medicine].filter(({ remainingUnits }) => remainingUnits > 0);
  const isExpired = (stock: CabinetMedicine) =>
    evaluateCabinetWarnings(stock, today).some((warning) => warning !== 'EXPIRING_SOON');
  return stocks.length > 0 && stocks.every(isExpired);
}

/** Gives each warning at most once. Stock that is used up warns of nothing. */
export function evaluateCabinetWarnings(medicine: CabinetMedicine, today: string): CabinetWarning[] {
  const warnings = new Set<CabinetWarning>();
  const check = (
    expiryDateIso: string | null | undefined,
    openedDateIso: string | null | undefined,
    shelfLifeDays: number | null | undefined,
  ) => {
    if (expiryDateIso) {
      const days = daysBetween(today, expiryDateIso);
      if (days < 0) warnings.add('EXPIRED');
      else if (days <= EXPIRING_SOON_DAYS) warnings.add('EXPIRING_SOON');
    }
    if (openedDateIso && shelfLifeDays && addDays(openedDateIso, shelfLifeDays) < today) {
      warnings.add('OPENED_EXPIRED');
    }
  };

  const { expiryDateIso, openedDateIso, shelfLifeAfterOpeningDays } = medicine;
  if (batchesOf(medicine).length === 0) {
    check(expiryDateIso, openedDateIso, shelfLifeAfterOpeningDays);
    return [...warnings];
  }
  const usable = getUsableBatches(medicine);
  if (usable.length === 0) return [];
  for (const batch of usable) {
    check(
      batch.expiryDateIso,
      batch.openedDateIso,
      batch.shelfLifeAfterOpeningDays ?? shelfLifeAfterOpeningDays,
    );
  }
  const own = ownLabels(medicine);
  if (!usable.some((batch) => batch.expiryDateIso)) check(own.expiryDateIso, null, null);
  if (!usable.some((batch) => batch.openedDateIso)) check(null, own.openedDateIso, shelfLifeAfterOpeningDays);
  return [...warnings];
}
