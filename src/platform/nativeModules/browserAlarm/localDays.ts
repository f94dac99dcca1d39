/*
 * Days as the user's clock counts them. A day's number counts from 1 January 1970, so that days can be reckoned
 * with whatever the clocks do in between.
 */

const DAY_MS = 86_400_000;
const MINUTE_MS = 60_000;

export function dayNumberOf(dateIso: string): number {
  return Date.parse(dateIso) / DAY_MS;
}

export function dayNumberAt(instant: number): number {
  const local = new Date(instant);
  return Date.UTC(local.getFullYear(), local.getMonth(), local.getDate()) / DAY_MS;
}

export function dateIsoOf(dayNumber: number): string {
  return new Date(dayNumber * DAY_MS).toISOString().slice(0, 10);
}

/** 1 is Monday, 7 is Sunday. */
export function weekdayOf(dayNumber: number): number {
  return new Date(dayNumber * DAY_MS).getUTCDay() || 7;
}

export function instantOf(dayNumber: number, timeHHmm: string): number {
  return new Date(`${dateIsoOf(dayNumber)}T${timeHHmm}`).getTime();
}

export function minuteOfDay(instant: number): number {
  const local = new Date(instant);
  return local.getHours() * 60 + local.getMinutes();
}

export function timeHHmmOf(minutes: number): string {
  const twoDigits = (value: number) => String(value).padStart(2, '0');
  return `${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`;
}

export function minutesAfter(instant: number, minutes: number): number {
  return instant + minutes * MINUTE_MS;
}
