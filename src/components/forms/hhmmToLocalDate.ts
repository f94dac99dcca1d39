import { isValidHHmm, timeToMinutes } from '@/core/dates';

const NINE_O_CLOCK = 9 * 60;

/** Today at the given time of day, or at nine when the text is none. */
export function hhmmToLocalDate(timeHHmm: string): Date {
  const date = new Date();
  const minutes = isValidHHmm(timeHHmm) ? timeToMinutes(timeHHmm) : NINE_O_CLOCK;
  date.setHours(Math.floor(minutes / 60), minutes % 60, 0, 0);
  return date;
}
