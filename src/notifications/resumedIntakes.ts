import { addDays } from '@/core/dates';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { trimmed } from '@/domain/records/storedTexts';
import { resumeWhenDue } from '@/domain/schedule/courseForDate';
import { deterministicSlotId, generateSlotsForDate } from '@/domain/schedule/slots';

export interface ResumedIntake {
  course: Course;
  slot: IntakeSlot;
}

/**
 * Gives the intakes of the paused courses that go on by themselves until the last day. Their slots are made when
 * the app is opened on that day or later, which would be too late for the first reminders after the pause.
 */
export function findResumedIntakes(
  courses: Iterable<Course>,
  slots: readonly IntakeSlot[],
  firstDay: string,
  lastDay: string,
): ResumedIntake[] {
  return [...courses].flatMap((stored) => {
    if (stored.status !== 'PAUSED') return [];
    const resumeDate = trimmed(stored.autoResumeDateIso);
    if (!resumeDate || resumeDate > lastDay) return [];
    const course = resumeWhenDue(stored, lastDay);
    const present = slots.filter((slot) => slot.medicationId === course.id);
    try {
      return planIntakes(course, present, firstDay, resumeDate > firstDay ? resumeDate : firstDay, lastDay);
    } catch {
      // A damaged course must not silence the others.
      return [];
    }
  });
}

/** Gives the intakes that the course has on these days, beside those that are present. */
export function planIntakes(
  course: Course,
  present: readonly IntakeSlot[],
  today: string,
  firstDay: string,
  lastDay: string,
): ResumedIntake[] {
  const taken = present.filter((slot) => slot.status === 'TAKEN');
  const presentIds = new Set(present.map((slot) => slot.id));
  const found: ResumedIntake[] = [];
  for (let dateIso = firstDay; dateIso <= lastDay; dateIso = addDays(dateIso, 1)) {
    const idAt = (time: string | null) => deterministicSlotId(course.id, dateIso, time);
    for (const slot of generateSlotsForDate(course, dateIso, today, '00:00', idAt, taken)) {
      if (!presentIds.has(slot.id)) found.push({ course, slot });
    }
  }
  return found;
}
