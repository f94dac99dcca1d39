import { readTypedNumber } from '@/core/numbers';

export const DEFAULT_PRE_REMINDER_MINUTES = 15;
const FEWEST = 1;
const MOST = 180;

/**
 * Gives the minutes to save when the early reminder is switched on or off.
 *
 * 1. What stands in the field counts, unless that is no number or 0.
 * 2. Then the stored minutes, and without them the usual ones.
 */
export function minutesForSwitch(typed: string, stored: number | null | undefined): number {
  return withinLimits(readMinutes(typed) || stored || DEFAULT_PRE_REMINDER_MINUTES);
}

/** Gives the minutes to save when the field is applied: whole ones, so that "0.4" is the fewest possible. */
export function minutesToApply(typed: string): number {
  return withinLimits(Math.round(readMinutes(typed) || DEFAULT_PRE_REMINDER_MINUTES));
}

/** What cannot be read is 0, like an empty field. */
function readMinutes(typed: string): number {
  return readTypedNumber(typed) || 0;
}

function withinLimits(minutes: number): number {
  return Math.min(MOST, Math.max(FEWEST, minutes));
}
