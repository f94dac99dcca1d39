import { shortWeekdayByIsoIndex } from '@/core/dates';
import { formatNumberLocalized } from '@/core/numbers';
import { type TextOptions, tCore } from '@/core/texts';
import { distinctTimes } from './intakeTimes';
import type { EnteredSchedule } from './scheduleConfig';
import { chosenWeekdays } from './scheduleModes';
import { intervalDaysOf, intervalHoursOf } from './typedIntervals';

type SummarisedSchedule = Omit<
  EnteredSchedule,
  'pauseStartMode' | 'prnCondition' | 'titrationEnabled' | 'titrationSteps'
> & {
  hourlyPreview: readonly string[];
  /** The current language when absent. */
  lng?: string;
};

/** Writes the schedule in one line while it is being entered. The lengths of a cycle and the limits stand as typed. */
export function formatWizardScheduleSummary({ lng, ...entered }: SummarisedSchedule): string {
  const options: TextOptions<'cabinet'> = { ns: 'cabinet', lng };
  const distinct = distinctTimes(entered.parsedTimes);
  const times = distinct.join(', ');
  switch (entered.scheduleMode) {
    case 'PRN':
      return tCore('wizard.scheduleSummary.prn', {
        ...options,
        minHours: entered.prnMinHours,
        maxPerDay: entered.prnMaxPerDay,
      });
    case 'WEEKDAYS': {
      const days = [...new Set(chosenWeekdays(entered.daysOfWeek))].sort();
      return `${days.map((day) => shortWeekdayByIsoIndex(day, lng)).join(', ')} · ${times}`;
    }
    case 'EVERY_N_DAYS':
      return tCore('wizard.scheduleSummary.everyNDays', {
        ...options,
        count: intervalDaysOf(entered.intervalDays),
        time: distinct[0],
      });
    case 'EVERY_N_HOURS':
      return tCore('wizard.scheduleSummary.everyNHours', {
        ...options,
        hours: formatNumberLocalized(intervalHoursOf(entered.intervalHours), 2, lng),
        startTime: distinct[0],
        preview: entered.hourlyPreview.join(', '),
      });
    case 'COURSE':
      return tCore('wizard.scheduleSummary.course', {
        ...options,
        takeDays: entered.takeDays,
        pauseDays: entered.pauseDays,
        repeat: entered.repeatCount
          ? tCore('wizard.scheduleSummary.cycleRepeatCount', { ...options, count: entered.repeatCount })
          : tCore('wizard.scheduleSummary.cycleRepeatForever', options),
        times,
      });
    default:
      return tCore('wizard.scheduleSummary.daily', { ...options, times });
  }
}
