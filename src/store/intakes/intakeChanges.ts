import { findLinkedCabinetMedicine } from '@/domain/cabinet/links';
import { drawingOn } from '@/domain/cabinet/stockUnit';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { isPlanOf } from '@/domain/schedule/courseForDate';
import { effectiveUnitsForSlot } from '@/domain/schedule/doses';
import { maybeAutoAddLowStockToShopping } from '../cabinet/autoShopping';
import { returnToStock, type StockChange, takeFromStock } from './intakeStock';

/** What a change of an intake does to the family, and what the other devices are told of its stock. */
export interface IntakeChange {
  next: AppSnapshot;
  stock: StockChange;
  units: number;
  /** The medicine ran low and was put on the shopping list. */
  wasAddedToShopping: boolean;
}

/** Takes an intake's units out of the stock, and puts what runs low onto the shopping list. */
export function drawIntakeUnits(
  snapshot: AppSnapshot,
  course: Course | undefined,
  units: number,
): IntakeChange {
  const stock = takeFromStock(snapshot, course, units);
  const { medications } = stock;
  const { cabinets, shoppingItems, autoAddedName } = maybeAutoAddLowStockToShopping(
    { ...snapshot, medications },
    stock.cabinetMedicines,
    stock.medicineId ?? course?.cabinetMedicineId,
  );
  return {
    next: { ...snapshot, medications, cabinetMedicines: cabinets, shoppingItems },
    stock,
    units,
    wasAddedToShopping: autoAddedName !== null,
  };
}

export function undoTaken(snapshot: AppSnapshot, slot: IntakeSlot): IntakeChange {
  const course = findCourse(snapshot, slot.medicationId);
  const units = unitsOfIntake(snapshot, course, slot);
  const stock = returnToStock(snapshot, course, units, slot.deductedBatchId);
  const { medications, cabinetMedicines } = stock;
  // The course no longer knows what it asked for on a day before its last change.
  const keepsDose = course && slot.scheduledTimeIso && !isPlanOf(course, slot.dateIso);
  const undone: IntakeSlot = {
    ...slot,
    // An intake that was logged as needed has no time at which it could be due.
    status: slot.preTakenStatus ?? (slot.scheduledTimeIso ? 'DUE' : 'PRN'),
    takenAtIso: null,
    markedByMemberId: null,
    actualDoseAmount: keepsDose ? slot.actualDoseAmount : null,
    deductedBatchId: null,
    // An undo counts only against an earlier mark, and the clock of who marked may be ahead.
    updatedAtEpochMs: Math.max(Date.now(), slot.updatedAtEpochMs ?? 0),
  };
  return {
    next: { ...replaceSlot(snapshot, slot, undone), medications, cabinetMedicines },
    stock: { ...stock, batchId: slot.deductedBatchId ?? null },
    units,
    wasAddedToShopping: false,
  };
}

export function undoSkipped(snapshot: AppSnapshot, slot: IntakeSlot): AppSnapshot {
  return replaceSlot(snapshot, slot, {
    ...slot,
    status: slot.preSkippedStatus ?? 'DUE',
    preSkippedStatus: null,
    skipReason: null,
    updatedAtEpochMs: Date.now(),
  });
}

/** An intake whose course is gone counts as one unit. */
export function unitsOfIntake(
  { cabinetMedicines }: AppSnapshot,
  course: Course | undefined,
  slot: IntakeSlot,
): number {
  if (!course) return 1;
  const drawing = drawingOn(course, findLinkedCabinetMedicine(cabinetMedicines, course));
  return effectiveUnitsForSlot(drawing, slot.dateIso, slot.scheduledTimeIso, slot.actualDoseAmount);
}

/** By these fields the other devices change their stock: a medicine's by `stockDelta`, in the batch named. */
export function stockPayload({ stock, units }: IntakeChange, sign: 1 | -1): object {
  const { medicineId, batchId } = stock;
  return { units, cabinetMedicineId: medicineId, stockDelta: medicineId ? sign * units : 0, batchId };
}

export function findSlot(snapshot: AppSnapshot, slotId: string): IntakeSlot | undefined {
  return snapshot.intakeSlots.find(({ id }) => id === slotId);
}

export function findCourse(snapshot: AppSnapshot, courseId: string): Course | undefined {
  return snapshot.medications.find(({ id }) => id === courseId);
}

export function replaceSlot(snapshot: AppSnapshot, slot: IntakeSlot, changed: IntakeSlot): AppSnapshot {
  return {
    ...snapshot,
    intakeSlots: snapshot.intakeSlots.map((other) => (other === slot ? changed : other)),
  };
}
