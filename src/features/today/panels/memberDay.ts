import type { CoursesById } from '@/domain/intakes/dayProgress';
import { isOnlyPlanned } from '@/domain/intakes/openSlot';
import { slotDate } from '@/domain/intakes/slotMoment';
import { canViewerSeeCourse, hasAnyVisibleScheduleForViewer } from '@/domain/members/access';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';

/** How a member's day stands, in a few words. */
export type MemberDay =
  | { kind: 'private' }
  | { kind: 'missed'; count: number }
  | { kind: 'allTaken'; taken: number; total: number }
  | { kind: 'next'; time: string }
  | { kind: 'figures'; taken: number; total: number };

/** The family as the viewer sees it. */
export interface FamilyView {
  currentUser: FamilyMember | undefined;
  medications: readonly Course[];
  medsById: CoursesById;
}

/** Gives the intakes of the whole family that count on the day. */
export function slotsOnDate(slots: readonly IntakeSlot[], dateIso: string): IntakeSlot[] {
  return slots.filter((slot) => slotDate(slot) === dateIso && slot.status !== 'PRN');
}

/**
 * Sums a member's day up. The first that applies counts:
 *
 * 1. The viewer may see nothing of the member's schedule.
 * 2. Something was missed.
 * 3. All was taken.
 * 4. An intake at its planned time is still to come. One that was put off is none of these.
 */
export function summarizeMemberDay(
  member: FamilyMember,
  slotsOfDay: readonly IntakeSlot[],
  { currentUser, medications, medsById }: FamilyView,
): MemberDay {
  if (!hasAnyVisibleScheduleForViewer(currentUser, member, medications)) return { kind: 'private' };
  const slots = slotsOfDay.filter(
    (slot) =>
      slot.memberId === member.id && canViewerSeeCourse(currentUser, medsById.get(slot.medicationId), member),
  );
  const total = slots.length;
  const taken = slots.filter((slot) => slot.status === 'TAKEN').length;
  const missed = slots.filter((slot) => slot.status === 'MISSED').length;
  if (missed > 0) return { kind: 'missed', count: missed };
  if (total > 0 && taken === total) return { kind: 'allTaken', taken, total };
  const [time] = slots
    .filter(isOnlyPlanned)
    .flatMap(({ scheduledTimeIso }) => scheduledTimeIso ?? [])
    .sort();
  return time ? { kind: 'next', time } : { kind: 'figures', taken, total };
}
