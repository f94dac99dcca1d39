import { addDays, nowTimeHHmm, timeToMinutes } from '@/core/dates';
import { tCore } from '@/core/texts';
import { isAsNeededOffer } from '../intakes/openSlot';
import { slotDate, slotTime } from '../intakes/slotMoment';
import type { CareEvent } from '../records/care';
import type { IntakeSlot } from '../records/course';
import type { FamilyMember } from '../records/member';
import type { AppSnapshot } from '../records/snapshot';
import { compareTexts } from '../records/storedTexts';
import { canViewerRemindTarget, canViewerSeeCourse, hasAnyVisibleScheduleForViewer } from './access';

/** An intake may be this late before it asks for attention. */
const GRACE_MINUTES = 15;
const UPCOMING_DAYS = 7;
const MAX_UPCOMING_EVENTS = 5;

export interface MemberCareStats {
  total: number;
  taken: number;
  /** Neither taken nor missed, overdue ones included. */
  remaining: number;
  overdue: number;
  missed: number;
}

export interface FamilyAttentionItem {
  member: FamilyMember;
  overdueCount: number;
  missedCount: number;
  /** The member's first intake that is overdue or missed. */
  slotId: string;
  medicationName: string;
  /** "HH:mm", or "" for an intake without a time. */
  scheduledTime: string;
  canNudge: boolean;
}

export interface UpcomingCareEventEntry {
  event: CareEvent;
  member: FamilyMember;
  isToday: boolean;
  isTomorrow: boolean;
}

export interface FamilyCareSummary {
  totalSlotsToday: number;
  takenSlotsToday: number;
  remainingSlotsToday: number;
  /** Missed ones included. */
  overdueSlotsToday: number;
  /** From 0 to 1, which also stands for a day without intakes. */
  progressRatio: number;
  /** Every active member has an entry. */
  memberStatsById: Record<string, MemberCareStats>;
  attentionItems: FamilyAttentionItem[];
  upcomingCareEvents: UpcomingCareEventEntry[];
}

/** Sums up the family's day as far as the viewer may see it, and the care events of the coming week. */
export function computeFamilyOrvane(
  snapshot: AppSnapshot,
  viewer: FamilyMember | null | undefined,
  todayIso: string,
  timeHHmm = nowTimeHHmm(),
): FamilyCareSummary {
  const members = snapshot.members.filter((member) => !member.isArchived);
  const membersById = new Map(members.map((member) => [member.id, member]));
  const coursesById = new Map(snapshot.medications.map((course) => [course.id, course]));
  const currentMinute = timeToMinutes(timeHHmm);

  const statsById = new Map(members.map((member) => [member.id, noIntakes()]));
  const attentionSlots = new Map<string, IntakeSlot>();
  for (const slot of snapshot.intakeSlots) {
    if (!isDoseOfDay(slot, todayIso)) continue;
    const member = membersById.get(slot.memberId);
    const stats = statsById.get(slot.memberId);
    if (!member || !stats || !canViewerSeeCourse(viewer, coursesById.get(slot.medicationId), member))
      continue;

    const isOverdue = isSlotOverdueNow(slot, todayIso, currentMinute);
    countSlot(stats, slot, isOverdue);
    if ((isOverdue || slot.status === 'MISSED') && !attentionSlots.has(member.id)) {
      attentionSlots.set(member.id, slot);
    }
  }

  const total = sumUp([...statsById.values()]);
  return {
    totalSlotsToday: total.total,
    takenSlotsToday: total.taken,
    remainingSlotsToday: total.remaining,
    overdueSlotsToday: total.overdue + total.missed,
    progressRatio: total.total === 0 ? 1 : total.taken / total.total,
    memberStatsById: Object.fromEntries(statsById),
    attentionItems: members.flatMap((member) => {
      const slot = attentionSlots.get(member.id);
      const stats = statsById.get(member.id);
      if (!slot || !stats) return [];
      return {
        member,
        overdueCount: stats.overdue,
        missedCount: stats.missed,
        slotId: slot.id,
        medicationName: coursesById.get(slot.medicationId)?.name || tCore('defaults.medicine'),
        scheduledTime: slotTime(slot) ?? '',
        canNudge: canViewerRemindTarget(viewer, member, snapshot.medications),
      };
    }),
    upcomingCareEvents: findUpcomingCareEvents(snapshot, viewer, membersById, todayIso),
  };
}

/** A moved intake belongs to the day that it was moved to. */
export function isDoseOfDay(slot: IntakeSlot, dateIso: string): boolean {
  return slotDate(slot) === dateIso && !isAsNeededOffer(slot);
}

/** Whether an intake that is still open should have been taken by now. */
export function isSlotOverdueNow(slot: IntakeSlot, todayIso: string, currentMinute: number): boolean {
  if (slot.status === 'TAKEN' || slot.status === 'MISSED' || slot.status === 'PRN') return false;
  const date = slotDate(slot);
  if (date !== todayIso) return date < todayIso;
  const time = slotTime(slot);
  return time !== null && timeToMinutes(time) + GRACE_MINUTES <= currentMinute;
}

function noIntakes(): MemberCareStats {
  return { total: 0, taken: 0, remaining: 0, overdue: 0, missed: 0 };
}

function countSlot(stats: MemberCareStats, slot: IntakeSlot, isOverdue: boolean): void {
  stats.total++;
  if (slot.status === 'TAKEN') stats.taken++;
  else if (slot.status === 'MISSED') stats.missed++;
  else stats.remaining++;
  if (isOverdue) stats.overdue++;
}

function sumUp(all: readonly MemberCareStats[]): MemberCareStats {
  const sum = noIntakes();
  for (const stats of all) {
    sum.total += stats.total;
    sum.taken += stats.taken;
    sum.remaining += stats.remaining;
    sum.overdue += stats.overdue;
    sum.missed += stats.missed;
  }
  return sum;
}

/** Pets' events are everyone's, even where a pet takes nothing. */
function findUpcomingCareEvents(
  snapshot: AppSnapshot,
  viewer: FamilyMember | null | undefined,
  membersById: ReadonlyMap<string, FamilyMember>,
  todayIso: string,
): UpcomingCareEventEntry[] {
  const tomorrow = addDays(todayIso, 1);
  const horizon = addDays(todayIso, UPCOMING_DAYS);
  return snapshot.careEvents
    .flatMap((event) => {
      const member = membersById.get(event.memberId);
      const isComing = event.status === 'SCHEDULED' && event.dateIso >= todayIso && event.dateIso <= horizon;
      if (!member || !isComing) return [];
      const isVisible =
        member.role === 'PET_NO_DEVICE' ||
        hasAnyVisibleScheduleForViewer(viewer, member, snapshot.medications);
      return isVisible
        ? { event, member, isToday: event.dateIso === todayIso, isTomorrow: event.dateIso === tomorrow }
        : [];
    })
    .sort((a, b) => compareTexts(momentOf(a.event), momentOf(b.event)))
    .slice(0, MAX_UPCOMING_EVENTS);
}

function momentOf(event: CareEvent): string {
  return `${event.dateIso} ${event.timeIso ?? ''}`;
}
