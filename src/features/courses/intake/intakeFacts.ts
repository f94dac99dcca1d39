import { addDays, MINUTES_PER_DAY, timeToMinutes } from '@/core/dates';
import { daysOfStock } from '@/domain/cabinet/consumption';
import { courseStock } from '@/domain/cabinet/courseStock';
import { findLinkedCabinetMedicine, getCourseDailyConsumptionRate } from '@/domain/cabinet/links';
import { drawingOn } from '@/domain/cabinet/stockUnit';
import { extractTimeHHmm } from '@/domain/intakes/asNeeded';
import { computeSlotDelayMinutes } from '@/domain/intakes/clockTimes';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import { takenAtOf } from '@/domain/intakes/takenTime';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { DosageUnit } from '@/domain/records/enumerations';

const HISTORY_LENGTH = 5;

export interface IntakeStock {
  amount: number;
  /** What stock is counted in, whatever the dose is measured in. */
  unit: DosageUnit;
  /** For how long it lasts this course; null when nobody can tell. */
  days: number | null;
}

/** Gives what is left of a course's medicine; null when that is not known. */
export function stockOf(course: Course, medicines: readonly CabinetMedicine[]): IntakeStock | null {
  const stock = courseStock(course, medicines);
  if (!stock) return null;
  const drawing = drawingOn(course, findLinkedCabinetMedicine(medicines, course));
  return {
    amount: stock.units,
    unit: stock.unit,
    days: daysOfStock(stock.units, getCourseDailyConsumptionRate(drawing))?.whole ?? null,
  };
}

/** Gives the course's latest other intakes that were taken or missed, the newest first. */
export function recentHistory(slot: IntakeSlot, slots: readonly IntakeSlot[]): IntakeSlot[] {
  return slots
    .filter(
      ({ id, medicationId, status }) =>
        medicationId === slot.medicationId && id !== slot.id && (status === 'TAKEN' || status === 'MISSED'),
    )
    .map((other) => ({ other, key: `${loggedDate(other)} ${loggedTime(other) ?? ''}` }))
    .sort((a, b) => (a.key < b.key ? 1 : a.key > b.key ? -1 : 0))
    .slice(0, HISTORY_LENGTH)
    .map(({ other }) => other);
}

/** The day of `loggedTime`: an evening's dose that was taken after midnight was taken on the next day. */
export function loggedDate(slot: IntakeSlot): string {
  const minutesLate = computeSlotDelayMinutes(slot);
  if (minutesLate === null) return slot.dateIso;
  const minutes = timeToMinutes(slotTime(slot) ?? '') + minutesLate;
  const takenOn = addDays(slotDate(slot), Math.floor(minutes / MINUTES_PER_DAY));
  // One of the morning that was taken at night seems to be early.
  return [slot.dateIso, takenOn].sort()[1];
}

/** "HH:mm": when it was taken, else when it was planned. */
export function loggedTime(slot: IntakeSlot): string | null {
  const takenAt = takenAtOf(slot);
  return (takenAt && extractTimeHHmm(takenAt)) || slot.scheduledTimeIso || null;
}
