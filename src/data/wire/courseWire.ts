import type { Course } from '@/domain/records/course';
import { perRecord } from './perRecord';
import { isPlainObject } from './readJson';
import { decodeScheduleConfig, encodeScheduleConfig } from './scheduleCode';

/** A course as it travels: its schedule as an object and as a line of text, for those who read only that. */
export interface WireCourse extends Course {
  /** Absent for a schedule of a kind that this build does not know. */
  scheduleEncoded?: string;
}

/** What is read of a received course: its other fields are taken as they come. */
type ReceivedCourse = Omit<WireCourse, 'schedule'> & Partial<Pick<Course, 'schedule'>>;

/** One course always gives the same object, so that its digest, too, is computed once. */
export const medicationToWireObj = perRecord(
  (course: Course): WireCourse => ({ ...course, scheduleEncoded: encodeScheduleConfig(course.schedule) }),
);

/** The schedule object counts where there is one, the text only without it. */
export function wireObjToMedication(received: ReceivedCourse): Course {
  const { schedule, scheduleEncoded } = received;
  return {
    ...received,
    schedule: isPlainObject(schedule) ? schedule : decodeScheduleConfig(scheduleEncoded),
  };
}
