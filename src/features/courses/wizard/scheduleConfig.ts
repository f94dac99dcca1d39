import { readTypedNumber } from '@/core/numbers';
import type { ScheduleConfig } from '@/domain/records/course';
import { distinctTimes } from './intakeTimes';
import { chosenWeekdays, EVERY_DAY } from './scheduleModes';
import type { ScheduleFields } from './wizardForm';

export interface EnteredSchedule extends ScheduleFields {
  /** At least one. */
  parsedTimes: readonly string[];
}

/** Makes the schedule that is stored. Its figures are the typed ones, which have passed the checks of their steps. */
export function buildWizardScheduleConfig(entered: EnteredSchedule): ScheduleConfig {
  const times = distinctTimes(entered.parsedTimes);
  const stages = entered.titrationEnabled
    ? entered.titrationSteps.map(({ isDoseChosen: _, doseText: __, ...stage }) => stage)
    : null;
  switch (entered.scheduleMode) {
    case 'PRN': {
      const conditionNote = entered.prnCondition.trim();
      return {
        kind: 'PRN',
        minIntervalHours: readTypedNumber(entered.prnMinHours),
        maxPerDay: readTypedNumber(entered.prnMaxPerDay),
        ...(conditionNote && { conditionNote }),
      };
    }
    case 'EVERY_N_DAYS':
      return {
        kind: 'EVERY_N_DAYS',
        intervalDays: readTypedNumber(entered.intervalDays),
        time: times[0],
        ...(times.length > 1 && { times }),
      };
    case 'EVERY_N_HOURS':
      return {
        kind: 'EVERY_N_HOURS',
        intervalHours: readTypedNumber(entered.intervalHours),
        startTime: times[0],
      };
    case 'COURSE':
      return {
        kind: 'COURSE',
        takeDays: readTypedNumber(entered.takeDays),
        pauseDays: readTypedNumber(entered.pauseDays),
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
