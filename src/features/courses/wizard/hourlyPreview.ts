import { MINUTES_PER_DAY, minutesToTime, timeToMinutes } from '@/core/dates';

const MOST_TIMES = 6;

/**
 * Gives the times of an hourly schedule within a day of its start. Of more than six the last one stands behind a gap: who
 * means every two hours of the day sees that the night is counted.
 */
export function computeHourlyPreview(startTime: string, intervalHours: number): string[] {
  const step = Math.min(24, Math.max(1, intervalHours || 8)) * 60;
  const first = timeToMinutes(startTime);
  const times: string[] = [];
  for (let elapsed = 0; elapsed < MINUTES_PER_DAY; elapsed += step)
    times.push(minutesToTime(first + elapsed));
  return times.length > MOST_TIMES ? [...times.slice(0, MOST_TIMES - 1), '…', ...times.slice(-1)] : times;
}
