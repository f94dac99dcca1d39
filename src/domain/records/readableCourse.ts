import type { Course, ScheduleConfig } from './course';
import { trimmed } from './storedTexts';

/** What a course that is sent without a schedule gets as well. */
const WITHOUT_SCHEDULE: ScheduleConfig = { kind: 'PRN', minIntervalHours: 6, maxPerDay: 4 };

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
