import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';

export interface FefoDeductionResult {
  updated: CabinetMedicine;
  /** The first batch or pack that units were taken from. */
  deductedBatchId: string | null;
  /** Whole packs only: a pack was emptied. */
  finishedPack?: boolean;
  /** Whole packs only. */
  remainingSealedPacks?: number;
}

export interface EffectiveMedicineExpiry {
  expiryDateIso: string | null;
  batchNumber: string | null;
  openedDateIso: string | null;
}

export type CabinetWarning = 'EXPIRED' | 'EXPIRING_SOON' | 'OPENED_EXPIRED';

export type CabinetBatchPatch = Partial<
  Pick<CabinetBatch, 'remainingUnits' | 'packSize' | 'expiryDateIso' | 'batchNumber' | 'openedDateIso'>
>;

declare const pending: never;

export function deductFromCabinetFefo(
  _medicine: CabinetMedicine,
  _units: number,
  _dateIso?: string,
): FefoDeductionResult {
  return pending;
}
export function restoreToCabinetFefo(
  _medicine: CabinetMedicine,
  _units: number,
  _batchId?: string | null,
): CabinetMedicine {
  return pending;
}
export function getUsableBatches(_medicine: CabinetMedicine): CabinetBatch[] {
  return pending;
}
export function getEffectiveMedicineExpiry(_medicine: CabinetMedicine): EffectiveMedicineExpiry {
  return pending;
}
export function syncBatchesToRemaining(_medicine: CabinetMedicine): CabinetMedicine {
  return pending;
}
export function updateCabinetBatchInMedicine(
  _medicine: CabinetMedicine,
  _batchId: string,
  _patch: CabinetBatchPatch,
  _dateIso?: string,
): CabinetMedicine {
  return pending;
}
export function removeCabinetBatchFromMedicine(
  _medicine: CabinetMedicine,
  _batchId: string,
  _dateIso?: string,
): CabinetMedicine {
  return pending;
}
export function adjustCabinetStockUnits(
  _medicine: CabinetMedicine,
  _units: number,
  _options: { batchId?: string | null; packSize?: number | null; today?: string } = {},
): CabinetMedicine {
  return pending;
}
export function markCabinetMedicineOpenedOnDate(
  _medicine: CabinetMedicine,
  _options: { openedDateIso?: string | null; batchId?: string | null } = {},
): CabinetMedicine {
  return pending;
}
export function getEffectiveCabinetRemaining(_medicine: CabinetMedicine): number {
  return pending;
}
export function evaluateCabinetWarnings(_medicine: CabinetMedicine, _today: string): CabinetWarning[] {
  return pending;
}
