import { addDays, daysBetween, nowTimeHHmm, todayIso } from '@/core/dates';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { isPlanOf, resumeWhenDue } from '@/domain/schedule/courseForDate';
import { consecutiveDates, groupSlotsByCourse, type LocalNow, planSlots } from './plannedSlots';

/** As far back as a report reaches. */
const MOST_DAYS = 90;

/** The last day for which each course has an intake, or of the pause that it is in, by its id. */
export type PlannedThrough = ReadonlyMap<string, string>;

/** To be asked of the family as it was saved: the first look at today, or a press on an alarm, plans single days. */
export function findPlannedThrough({ medications, intakeSlots }: AppSnapshot): PlannedThrough {
  const pauses = medications.flatMap(({ id, autoResumeDateIso: end }) =>
    end ? [[id, addDays(end, -1)] as const] : [],
  );
  const through = new Map(pauses);
  for (const { medicationId, dateIso } of intakeSlots)
    if (dateIso > (through.get(medicationId) ?? '')) through.set(medicationId, dateIso);
  return through;
}

/**
 * Plans the past days that nobody has planned, since the app was closed for longer than it plans ahead: what was
 * forgotten then belongs in the reports. Days of a pause or of another plan stay as they are.
 */
export function withDaysLeftOut(
  snapshot: AppSnapshot,
  plannedThrough: PlannedThrough,
  now: LocalNow = { today: todayIso(), time: nowTimeHHmm() },
): AppSnapshot {
  const slotsByCourse = groupSlotsByCourse(snapshot.intakeSlots);
  const added = snapshot.medications.flatMap((stored) => {
    const course = resumeWhenDue(stored, now.today);
    const through = plannedThrough.get(course.id);
    if (!through || course.status !== 'ACTIVE') return [];
    const slots = slotsByCourse.get(course.id) ?? [];
    const count = Math.min(MOST_DAYS, Math.max(0, daysBetween(through, now.today) - 1));
    const dates = consecutiveDates(addDays(now.today, -count), count).filter(
      (dateIso) => isPlanOf(course, dateIso) && !slots.some((slot) => slot.dateIso === dateIso),
    );
    return planSlots(course, dates, now, slots);
  });
  return added.length > 0 ? { ...snapshot, intakeSlots: [...snapshot.intakeSlots, ...added] } : snapshot;
}
