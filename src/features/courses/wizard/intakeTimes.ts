import { isValidHHmm } from '@/core/dates';

const DEFAULT_TIME = '08:30';

/** Reads the times out of a text in which commas, semicolons or blanks part them; there is always one. */
export function parseTimes(timesText: string): string[] {
  const times = validTimes(timesText);
  return times.length > 0 ? times : [DEFAULT_TIME];
}

export function firstTimeOr(timesText: string, fallback: string): string {
  return validTimes(timesText)[0] ?? fallback;
}

export function writeTimes(times: readonly string[]): string {
  return times.join(', ');
}

/**
 * Of rows with the same time only the first counts. An intake is known by its course, day and time, so a schedule that
 * held one time twice would plan the same intake twice.
 */
export function firstOfEachTime<Row>(rows: readonly Row[], timeOf: (row: Row) => string): Row[] {
  const times = rows.map(timeOf);
  return rows.filter((_, index) => times.indexOf(times[index]) === index);
}

export function distinctTimes(times: readonly string[]): string[] {
  return firstOfEachTime(times, (time) => time);
}

function validTimes(timesText: string): string[] {
  return timesText.split(/[,;\s]+/).filter(isValidHHmm);
}
