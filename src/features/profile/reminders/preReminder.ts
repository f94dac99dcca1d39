import { type FigureRule, readFigure } from '@/domain/intakes/typedFigures';

export const DEFAULT_PRE_REMINDER_MINUTES = 15;
export const MINUTES_RULE: FigureRule = { min: 1, max: 180, decimals: 0 };

/**
 * Gives the minutes to save when the early reminder is switched on or off.
 *
 * 1. What stands in the field counts, if it is possible.
 * 2. Then the stored minutes, and without them the usual ones.
 */
export function minutesForSwitch(typed: string, stored: number | null | undefined): number {
  return readFigure(typed, MINUTES_RULE) ?? (stored || DEFAULT_PRE_REMINDER_MINUTES);
}

/** Gives the minutes to save when the field is applied: for an empty one those that it shows; null for what is none. */
export function minutesToApply(typed: string): number | null {
  return typed.trim() === '' ? DEFAULT_PRE_REMINDER_MINUTES : readFigure(typed, MINUTES_RULE);
}
