import { readTypedNumber, roundToDecimals, typedNumberOr } from '@/core/numbers';
import type { ScheduleConfig } from '@/domain/records/course';
import { distinctTimes } from './intakeTimes';
import { chosenWeekdays } from './scheduleModes';
import { intervalDaysOf, intervalHoursOf, pauseDaysOf, takeDaysOf } from './typedIntervals';
import type { ScheduleFields } from './wizardForm';

export interface EnteredSchedule extends ScheduleFields {
  /** At least one. */
  parsedTimes: readonly string[];
}

const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];

/** Makes the schedule that is stored. Whatever was typed, its figures are within their bounds. */
export function buildWizardScheduleConfig(entered: EnteredSchedule): ScheduleConfig {
  const times = distinctTimes(entered.parsedTimes);
  const stages = entered.titrationEnabled ? entered.titrationSteps : null;
  switch (entered.scheduleMode) {
    case 'PRN': {
      const conditionNote = entered.prnCondition.trim();
      return {
        kind: 'PRN',
        minIntervalHours: readMinIntervalHours(entered.prnMinHours),
        maxPerDay: readMaxPerDay(entered.prnMaxPerDay),
        ...(conditionNote && { conditionNote }),
      };
    }
    case 'EVERY_N_DAYS':
      return {
        kind: 'EVERY_N_DAYS',
        intervalDays: intervalDaysOf(entered.intervalDays),
        time: times[0],
        ...(times.length > 1 && { times }),
      };
    case 'EVERY_N_HOURS':
      return {
        kind: 'EVERY_N_HOURS',
        intervalHours: intervalHoursOf(entered.intervalHours),
        startTime: times[0],
      };
    case 'COURSE':
      return {
        kind: 'COURSE',
        takeDays: takeDaysOf(entered.takeDays),
        pauseDays: pauseDaysOf(entered.pauseDays),
        repeatCount: entered.repeatCount,
        pauseStartMode: entered.pauseStartMode,
        times,
        titrationSteps: stages ?? [],
      };
    default:
      return {
        kind: 'DAILY',
        daysOfWeek: entered.scheduleMode === 'WEEKDAYS' ? chosenWeekdays(entered.daysOfWeek) : EVERY_DAY,
        times,
        ...(stages && { titrationSteps: stages }),
      };
  }
}

/** The least time between two as-needed intakes, from half an hour to a day; 6 hours when none can be read. */
export function readMinIntervalHours(text: string): number {
  const hours = readTypedNumber(text);
  return hours > 0 ? clamp(roundToDecimals(hours, 2), 0.5, 24) : 6;
}

export function readMaxPerDay(text: string): number {
  return clamp(Math.floor(typedNumberOr(text, 3)), 1, 24);
}

function clamp(value: number, min: number, max: number): number {
  return Math.min(max, Math.max(min, value));
}
