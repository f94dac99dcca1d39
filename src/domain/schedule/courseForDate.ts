import type { Course } from '../records/course';

/** Gives the course as in force on the date: a pending update counts from its effective date on. */
export function resolveCourseForDate(course: Course, dateIso: string): Course {
  const update = course.pendingUpdate;
  if (!update?.effectiveDateIso || dateIso < update.effectiveDateIso) return course;
  return {
    ...course,
    doseAmount: update.doseAmount ?? course.doseAmount,
    unitsPerIntake: update.unitsPerIntake ?? course.unitsPerIntake,
    schedule: update.schedule ?? course.schedule,
    startDateIso: update.startDateIso || course.startDateIso,
    pendingUpdate: null,
  };
}
