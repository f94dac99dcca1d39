import { addDays, todayIso } from '@/core/dates';
import { slotDate } from '@/domain/intakes/slotMoment';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { resolveCourseForDate } from '@/domain/schedule/courseForDate';
import { findReminders } from './plannedReminders';
import { ringsSilently, toReminderAlarm } from './reminderAlarm';
import type { ReminderPlanInput } from './reminderPlan';
import { planIntakes } from './resumedIntakes';
import type { ReminderAlarm } from './types';
import { isRemindedOf } from './whoIsReminded';

const WEEK_MS = 7 * 86_400_000;
/** Some injections are given once a year. */
const MOST_WEEKS = 54;
/** A week of a daily medicine, seven weeks of a weekly one. */
const LEAST_DAYS = 7;

/**
 * Gives alarms for the intakes that lie beyond the plan, the earliest first; none when the plan holds them all. The
 * repeat of a planned intake is no such alarm, nor is a care event.
 *
 * 1. The first may be an announcement. After it, only the doses' own alarms count.
 * 2. Of each day these are the first that sounds and the first that does not, as one in the quiet hours.
 */
export function findFirstUnplannedAlarms(
  input: ReminderPlanInput,
  plannedThroughMillis: number,
): ReminderAlarm[] {
  const { settings, nowMillis, currentUser, membersById } = input;
  if (!settings.enabled) return [];
  const today = todayIso(nowMillis);
  // A large family's other courses would be planned for a year, after every press.
  const courses = [...input.medicationsById.values()].filter(({ memberId }) =>
    isRemindedOf(currentUser, membersById.get(memberId)),
  );
  const medicationsById = new Map(courses.map((course) => [course.id, course]));
  const active = courses.filter((course) => course.status === 'ACTIVE');
  const slots = slotsThatMatter(
    input.intakeSlots,
    medicationsById,
    addDays(todayIso(plannedThroughMillis), -1),
  );

  const found = new Map<string, ReminderAlarm>();
  const daysFound = new Set<string>();
  for (let week = 0; week < MOST_WEEKS && daysFound.size < LEAST_DAYS; week += 1) {
    const after = plannedThroughMillis + week * WEEK_MS;
    // The family has slots for the coming week only. What is announced in a week may be due on the day after it.
    const days = [todayIso(after), addDays(todayIso(after + WEEK_MS), 1)] as const;
    const unmade = active.flatMap((course) => unmadeSlots(course, slots, today, ...days));
    const sources = { ...input, medicationsById, intakeSlots: [...slots, ...unmade], careEvents: [] };
    for (const reminder of findReminders(sources, after, after + WEEK_MS)) {
      if (reminder.kind === 'repeat_1' || (reminder.kind === 'pre' && found.size > 0)) continue;
      const day = todayIso(reminder.triggerAtMillis);
      const key = `${day} ${ringsSilently(reminder, settings)}`;
      daysFound.add(day);
      if (!found.has(key)) found.set(key, toReminderAlarm(reminder, settings));
    }
  }
  return [...found.values()];
}

/** Years of past intakes are passed over once. Only a cycle may be reckoned from them. */
function slotsThatMatter(
  slots: readonly IntakeSlot[],
  medicationsById: ReadonlyMap<string, Course>,
  firstDay: string,
): IntakeSlot[] {
  return slots.filter((slot) => {
    const course = medicationsById.get(slot.medicationId);
    return (
      course && (slot.dateIso >= firstDay || slotDate(slot) >= firstDay || course.schedule?.kind === 'COURSE')
    );
  });
}

function unmadeSlots(
  course: Course,
  slots: readonly IntakeSlot[],
  today: string,
  firstDay: string,
  lastDay: string,
): IntakeSlot[] {
  const { endDateIso } = resolveCourseForDate(course, firstDay);
  if (endDateIso && endDateIso < firstDay) return [];
  const present = slots.filter((slot) => slot.medicationId === course.id);
  try {
    return planIntakes(course, present, today, firstDay, lastDay).map(({ slot }) => slot);
  } catch {
    // A damaged course must not silence the others.
    return [];
  }
}
