import { timeToMinutes } from '@/core/dates';
import type { Course, IntakeSlot } from '../records/course';
import { isOpenSlot } from './openSlot';
import { slotTime } from './slotMoment';

export interface DayProgress {
  plannedTotal: number;
  plannedTaken: number;
  missedCount: number;
  prnTakenCount: number;
  /** A whole number from 0 to 100. */
  completionPercent: number;
  nextSlotId: string | null;
  /** Negative when the next intake is overdue; null on other days than today. */
  minutesUntilNext: number | null;
}

/** What the week strip says of a day. */
export type DayIndicator = 'EMPTY' | 'HAS_MISSED' | 'ALL_TAKEN' | 'IN_PROGRESS';

export type CoursesById = ReadonlyMap<string, Course>;

const AFTER_ALL_TIMED = '23:59';

/** Counts one day's slots. As-needed intakes are counted apart: nobody has to take them. */
export function calculateDayProgress(
  slots: readonly IntakeSlot[],
  coursesById: CoursesById,
  now: string,
  dateIso: string,
  today: string,
): DayProgress {
  const isToday = dateIso === today;
  const mayBeNext = isToday ? isOpenSlot : ({ status }: IntakeSlot) => status === 'UPCOMING';
  let plannedTotal = 0;
  let plannedTaken = 0;
  let missedCount = 0;
  let prnTakenCount = 0;
  let next: IntakeSlot | null = null;
  for (const slot of slots) {
    if (isPlanned(slot, coursesById)) {
      plannedTotal++;
      if (slot.status === 'TAKEN') plannedTaken++;
      else if (slot.status === 'MISSED') missedCount++;
    } else if (slot.status === 'TAKEN') {
      prnTakenCount++;
    }
    if (mayBeNext(slot) && (!next || sortTime(slot) < sortTime(next))) next = slot;
  }

  const nextTime = next && slotTime(next);
  return {
    plannedTotal,
    plannedTaken,
    missedCount,
    prnTakenCount,
    completionPercent: completion(plannedTaken, plannedTotal, prnTakenCount),
    nextSlotId: next?.id ?? null,
    minutesUntilNext: isToday && nextTime ? timeToMinutes(nextTime) - timeToMinutes(now) : null,
  };
}

export function calculateDayIndicator(slots: readonly IntakeSlot[], coursesById: CoursesById): DayIndicator {
  const planned = slots.filter((slot) => isPlanned(slot, coursesById));
  if (planned.length === 0) return 'EMPTY';
  if (planned.some((slot) => slot.status === 'MISSED')) return 'HAS_MISSED';
  return planned.every((slot) => slot.status === 'TAKEN') ? 'ALL_TAKEN' : 'IN_PROGRESS';
}

function completion(taken: number, total: number, prnTaken: number): number {
  if (total > 0) return Math.floor((taken / total) * 100);
  return prnTaken > 0 ? 100 : 0;
}

/** A slot whose course is gone still counts, unless it says itself that it was taken as needed. */
function isPlanned(slot: IntakeSlot, coursesById: CoursesById): boolean {
  return slot.status !== 'PRN' && coursesById.get(slot.medicationId)?.schedule?.kind !== 'PRN';
}

function sortTime(slot: IntakeSlot): string {
  return slotTime(slot) ?? AFTER_ALL_TIMED;
}
