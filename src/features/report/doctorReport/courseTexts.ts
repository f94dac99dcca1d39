import { formatFullDateLocalized, shortWeekdayByIsoIndex } from '@/core/dates';
import { formatNumberLocalized } from '@/core/numbers';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';
import { trimmed } from '@/domain/records/storedTexts';
import { extractActiveSubstances } from '@/domain/safety/activeSubstances';
import { resolveCourseForDate } from '@/domain/schedule/courseForDate';
import { effectiveDoseForDate } from '@/domain/schedule/doses';
import { distinctTimes, stagesOf } from '@/domain/schedule/scheduleFields';
import { formatDoseLocalized, tReport } from './reportTexts';

type Language = string | null | undefined;

/** Writes the course's own schedule; a change that is still to come doesn't show in it. */
export function formatCourseScheduleLocalized({ schedule }: Course, language?: Language): string {
  switch (schedule?.kind) {
    case 'DAILY': {
      const times = listed(distinctTimes(schedule.times));
      const days = Array.isArray(schedule.daysOfWeek) ? schedule.daysOfWeek : [];
      return days.length === 7
        ? tReport('doctor.schedule.daily', language, { times })
        : tReport('doctor.schedule.weekdays', language, {
            days: listed(days.map((day) => shortWeekdayByIsoIndex(day, language))),
            times,
          });
    }
    case 'EVERY_N_DAYS':
      return tReport('doctor.schedule.everyNDays', language, {
        count: schedule.intervalDays,
        times: listed(distinctTimes(schedule.times)) || schedule.time,
      });
    case 'EVERY_N_HOURS':
      return tReport('doctor.schedule.everyNHours', language, {
        hours: schedule.intervalHours,
        startTime: schedule.startTime,
      });
    case 'COURSE':
      return tReport('doctor.schedule.courseCycle', language, {
        takeDays: schedule.takeDays,
        pauseDays: schedule.pauseDays,
        times: listed(distinctTimes(schedule.times)),
      });
    default:
      return tReport('doctor.schedule.prn', language, {
        maxPerDay: schedule?.maxPerDay,
        minIntervalHours: formatNumberLocalized(schedule?.minIntervalHours, 2, language),
      });
  }
}

/** Writes the steps by which the dose changes, or null when it doesn't. */
export function formatTitrationSummaryLocalized(
  { schedule, doseUnit }: Course,
  language?: Language,
): string | null {
  const steps = stagesOf(schedule);
  if (steps.length === 0) return null;
  return steps
    .map(({ doseAmount, durationValue, isCycles }, index) =>
      tReport(isCycles ? 'doctor.titration.stepCycles' : 'doctor.titration.stepDays', language, {
        index: index + 1,
        dose: formatDoseLocalized(doseAmount, doseUnit, language),
        duration: durationValue,
      }),
    )
    .join(' → ');
}

/** Writes the days of intake and pause of a course in cycles; null for any other. */
export function formatCycleSummary({ schedule }: Course, language?: Language): string | null {
  if (schedule?.kind !== 'COURSE') return null;
  const { takeDays, pauseDays, repeatCount } = schedule;
  return repeatCount
    ? tReport('doctor.cycleSummaryWithRepeat', language, { takeDays, pauseDays, repeatCount })
    : tReport('doctor.cycleSummary', language, { takeDays, pauseDays });
}

/** Only a course that is active is called ongoing. */
export function formatCoursePeriod(
  { startDateIso, endDateIso, status }: Course,
  language?: Language,
): string {
  const startDate = formatFullDateLocalized(startDateIso, language);
  if (endDateIso) return `${startDate} – ${formatFullDateLocalized(endDateIso, language)}`;
  return tReport(status === 'ACTIVE' ? 'doctor.periodOngoing' : 'doctor.periodSince', language, {
    startDate,
  });
}

/** Gives the doses of a day with their times. Where they are all the same, that one dose stands without a time. */
export function dosesOfDay(course: Course, dateIso: string): { time?: string; amount: number }[] {
  const { schedule } = resolveCourseForDate(course, dateIso);
  const times =
    schedule?.kind === 'DAILY' || schedule?.kind === 'COURSE' ? distinctTimes(schedule.times) : [];
  const doses = times.map((time) => ({ time, amount: effectiveDoseForDate(course, dateIso, time) }));
  const amount = effectiveDoseForDate(course, dateIso, times[0]);
  return doses.every((dose) => dose.amount === amount) ? [{ amount }] : doses;
}

/** Says what a course contains: as its medicine in the cabinet has it, else as far as its name tells. */
export function describeActiveSubstances(
  course: Course,
  medicine: CabinetMedicine | undefined,
): string | null {
  const stated = trimmed(medicine?.inn) || trimmed(medicine?.composition);
  if (stated) return stated;
  const recognised = extractActiveSubstances({ name: course.name, form: course.form });
  return recognised.map(({ displayNameRu }) => displayNameRu).join(' + ') || null;
}

function listed(texts: readonly string[]): string {
  return texts.join(', ');
}
