import { calculateDayIndicator, type DayIndicator } from '@/domain/intakes/dayProgress';
import { slotDate } from '@/domain/intakes/slotMoment';
import { canViewerSeeCourse } from '@/domain/members/access';
import type { IntakeSlot } from '@/domain/records/course';
import type { DayAudience } from '../todayDay';

/**
 * Sums up each of the dates for the shown members.
 *
 * Unlike the day's list, this counts what is still open of courses that are paused, ended or deleted.
 */
export function weekIndicators(
  dates: readonly string[],
  slots: readonly IntakeSlot[],
  { currentUser, shownMemberIds, medsById, membersById }: DayAudience,
): DayIndicator[] {
  const slotsOf = new Map<string, IntakeSlot[]>(dates.map((date) => [date, []]));
  for (const slot of slots) {
    const ofDay = slotsOf.get(slotDate(slot));
    if (!ofDay || !shownMemberIds.has(slot.memberId)) continue;
    const course = medsById.get(slot.medicationId);
    if (!course || canViewerSeeCourse(currentUser, course, membersById.get(slot.memberId))) ofDay.push(slot);
  }
  return dates.map((date) => calculateDayIndicator(slotsOf.get(date) ?? [], medsById));
}
