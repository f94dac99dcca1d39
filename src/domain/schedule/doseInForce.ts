import type { Course } from '../records/course';
import { formatDoseAmount, withDoseUnitLabel } from '../records/labels';
import { resolveCourseForDate } from './courseForDate';
import { effectiveDoseForDate } from './doses';
import { distinctTimes } from './scheduleFields';

/**
 * Gives the one dose that stands for a course on a date.
 *
 * 1. It is that of the stage which the date falls in: of the first before the course has begun, of the last day once it
 *    is over.
 * 2. Where doses differ by the time of day, it is the course's own if any time has that, else the first time's.
 */
export function doseInForce(course: Course, dateIso: string): number {
  const own = resolveCourseForDate(course, dateIso).doseAmount;
  const doses = dosesInForce(course, dateIso);
  return doses.includes(own) || !Number.isFinite(own) ? own : doses[0];
}

/** Gives the doses of the day's times in their order, or the one dose of a course whose times have none of their own. */
function dosesInForce(course: Course, dateIso: string): number[] {
  const current = resolveCourseForDate(course, dateIso);
  const { schedule, startDateIso, endDateIso } = current;
  const begun = dateIso < startDateIso ? startDateIso : dateIso;
  const day = endDateIso && endDateIso < begun ? endDateIso : begun;
  const times =
    schedule?.kind === 'DAILY' || schedule?.kind === 'COURSE' ? distinctTimes(schedule.times) : [];
  const doses = times.map((time) => effectiveDoseForDate({ ...current, pendingUpdate: null }, day, time));
  return doses.length > 0 ? doses : [current.doseAmount];
}

/** Leaves out the last unit: "20", or "1 tab. / 2" for two times of day, as "1 / 2 tab." reads as half a tablet. */
export function formatAmountsInForce(course: Course, dateIso: string, language?: string): string {
  const doses = dosesInForce(course, dateIso);
  const shown = new Set(doses).size > 1 ? doses : [doseInForce(course, dateIso)];
  const separator = `${withDoseUnitLabel('', course.doseUnit, language)} / `;
  return shown.map((dose) => formatDoseAmount(dose, language)).join(separator);
}

export function formatDoseInForce(course: Course, dateIso: string, language?: string): string {
  return withDoseUnitLabel(formatAmountsInForce(course, dateIso, language), course.doseUnit, language);
}
