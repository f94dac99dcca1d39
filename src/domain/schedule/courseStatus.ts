import { daysBetween } from '@/core/dates';
import type { Course } from '../records/course';
import type { CourseStatus } from '../records/enumerations';
import { resolveCourseForDate, resumeWhenDue } from './courseForDate';
import { cycleOf } from './scheduleFields';

/**
 * Gives the status that is shown for a course on the date. The stored one changes only when somebody changes it.
 *
 * 1. A course past its last day, or past the last of a fixed number of cycles, is completed, even during a pause.
 * 2. A pause whose day to go on has come is over.
 * 3. An archived course stays archived.
 */
export function courseStatusOn(course: Course, dateIso: string): CourseStatus {
  const { status } = resumeWhenDue(course, dateIso);
  if (status !== 'ACTIVE' && status !== 'PAUSED') return status;
  const hasEnded = Boolean(course.endDateIso && course.endDateIso < dateIso);
  return hasEnded || areCyclesOver(course, dateIso) ? 'COMPLETED' : status;
}

/** By the plan: cycles that follow the actual intakes can only end earlier. A change still to come may add cycles. */
function areCyclesOver(course: Course, dateIso: string): boolean {
  const { schedule, startDateIso } = resolveCourseForDate(course, dateIso);
  const isChangeToCome = (course.pendingUpdate?.effectiveDateIso ?? '') > dateIso;
  if (schedule?.kind !== 'COURSE' || !schedule.repeatCount || isChangeToCome) return false;
  const { take, pause } = cycleOf(schedule);
  return daysBetween(startDateIso, dateIso) >= schedule.repeatCount * (take + pause) - pause;
}
