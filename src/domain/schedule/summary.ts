import { shortWeekdayByIsoIndex } from '@/core/dates';
import { tCore } from '@/core/texts';
import type { Course } from '../records/course';
import { distinctTimes, intervalDaysOf, weekdaysOf } from './scheduleFields';
import { getEveryNDaysTimes } from './slots';

/** Writes the course's own schedule in one line; a change that is still to come doesn't show in it. */
export function formatCourseScheduleSummary({ schedule }: Course, language?: string | null): string {
  const lng = language || undefined;
  switch (schedule?.kind) {
    case 'DAILY': {
      const times = listed(distinctTimes(schedule.times));
      const days = weekdaysOf(schedule);
      if (days.length >= 7) return tCore('schedule.daily', { lng, times });
      const names = listed(days.map((day) => shortWeekdayByIsoIndex(day, lng)));
      return days.length === 1
        ? tCore('schedule.weeklyOne', { lng, day: names, times })
        : tCore('schedule.weekdays', { lng, days: names, times });
    }
    case 'EVERY_N_DAYS': {
      const times = listed(getEveryNDaysTimes(schedule));
      const interval = intervalDaysOf(schedule);
      switch (interval) {
        case 1:
          return tCore('schedule.daily', { lng, times });
        case 2:
          return tCore('schedule.everyOtherDay', { lng, times });
        case 7:
          return tCore('schedule.weekly', { lng, times });
        default:
          return tCore('schedule.everyNDays', { lng, count: interval, times });
      }
    }
    case 'EVERY_N_HOURS':
      return tCore('schedule.everyNHours', {
        lng,
        hours: schedule.intervalHours,
        startTime: schedule.startTime,
      });
    case 'COURSE':
      return tCore('schedule.courseCycle', {
        lng,
        takeDays: schedule.takeDays,
        pauseDays: schedule.pauseDays,
        times: listed(distinctTimes(schedule.times)),
      });
    default:
      return tCore('schedule.prn', { lng });
  }
}

function listed(texts: readonly string[]): string {
  return texts.join(', ');
}
