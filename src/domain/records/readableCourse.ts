import type { Course, PrnSchedule } from './course';
import { trimmed } from './storedTexts';

/** Of a course that has none, wherever it comes from; an as-needed one also takes from here what it lacks. */
export const WITHOUT_SCHEDULE: PrnSchedule = { kind: 'PRN', maxPerDay: 6, minIntervalHours: 4 };

/**
 * Gives a course with a name that can be drawn and a schedule that can be asked for its kind, whatever another version or
 * a broken backup has left there: its page must open, if only to delete it. A sound one comes back as it is.
 */
export function readableCourse(course: Course): Course {
  if (typeof course.name === 'string' && hasSchedule(course)) return course;
  return {
    ...course,
    name: trimmed(course.name),
    schedule: hasSchedule(course) ? course.schedule : WITHOUT_SCHEDULE,
  };
}

function hasSchedule({ schedule }: Course): boolean {
  return typeof schedule === 'object' && schedule !== null;
}
