import { readTypedNumber, roundToDecimals } from '@/core/numbers';
import type { ScheduleMode } from './scheduleModes';

interface CourseUse {
  /** Null for a course without an end. */
  effectiveDurationDays: number | null;
  scheduleMode: ScheduleMode;
  timesCount: number;
  /** Of stock. */
  unitsPerIntake: number;
  daysOfWeekCount: number;
  intervalDays: string;
  intervalHours: string;
  takeDays: string;
  pauseDays: string;
}

/** Estimates how many units of stock a course will use; null when it has no end or is taken as needed. */
export function estimateCourseUnits(use: CourseUse): number | null {
  const intakes = use.effectiveDurationDays ? countIntakes(use, use.effectiveDurationDays) : null;
  // An interval that is still being typed may be none.
  return intakes === null || !Number.isFinite(intakes) ? null : roundUpToTenth(intakes * use.unitsPerIntake);
}

function countIntakes(use: CourseUse, days: number): number | null {
  switch (use.scheduleMode) {
    case 'DAILY':
      return days * use.timesCount;
    case 'WEEKDAYS':
      return Math.ceil((days * Math.max(1, use.daysOfWeekCount)) / 7) * use.timesCount;
    case 'EVERY_N_DAYS':
      return Math.ceil(days / readTypedNumber(use.intervalDays)) * use.timesCount;
    case 'EVERY_N_HOURS':
      return Math.ceil((days * 24) / readTypedNumber(use.intervalHours));
    case 'COURSE': {
      const take = readTypedNumber(use.takeDays);
      const cycle = take + readTypedNumber(use.pauseDays);
      return (Math.floor(days / cycle) * take + Math.min(take, days % cycle)) * use.timesCount;
    }
    default:
      return null;
  }
}

function roundUpToTenth(value: number): number {
  // 3 × 0.1 is a little more than 0.3, which must not become 0.4.
  return Math.ceil(roundToDecimals(value * 10, 6)) / 10;
}
