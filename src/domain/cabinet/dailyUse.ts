import { addDays, todayIso } from '@/core/dates';
import { roundToDecimals } from '@/core/numbers';
import type { Course } from '../records/course';
import { recordsOf } from '../records/storedLists';
import { positiveOr } from '../records/storedNumbers';
import { resolveCourseForDate } from '../schedule/courseForDate';
import { effectiveDoseForDate, effectiveUnitsForDate } from '../schedule/doses';
import { computeDailyConsumption, type RateChange } from './consumption';

/** By then somebody has prescribed anew. */
const DAYS_LOOKED_AHEAD = 180;

/** Gives the stock units that the course uses a day in the long run, at the dose in force on the date. */
export function getCourseDailyConsumptionRate(stored: Course, dateIso: string = todayIso()): number {
  const course = resolveCourseForDate(stored, dateIso);
  if (course.schedule?.kind === 'PRN') return 0;
  const units = effectiveUnitsForDate(course, dateIso);
  const computed = computeDailyConsumption(course.schedule, units, effectiveDoseForDate(course, dateIso));
  return positiveOr(computed, null) ?? positiveOr(course.dailyConsumption, 0);
}

/**
 * Tells how the daily use of a medicine changes from today on: a course begins, its next stage does, or a planned
 * change. `totalDaily` is what these courses use together, and others beside them.
 */
export function findRateChanges(
  courses: readonly Course[],
  totalDaily: number,
  today: string = todayIso(),
): RateChange[] {
  const changing = courses.filter((course) => course.startDateIso > today || hasOtherDoseAhead(course));
  if (changing.length === 0) return [];
  const sum = (rateOf: (course: Course) => number) =>
    changing.reduce((total, course) => total + rateOf(course), 0);
  const steady = totalDaily - sum((course) => getCourseDailyConsumptionRate(course, today));

  const changes: RateChange[] = [];
  for (let inDays = 0; inDays < DAYS_LOOKED_AHEAD; inDays++) {
    const dateIso = addDays(today, inDays);
    const used = sum((course) =>
      course.startDateIso > dateIso ? 0 : getCourseDailyConsumptionRate(course, dateIso),
    );
    const perDay = roundToDecimals(steady + used, 4);
    if (perDay !== (changes.at(-1)?.perDay ?? totalDaily)) changes.push({ inDays, perDay });
  }
  return changes;
}

function hasOtherDoseAhead({ schedule, pendingUpdate }: Course): boolean {
  const hasStages = schedule?.kind === 'DAILY' || schedule?.kind === 'COURSE';
  return Boolean(pendingUpdate) || (hasStages && recordsOf(schedule.titrationSteps).length > 0);
}
