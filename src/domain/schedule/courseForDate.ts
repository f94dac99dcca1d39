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
    endDateIso: update.endDateIso === undefined ? course.endDateIso : update.endDateIso,
    pendingUpdate: null,
  };
}

/** Tells whether the course has a pending update whose day has come. */
export function isChangeDue(course: Course, dateIso: string): boolean {
  return resolveCourseForDate(course, dateIso) !== course;
}

/** Gives a paused course as active again when its day to go on has come by the date. */
export function resumeWhenDue(course: Course, dateIso: string): Course {
  const { status, autoResumeDateIso } = course;
  const isDue = status === 'PAUSED' && autoResumeDateIso && autoResumeDateIso <= dateIso;
  return isDue
    ? { ...course, status: 'ACTIVE', autoResumeDateIso: null, planSinceIso: autoResumeDateIso }
    : course;
}

/** Tells whether the plan says which intakes the date had. It says nothing of a pause, or of days with another plan. */
export function isPlanOf(course: Course, dateIso: string): boolean {
  return !course.planSinceIso || dateIso >= course.planSinceIso;
}
