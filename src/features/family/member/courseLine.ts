import type { LocaleCode } from '@/core/languages';
import { formatNumberLocalized, roundToDecimals } from '@/core/numbers';
import { tCore } from '@/core/texts';
import type { Course, ScheduleConfig } from '@/domain/records/course';
import { numberOr } from '@/domain/records/storedNumbers';
import { formatDoseInForce } from '@/domain/schedule/doseInForce';
import { distinctTimes } from '@/domain/schedule/scheduleFields';
import { getEveryNDaysTimes } from '@/domain/schedule/slots';
import { formatCourseScheduleSummary, leavesDaysOut, withStartToCome } from '@/domain/schedule/summary';

/** A course is low when this share of a pack is left, or these few units. */
const LOW_SHARE_OF_PACK = 5;
const LOW_UNITS = 4;

/** Says what is taken today, and when; of a course to come, from which day on. */
export function courseLine(course: Course, today: string, locale: LocaleCode): string {
  const when = leavesDaysOut(course.schedule)
    ? formatCourseScheduleSummary(course, locale)
    : whenTaken(course.schedule, locale);
  const line = `${formatDoseInForce(course, today, locale)} · ${when}`;
  return withStartToCome(line, course, today, locale);
}

function whenTaken(schedule: ScheduleConfig, locale: LocaleCode): string {
  const options = { ns: 'family', lng: locale } as const;
  switch (schedule?.kind) {
    case 'DAILY':
    case 'COURSE':
      return distinctTimes(schedule.times).join(', ');
    case 'EVERY_N_DAYS':
      return getEveryNDaysTimes(schedule).join(', ');
    case 'EVERY_N_HOURS': {
      const hours = formatNumberLocalized(schedule.intervalHours, 2, locale);
      return tCore('memberDetail.everyNHours', { ...options, hours });
    }
    default:
      return tCore('memberDetail.asNeeded', options);
  }
}

export function remainingText(remainingUnits: number, locale: LocaleCode): string {
  const count = roundToDecimals(numberOr(remainingUnits, 0), 2);
  return tCore('memberDetail.remainingUnitsShort', { ns: 'family', lng: locale, count });
}

export function isCourseLow({ remainingUnits, packSize }: Course): boolean {
  return remainingUnits <= Math.max(LOW_UNITS, Math.ceil(packSize / LOW_SHARE_OF_PACK));
}
