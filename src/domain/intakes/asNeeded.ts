import { MINUTES_PER_DAY, minutesToTime, nowTimeHHmm, timeToMinutes } from '@/core/dates';
import type { Course, IntakeSlot } from '../records/course';
import { WITHOUT_SCHEDULE } from '../records/readableCourse';
import { numberOr } from '../records/storedNumbers';
import { trimmed } from '../records/storedTexts';

export interface PrnAvailability {
  takenToday: number;
  maxPerDay: number;
  allowedNow: boolean;
  reachedDailyLimit: boolean;
  /** "HH:mm", possibly of the next day; null when the next intake needn't wait, or today has no next one. */
  nextAllowedTime: string | null;
}

const ZONED_DATE_TIME = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}(?::\d{2}(?:\.\d+)?)?(?:Z|[+-]\d{2}:?\d{2})$/i;

/**
 * Tells whether an as-needed course allows another intake now.
 *
 * 1. A course with a schedule has no such limits.
 * 2. The day's limit counts the intakes of the date.
 * 3. The shortest gap counts from the latest intake, also across midnight: hence the previous day's slots.
 *    An intake recorded for later than now doesn't count.
 */
export function evaluatePrnAvailability(
  { id, schedule }: Pick<Course, 'id' | 'schedule'>,
  slotsOfDate: readonly IntakeSlot[],
  now: string,
  slotsOfPreviousDate: readonly IntakeSlot[] = [],
): PrnAvailability {
  const free = { allowedNow: true, reachedDailyLimit: false, nextAllowedTime: null };
  if (schedule?.kind !== 'PRN') return { takenToday: 0, maxPerDay: WITHOUT_SCHEDULE.maxPerDay, ...free };

  const isTaken = (slot: IntakeSlot) => slot.medicationId === id && slot.status === 'TAKEN';
  const taken = slotsOfDate.filter(isTaken);
  const maxPerDay = numberOr(schedule.maxPerDay, WITHOUT_SCHEDULE.maxPerDay);
  const counts = { takenToday: taken.length, maxPerDay };
  if (taken.length >= maxPerDay) {
    return { ...counts, allowedNow: false, reachedDailyLimit: true, nextAllowedTime: null };
  }

  const nowMinutes = timeToMinutes(extractTimeHHmm(now));
  const sinceLatest = Math.min(
    ...minutesSince(taken, nowMinutes),
    ...minutesSince(slotsOfPreviousDate.filter(isTaken), nowMinutes + MINUTES_PER_DAY),
  );
  const minIntervalHours = numberOr(schedule.minIntervalHours, WITHOUT_SCHEDULE.minIntervalHours);
  const gap = Math.round(Math.min(24, Math.max(0.5, minIntervalHours)) * 60);
  if (sinceLatest >= gap) return { ...counts, ...free };
  return {
    ...counts,
    allowedNow: false,
    reachedDailyLimit: false,
    nextAllowedTime: minutesToTime(nowMinutes - sinceLatest + gap),
  };
}

/**
 * Reads the local time of day from a stored taken time. That is "HH:mm" as a rule, but older versions and
 * other devices wrote whole date-times, some with a zone.
 */
export function extractTimeHHmm(text: string): string {
  const stored = trimmed(text);
  if (ZONED_DATE_TIME.test(stored)) {
    // Not every engine reads a zone without its colon.
    const instant = Date.parse(stored.toUpperCase().replace(/([+-]\d{2})(\d{2})$/, '$1:$2'));
    if (!Number.isNaN(instant)) return nowTimeHHmm(instant);
  }
  return /T(\d{2}:\d{2})/.exec(stored)?.[1] ?? /\d{1,2}:\d{2}/.exec(stored)?.[0] ?? stored;
}

/** Leaves out intakes without a time and those recorded for later. */
function minutesSince(taken: readonly IntakeSlot[], nowMinutes: number): number[] {
  return taken
    .map(({ takenAtIso }) => (takenAtIso ? nowMinutes - timeToMinutes(extractTimeHHmm(takenAtIso)) : -1))
    .filter((minutes) => minutes >= 0);
}
