import { shortWeekdayByIsoIndex } from '@/core/dates';
import { readTypedNumber } from '@/core/numbers';
import { type TextOptions, tCore } from '@/core/texts';
import { distinctTimes } from './intakeTimes';
import type { EnteredSchedule } from './scheduleConfig';
import { chosenWeekdays } from './scheduleModes';

type SummarisedSchedule = Omit<
  EnteredSchedule,
  'pauseStartMode' | 'prnCondition' | 'titrationEnabled' | 'titrationSteps'
> & {
  hourlyPreview: readonly string[];
  /** The course has a last day. */
  hasEnd: boolean;
  /** The current language when absent. */
  lng?: string;
};

/** Writes the schedule in one line while it is being entered. Its figures stand as typed. */
export function formatWizardScheduleSummary({ lng, ...entered }: SummarisedSchedule): string {
  const options: TextOptions<'cabinet'> = { ns: 'cabinet', lng };
  const distinct = distinctTimes(entered.parsedTimes);
  const times = distinct.join(', ');
  const daily = tCore('wizard.scheduleSummary.daily', { ...options, times });
  const ongoing = entered.hasEnd ? '' : tCore('wizard.scheduleSummary.cycleRepeatForever', options);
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
      if (readTypedNumber(entered.intervalDays) === 1) return daily;
      return tCore('wizard.scheduleSummary.everyNDays', {
        ...options,
        count: readTypedNumber(entered.intervalDays) || 0,
        time: times,
      });
    case 'EVERY_N_HOURS':
      return tCore('wizard.scheduleSummary.everyNHours', {
        ...options,
        hours: entered.intervalHours,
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
          : ongoing,
        times,
      });
    default:
      return daily;
  }
}
