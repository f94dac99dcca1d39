import type {
  CycleSchedule,
  DailySchedule,
  EveryNDaysSchedule,
  EveryNHoursSchedule,
  ScheduleConfig,
  TitrationStep,
} from '../records/course';
import { recordsOf } from '../records/storedLists';
import { numberOr } from '../records/storedNumbers';

/*
 * How the rules read the figures of a schedule: bounded, and with the defaults that a schedule sent as text
 * also gets where one is missing.
 */

const DEFAULT_INTERVAL_DAYS = 2;
const DEFAULT_INTERVAL_HOURS = 8;
const DEFAULT_TAKE_DAYS = 14;
const DEFAULT_PAUSE_DAYS = 7;

/**
 * Gives every time once, in stored order. A time stored twice is one intake: both would be the same slot
 * with the same id.
 */
export function distinctTimes(times: readonly string[] | null | undefined): string[] {
  return Array.isArray(times) ? [...new Set(times.filter((time) => typeof time === 'string'))] : [];
}

/** Gives every weekday once, Monday (1) first. */
export function weekdaysOf({ daysOfWeek }: DailySchedule): number[] {
  return Array.isArray(daysOfWeek) ? [...new Set(daysOfWeek)].sort((a, b) => a - b) : [];
}

/** The stages in which the dose changes. Other kinds of schedule have one dose. */
export function stagesOf(schedule: ScheduleConfig): TitrationStep[] {
  return schedule?.kind === 'DAILY' || schedule?.kind === 'COURSE' ? recordsOf(schedule.titrationSteps) : [];
}

export function intervalDaysOf(schedule: EveryNDaysSchedule): number {
  return Math.max(1, numberOr(schedule.intervalDays, DEFAULT_INTERVAL_DAYS));
}

export function intervalHoursOf(schedule: EveryNHoursSchedule): number {
  return Math.max(1, Math.min(24, numberOr(schedule.intervalHours, DEFAULT_INTERVAL_HOURS)));
}

export function cycleOf(schedule: CycleSchedule): { take: number; pause: number } {
  return {
    take: Math.max(1, numberOr(schedule.takeDays, DEFAULT_TAKE_DAYS)),
    pause: Math.max(0, numberOr(schedule.pauseDays, DEFAULT_PAUSE_DAYS)),
  };
}

/** Of the cycles by which stages can count. Without pauses each day is one. */
export function daysOfCycle(schedule: ScheduleConfig): number {
  if (schedule.kind !== 'COURSE') return 1;
  const { take, pause } = cycleOf(schedule);
  return take + pause;
}
