import {
  addDays,
  computeSnoozeTarget,
  daysBetween,
  isValidHHmm,
  MINUTES_PER_DAY,
  type SnoozeTarget,
  timeToMinutes,
} from '@/core/dates';
import { type Moment, slotDate, slotTime } from '@/domain/intakes/slotMoment';
import type { IntakeSlot } from '@/domain/records/course';

/** In the order in which they are offered, in minutes. */
export const SNOOZE_MINUTES = [15, 30, 60, 120] as const;
export type SnoozeMinutes = (typeof SNOOZE_MINUTES)[number];

const HALF_A_DAY = MINUTES_PER_DAY / 2;
const NIGHT_ENDS = '05:00';

/** The time of day that a snooze is offered for, said relative to today. */
export type SnoozeDay = 'sameDay' | 'tomorrow' | 'otherDay';

/**
 * Gives the moment to which an intake is put off.
 *
 * 1. One that came due within the last day is put off from now: from its own time the reminder could lie in the
 *    past, where it never rings.
 * 2. Any other is put off from its own time, on its own day.
 */
export function snoozeTarget(
  slot: IntakeSlot | undefined,
  minutes: SnoozeMinutes,
  now: Moment,
): SnoozeTarget {
  const { dateIso, timeHHmm } = snoozeBase(slot, now);
  return computeSnoozeTarget(dateIso, timeHHmm, minutes);
}

/** What a pressed offer means: the time that stood on it, unless that has gone by while the sheet was open. */
export function pressedSnoozeTarget(
  slot: IntakeSlot | undefined,
  minutes: SnoozeMinutes,
  shown: SnoozeTarget,
  now: Moment,
): SnoozeTarget {
  return minutesSince(shown, now) < 0 ? shown : snoozeTarget(slot, minutes, now);
}

/**
 * Gives the date on which an intake moves to another time: its own. Only a time that is earlier by half a day or more, and
 * has passed or is of the night, is of the next day: who puts off 23:00 until 00:30 means the night after it. From there
 * 23:30 brings it back.
 */
export function dateOfNewTime(slot: IntakeSlot, timeHHmm: string, now: Moment): string {
  const dateIso = slotDate(slot);
  const hasPassedOn = (day: string) => isBefore({ dateIso: day, timeHHmm }, now);
  const earlier = timeToMinutes(slotTime(slot) ?? timeHHmm) - timeToMinutes(timeHHmm);
  if (earlier >= HALF_A_DAY && (timeHHmm < NIGHT_ENDS || hasPassedOn(dateIso))) return addDays(dateIso, 1);
  return earlier <= -HALF_A_DAY && !hasPassedOn(slot.dateIso) ? slot.dateIso : dateIso;
}

/** Tells whether the first moment lies before the second. Nothing lies before one without a time. */
export function isBefore(first: Moment, second: Moment): boolean {
  return isValidHHmm(second.timeHHmm) && minutesSince(first, second) > 0;
}

/** How to call the target's day. An intake of another day than today may stay on its day without a word. */
export function snoozeDay({ dateIso, crossedMidnight }: SnoozeTarget, today: string): SnoozeDay {
  if (!crossedMidnight || dateIso === today) return 'sameDay';
  return dateIso === addDays(today, 1) ? 'tomorrow' : 'otherDay';
}

function snoozeBase(slot: IntakeSlot | undefined, now: Moment): Moment {
  if (!slot) return now;
  const time = slotTime(slot);
  const own = { dateIso: slotDate(slot), timeHHmm: time && isValidHHmm(time) ? time : now.timeHHmm };
  const overdue = minutesSince(own, now);
  return overdue >= 0 && overdue <= MINUTES_PER_DAY ? now : own;
}

/** Negative for a moment still to come. */
function minutesSince(moment: Moment, now: Moment): number {
  const days = daysBetween(moment.dateIso, now.dateIso);
  return days * MINUTES_PER_DAY + timeToMinutes(now.timeHHmm) - timeToMinutes(moment.timeHHmm);
}
