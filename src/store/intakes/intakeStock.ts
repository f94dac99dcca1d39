import { roundToDecimals } from '@/core/numbers';
import { findLinkedCabinetMedicine } from '@/domain/cabinet/links';
import { deductFromCabinetFefo, restoreToCabinetFefo } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { changeEach, changeRecord } from '@/domain/records/change';
import type { Course } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';

/*
 * An intake draws on the medicine that its course is linked to. Every course linked to that medicine then shows
 * its new stock. A course without a medicine counts its own stock.
 */

export interface StockChange {
  medications: Course[];
  cabinetMedicines: CabinetMedicine[];
  /** Null when the course counts its own stock, or is gone. */
  medicineId: string | null;
  /** The batch that the units came from. */
  batchId: string | null;
  /** A pack was emptied; only medicines counted in whole packs report it. */
  finishedPack: boolean;
  sealedPacksLeft: number;
}

const NOTHING_TAKEN = { batchId: null, finishedPack: false, sealedPacksLeft: 0 };

export function takeFromStock(snapshot: AppSnapshot, course: Course | undefined, units: number): StockChange {
  const medicine = findLinkedCabinetMedicine(snapshot.cabinetMedicines, course);
  if (!medicine) return changeOwnStock(snapshot, course, -units);
  const { updated, deductedBatchId, finishedPack, remainingSealedPacks } = deductFromCabinetFefo(
    medicine,
    units,
  );
  const change = replaceMedicine(snapshot, updated, course);
  return {
    ...change,
    // Found by its name, the medicine stays the course's from now on.
    medications: changeEach(change.medications, (other) =>
      other.id === course?.id && !other.cabinetMedicineId
        ? { ...other, cabinetMedicineId: medicine.id }
        : other,
    ),
    batchId: deductedBatchId,
    finishedPack: finishedPack ?? false,
    sealedPacksLeft: remainingSealedPacks ?? 0,
  };
}

/** The units go back into the batch they came from, as far as it is still there. */
export function returnToStock(
  snapshot: AppSnapshot,
  course: Course | undefined,
  units: number,
  batchId: string | null | undefined,
): StockChange {
  const medicine = findLinkedCabinetMedicine(snapshot.cabinetMedicines, course);
  if (!medicine) return changeOwnStock(snapshot, course, units);
  return replaceMedicine(snapshot, restoreToCabinetFefo(medicine, units, batchId), course);
}

function replaceMedicine(
  { medications, cabinetMedicines }: AppSnapshot,
  updated: CabinetMedicine,
  course: Course | undefined,
): StockChange {
  const { id, remainingUnits } = updated;
  return {
    medications: changeEach(medications, (other) =>
      other.id === course?.id || other.cabinetMedicineId === id
        ? changeRecord(other, { remainingUnits })
        : other,
    ),
    cabinetMedicines: changeEach(cabinetMedicines, (other) => (other.id === id ? updated : other)),
    medicineId: id,
    ...NOTHING_TAKEN,
  };
}

function changeOwnStock(
  { medications, cabinetMedicines }: AppSnapshot,
  course: Course | undefined,
  units: number,
): StockChange {
  return {
    medications: changeEach(medications, (other) => {
      if (other.id !== course?.id) return other;
      const remainingUnits = Math.max(0, roundToDecimals(other.remainingUnits + units, 2));
      return changeRecord(other, { remainingUnits });
    }),
    cabinetMedicines,
    medicineId: null,
    ...NOTHING_TAKEN,
  };
}
