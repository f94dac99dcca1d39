import { roundToDecimals } from '@/core/numbers';
import type { CycleSchedule, DailySchedule, ScheduleConfig } from '../records/course';
import { numberOr, positiveOr } from '../records/storedNumbers';
import {
  cycleOf,
  distinctTimes,
  intervalDaysOf,
  intervalHoursOf,
  weekdaysOf,
} from '../schedule/scheduleFields';
import { getEveryNDaysTimes } from '../schedule/slots';

export interface StockForecast {
  /** With one decimal. */
  exactDays: number;
  /** Whole days from today to the day on which the stock runs out. */
  endDateOffsetDays: number;
}

/**
 * Gives the stock units that a schedule uses a day in the long run, at the course's base dose: titration,
 * the number of cycles and the course's dates don't count. As-needed courses have no rate (null), nor have
 * kinds that only a newer version knows (undefined).
 */
export function computeDailyConsumption(
  schedule: ScheduleConfig,
  unitsPerIntake: number,
  doseAmount?: number | null,
): number | null | undefined {
  const units = numberOr(unitsPerIntake, 1);
  switch (schedule?.kind) {
    case 'DAILY': {
      const daysAWeek = Math.max(1, weekdaysOf(schedule).length);
      return rate((unitsOfTakingDay(schedule, units, doseAmount) * daysAWeek) / 7);
    }
    case 'EVERY_N_DAYS':
      return rate((units * getEveryNDaysTimes(schedule).length) / intervalDaysOf(schedule));
    case 'EVERY_N_HOURS':
      return rate(units * (24 / intervalHoursOf(schedule)));
    case 'COURSE': {
      const { take, pause } = cycleOf(schedule);
      return rate((unitsOfTakingDay(schedule, units, doseAmount) * take) / (take + pause));
    }
    case 'PRN':
      return null;
    default:
      return undefined;
  }
}

/** Tells how long the stock lasts at the daily rate; null when nobody uses it regularly. */
export function computeStockForecast(
  units: number,
  dailyRate: number | null | undefined,
): StockForecast | null {
  const days = daysOfStock(units, dailyRate);
  return days && { exactDays: days.exact, endDateOffsetDays: days.exact < 1 ? 0 : days.begun };
}

/** Gives the days that a stock lasts: with one decimal, those it covers in full, and those it reaches into. */
export function daysOfStock(
  units: number,
  dailyRate: number | null | undefined,
): { exact: number; whole: number; begun: number } | null {
  const perDay = positiveOr(dailyRate, null);
  if (perDay === null) return null;
  // Unrounded, 0.3 ml at 0.1 a day fall just short of three days.
  const days = roundToDecimals(positiveOr(units, 0) / perDay, 6);
  return { exact: roundToDecimals(days, 1), whole: Math.floor(days), begun: Math.ceil(days) };
}

function unitsOfTakingDay(
  { times, slotDoses }: DailySchedule | CycleSchedule,
  unitsPerIntake: number,
  doseAmount: number | null | undefined,
): number {
  const planned = distinctTimes(times);
  if (planned.length === 0) return unitsPerIntake;
  const baseDose = positiveOr(doseAmount, null);
  const unitsPerDoseUnit = baseDose !== null && unitsPerIntake > 0 ? unitsPerIntake / baseDose : 1;
  return planned.reduce((sum, time) => {
    const dose = positiveOr(slotDoses?.[time], null);
    return sum + (dose === null ? unitsPerIntake : dose * unitsPerDoseUnit);
  }, 0);
}

function rate(unitsPerDay: number): number {
  return roundToDecimals(unitsPerDay, 4);
}
