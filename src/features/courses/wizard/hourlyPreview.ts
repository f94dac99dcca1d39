import { MINUTES_PER_DAY, minutesToTime, timeToMinutes } from '@/core/dates';

const MOST_TIMES = 6;

/** Gives the first times of an hourly schedule, within a day of its start and at most six. */
export function computeHourlyPreview(startTime: string, intervalHours: number): string[] {
  const step = Math.min(24, Math.max(1, intervalHours || 8)) * 60;
  const first = timeToMinutes(startTime);
  const times: string[] = [];
  for (let elapsed = 0; elapsed < MINUTES_PER_DAY && times.length < MOST_TIMES; elapsed += step) {
    times.push(minutesToTime(first + elapsed));
  }
  return times;
}
