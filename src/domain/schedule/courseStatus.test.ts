import { expect, test } from 'vitest';
import { aCourse } from '../../../tests/fixtures/smallFamily';
import type { Course } from '../records/course';
import type { CourseStatus } from '../records/enumerations';
import { courseStatusOn } from './courseStatus';

const twoCycles = (startDateIso: string, repeatCount: number | null = 2): Partial<Course> => ({
  startDateIso,
  schedule: {
    kind: 'COURSE',
    takeDays: 3,
    pauseDays: 2,
    repeatCount,
    times: ['08:00'],
    titrationSteps: [],
    pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  },
});

test.each<[name: string, course: Partial<Course>, status: CourseStatus]>([
  ['on its last day', { endDateIso: '2025-03-20' }, 'ACTIVE'],
  ['past its last day', { endDateIso: '2025-03-19' }, 'COMPLETED'],
  ['paused past its last day', { status: 'PAUSED', endDateIso: '2025-03-19' }, 'COMPLETED'],
  ['archived past its last day', { status: 'ARCHIVED', endDateIso: '2025-03-19' }, 'ARCHIVED'],
  ['paused until tomorrow', { status: 'PAUSED', autoResumeDateIso: '2025-03-21' }, 'PAUSED'],
  ['paused until today', { status: 'PAUSED', autoResumeDateIso: '2025-03-20' }, 'ACTIVE'],
  ['on the last day of its last cycle', twoCycles('2025-03-13'), 'ACTIVE'],
  ['past its last cycle', twoCycles('2025-03-12'), 'COMPLETED'],
  ['in cycles without an end', twoCycles('2025-01-01', null), 'ACTIVE'],
])('a course %s', (_name, course, status) => {
  expect(courseStatusOn(aCourse(course), '2025-03-20')).toBe(status);
});
