import { addDays } from '@/core/dates';
import type { Course } from '@/domain/records/course';
import { effectiveDoseForDate } from '@/domain/schedule/doses';
import { previewCourseNext30Days } from '@/domain/schedule/slots';

const PREVIEW_DAYS = 30;
const SAME_DOSE = 0.001;

/** A day's colour: today, the course's own dose, another dose, or no intake. */
export type PreviewPhase = 'today' | 'stage1' | 'stage2' | 'pause';

export interface PreviewDay {
  dateIso: string;
  phase: PreviewPhase;
  /** Of the day's first intake; null on a day without one. */
  doseAmount: number | null;
}

/**
 * Shows the next 30 days as an edited course will have them.
 *
 * 1. A paused course looks as if it were taken.
 * 2. What is taken as needed can be taken on any day of its course: none of them is a rest.
 */
export function previewDays(edited: Course, today: string): PreviewDay[] {
  const course: Course = { ...edited, status: 'ACTIVE' };
  const doses = new Map(
    previewCourseNext30Days(course, today).map(({ dateIso, doseAmount }) => [dateIso, doseAmount]),
  );
  return Array.from({ length: PREVIEW_DAYS }, (_, ahead) => {
    const dateIso = addDays(today, ahead);
    const doseAmount = isAsNeededOn(course, dateIso)
      ? effectiveDoseForDate(course, dateIso)
      : (doses.get(dateIso) ?? null);
    return { dateIso, doseAmount, phase: ahead === 0 ? 'today' : phaseOf(doseAmount, course.doseAmount) };
  });
}

function isAsNeededOn({ schedule, startDateIso, endDateIso }: Course, dateIso: string): boolean {
  return schedule.kind === 'PRN' && dateIso >= startDateIso && (!endDateIso || dateIso <= endDateIso);
}

function phaseOf(dose: number | null, courseDose: number): PreviewPhase {
  if (dose === null) return 'pause';
  return Math.abs(dose - courseDose) <= SAME_DOSE ? 'stage1' : 'stage2';
}
