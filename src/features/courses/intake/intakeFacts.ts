import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import { getStockUnit } from '@/domain/doseRules';
import { extractTimeHHmm } from '@/domain/prn';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { DosageUnit } from '@/domain/records/enumerations';
import { folded } from '@/domain/storedTexts';

const HISTORY_LENGTH = 5;

export interface IntakeStock {
  amount: number;
  /** What stock is counted in, whatever the dose is measured in. */
  unit: DosageUnit;
  /** For how long it lasts this course; null when nobody can tell. */
  days: number | null;
}

/**
 * Gives what is left of a course's medicine; null when that is not known.
 *
 * 1. A linked course goes by its medicine in the cabinet, any other by one of the same name.
 * 2. Without either the course counts for itself.
 */
export function stockOf(course: Course, medicines: readonly CabinetMedicine[]): IntakeStock | null {
  const medicine = medicines.find(({ id, name }) =>
    course.cabinetMedicineId ? id === course.cabinetMedicineId : folded(name) === folded(course.name),
  );
  // Courses that came from elsewhere may lack their own figure.
  const amount: number | null | undefined = medicine
    ? getEffectiveCabinetRemaining(medicine)
    : course.remainingUnits;
  if (amount === null || amount === undefined) return null;
  const daily = course.dailyConsumption ?? 0;
  return {
    amount,
    unit: medicine
      ? getStockUnit(medicine.form, medicine.defaultDoseUnit)
      : getStockUnit(course.form, course.doseUnit),
    days: daily > 0 ? Math.max(0, Math.floor(amount / daily)) : null,
  };
}

/** Gives the course's latest other intakes that were taken or missed, the newest first. */
export function recentHistory(slot: IntakeSlot, slots: readonly IntakeSlot[]): IntakeSlot[] {
  return slots
    .filter(
      ({ id, medicationId, status }) =>
        medicationId === slot.medicationId && id !== slot.id && (status === 'TAKEN' || status === 'MISSED'),
    )
    .map((other) => ({ other, key: `${other.dateIso} ${loggedTime(other) ?? ''}` }))
    .sort((a, b) => (a.key < b.key ? 1 : a.key > b.key ? -1 : 0))
    .slice(0, HISTORY_LENGTH)
    .map(({ other }) => other);
}

/** "HH:mm": when it was taken, else when it was planned. */
export function loggedTime({ takenAtIso, scheduledTimeIso }: IntakeSlot): string | null {
  return (takenAtIso && extractTimeHHmm(takenAtIso)) || scheduledTimeIso || null;
}
