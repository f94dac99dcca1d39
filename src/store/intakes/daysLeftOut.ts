import { addDays, daysBetween, nowTimeHHmm, todayIso } from '@/core/dates';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { isPlanOf, resumeWhenDue } from '@/domain/schedule/courseForDate';
import type { StoreContext } from '../storeContext';
import { consecutiveDates, groupSlotsByCourse, planSlots } from './plannedSlots';

/** As far back as a report reaches. */
const MOST_DAYS = 90;

/**
 * Gives the family with the past days that nobody has planned, since the app was closed or lay in the background for
 * longer than it plans ahead: what was forgotten then belongs in the reports. With an account to be asked only once the
 * server has been heard: another device may have planned these days, or know of a pause.
 */
export function withDaysLeftOut({ get, memory }: Pick<StoreContext, 'get' | 'memory'>): AppSnapshot {
  const { plannedOn } = memory;
  const { snapshot } = get();
  memory.plannedOn = todayIso();
  return plannedOn ? planDaysLeftOut(snapshot, plannedOn) : snapshot;
}

/** Days of a pause or of another plan stay as they are, and those before the course was entered, whenever it began. */
function planDaysLeftOut(snapshot: AppSnapshot, firstIso: string): AppSnapshot {
  const now = { today: todayIso(), time: nowTimeHHmm() };
  const count = Math.min(MOST_DAYS, daysBetween(firstIso, now.today));
  if (count <= 0) return snapshot;
  const dates = consecutiveDates(addDays(now.today, -count), count);
  const slotsByCourse = groupSlotsByCourse(snapshot.intakeSlots);
  const added = snapshot.medications.flatMap((stored) => {
    const course = resumeWhenDue(stored, now.today);
    const slots = slotsByCourse.get(course.id) ?? [];
    const planned = new Set(slots.map(({ dateIso }) => dateIso));
    const [enteredOn] = [...planned, course.planSinceIso ?? now.today].sort();
    const leftOut = dates.filter(
      (dateIso) => dateIso >= enteredOn && isPlanOf(course, dateIso) && !planned.has(dateIso),
    );
    return planSlots(course, leftOut, now, slots);
  });
  return added.length > 0 ? { ...snapshot, intakeSlots: [...snapshot.intakeSlots, ...added] } : snapshot;
}
