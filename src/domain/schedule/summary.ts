import { formatShortDateLocalized, shortWeekdayByIsoIndex } from '@/core/dates';
import { tCore } from '@/core/texts';
import type { Course, ScheduleConfig } from '../records/course';
import { cycleOf, distinctTimes, intervalDaysOf, weekdaysOf } from './scheduleFields';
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

/** Lets a line about a course that has not begun start with its first day: nobody must take it from today on. */
export function withStartToCome(
  line: string,
  { startDateIso, status }: Course,
  today: string,
  language?: string,
): string {
  if (!(startDateIso > today) || status === 'COMPLETED' || status === 'ARCHIVED') return line;
  const startDate = formatShortDateLocalized(startDateIso, language);
  return `${tCore('doctor.startsOn', { ns: 'report', lng: language, startDate })} · ${line}`;
}

/** Tells whether some days have no intake: the times alone would read as "every day". */
export function leavesDaysOut(schedule: ScheduleConfig): boolean {
  switch (schedule?.kind) {
    case 'DAILY':
      return weekdaysOf(schedule).length < 7;
    case 'EVERY_N_DAYS':
      return intervalDaysOf(schedule) > 1;
    case 'COURSE':
      return cycleOf(schedule).pause > 0;
    default:
      return false;
  }
}

function listed(texts: readonly string[]): string {
  return texts.join(', ');
}
