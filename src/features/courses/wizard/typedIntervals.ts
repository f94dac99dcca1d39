import { typedNumberOr } from '@/core/numbers';

/*
 * What the typed intervals count as, wherever one is shown, reckoned with or stored. Days are whole, or an interval of
 * "2.5" days would be due every fifth day only.
 */

const DAY_HOURS = 24;

export function intervalDaysOf(text: string): number {
  return Math.max(2, Math.floor(typedNumberOr(text, 2)));
}

/** At most a day: the planner puts an intake into every day of such a course. */
export function intervalHoursOf(text: string): number {
  return Math.min(DAY_HOURS, Math.max(1, typedNumberOr(text, 8)));
}

export function takeDaysOf(text: string): number {
  return Math.max(1, Math.floor(typedNumberOr(text, 21)));
}

export function pauseDaysOf(text: string): number {
  return Math.max(1, Math.floor(typedNumberOr(text, 7)));
}
