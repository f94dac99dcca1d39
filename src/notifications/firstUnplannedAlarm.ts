import { addDays, todayIso } from '@/core/dates';
import { slotDate } from '@/domain/intakes/slotMoment';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { findReminders } from './plannedReminders';
import { toReminderAlarm } from './reminderAlarm';
import type { ReminderPlanInput } from './reminderPlan';
import { planIntakes } from './resumedIntakes';
import type { ReminderAlarm } from './types';

const WEEK_MS = 7 * 86_400_000;
/** Some injections are given once a year. */
const MOST_WEEKS = 54;

/**
 * Gives the first alarm for an intake that lies beyond the plan, or null when the plan holds them all. The repeat of
 * a planned intake is no such alarm, nor is a care event.
 */
export function findFirstUnplannedAlarm(
  input: ReminderPlanInput,
  plannedThroughMillis: number,
): ReminderAlarm | null {
  const { settings, nowMillis } = input;
  if (!settings.enabled) return null;
  const today = todayIso(nowMillis);
  const courses = [...input.medicationsById.values()].filter((course) => course.status === 'ACTIVE');
  const slots = slotsThatMatter(input, addDays(todayIso(plannedThroughMillis), -1));

  for (let week = 0; week < MOST_WEEKS; week += 1) {
    const after = plannedThroughMillis + week * WEEK_MS;
    // The family has slots for the coming week only. What is announced in a week may be due on the day after it.
    const days = [todayIso(after), addDays(todayIso(after + WEEK_MS), 1)] as const;
    const unmade = courses.flatMap((course) => unmadeSlots(course, slots, today, ...days));
    const sources = { ...input, intakeSlots: [...slots, ...unmade], careEvents: [] };
    const first = findReminders(sources, after, after + WEEK_MS).find(({ kind }) => kind !== 'repeat_1');
    if (first) return toReminderAlarm(first, settings);
  }
  return null;
}

/** Years of past intakes are passed over once. Only a cycle may be reckoned from them. */
function slotsThatMatter(
  { intakeSlots, medicationsById }: ReminderPlanInput,
  firstDay: string,
): IntakeSlot[] {
  return intakeSlots.filter(
    (slot) =>
      slot.dateIso >= firstDay ||
      slotDate(slot) >= firstDay ||
      medicationsById.get(slot.medicationId)?.schedule?.kind === 'COURSE',
  );
}

function unmadeSlots(
  course: Course,
  slots: readonly IntakeSlot[],
  today: string,
  firstDay: string,
  lastDay: string,
): IntakeSlot[] {
  if (course.endDateIso && course.endDateIso < firstDay) return [];
  const present = slots.filter((slot) => slot.medicationId === course.id);
  try {
    return planIntakes(course, present, today, firstDay, lastDay).map(({ slot }) => slot);
  } catch {
    // A damaged course must not silence the others.
    return [];
  }
}
