import { formatShortDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { formatNumberLocalized } from '@/core/numbers';
import { type TextOptions, tCore } from '@/core/texts';
import type { Course } from '@/domain/records/course';
import { distinctTimes, weekdaysOf } from '@/domain/schedule/scheduleFields';
import { getEveryNDaysTimes } from '@/domain/schedule/slots';
import { formatCourseScheduleSummary } from '@/domain/schedule/summary';

/** How a course is taken, in a few words. */
export function scheduleText(course: Course, locale: LocaleCode): string {
  const { schedule } = course;
  const options: TextOptions<'today'> = { ns: 'today', lng: locale };
  switch (schedule.kind) {
    case 'DAILY':
      return weekdaysOf(schedule).length < 7
        ? formatCourseScheduleSummary(course, locale)
        : tCore('intakeDetail.schedule.daily', {
            ...options,
            times: distinctTimes(schedule.times).join(', '),
          });
    case 'PRN':
      return tCore('intakeDetail.schedule.prn', {
        ...options,
        hours: formatNumberLocalized(schedule.minIntervalHours, 2, locale),
      });
    case 'EVERY_N_DAYS': {
      const times = getEveryNDaysTimes(schedule).join(', ');
      return schedule.intervalDays === 1
        ? tCore('intakeDetail.schedule.daily', { ...options, times })
        : tCore('intakeDetail.schedule.everyNDays', { ...options, days: schedule.intervalDays, time: times });
    }
    case 'EVERY_N_HOURS':
      return tCore('intakeDetail.schedule.everyNHours', {
        ...options,
        hours: formatNumberLocalized(schedule.intervalHours, 2, locale),
        startTime: schedule.startTime,
      });
    default:
      return tCore('intakeDetail.schedule.course', {
        ...options,
        takeDays: schedule.takeDays,
        pauseDays: schedule.pauseDays,
        times: distinctTimes(schedule.times).join(', '),
      });
  }
}

export function durationText({ endDateIso, schedule }: Course, locale: LocaleCode): string {
  const options: TextOptions<'today'> = { ns: 'today', lng: locale };
  if (endDateIso) {
    return tCore('intakeDetail.duration.until', {
      ...options,
      date: formatShortDateLocalized(endDateIso, locale),
    });
  }
  return schedule.kind === 'COURSE'
    ? tCore('intakeDetail.duration.cycleDays', { ...options, days: schedule.takeDays })
    : tCore('intakeDetail.duration.ongoing', options);
}
