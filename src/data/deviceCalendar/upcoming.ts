import { isValidIsoDate } from '@/core/dates';
import { readClockTime } from '@/domain/intakes/clockTimes';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import { canViewerSeeCourse } from '@/domain/members/access';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { AppSnapshot } from '@/domain/records/snapshot';

/*
 * What of a family's schedule goes into a calendar. A record whose date or time is none is left out: with it, calendars
 * would refuse the others as well.
 */

export const CARE_EVENT_MINUTES = 30;
export const INTAKE_MINUTES = 15;
const DEFAULT_CARE_EVENT_TIME = '10:00';

export interface UpcomingIntake {
  slot: IntakeSlot;
  course: Course;
  member: FamilyMember;
  dateIso: string;
  timeHHmm: string;
}

export interface UpcomingCareEvent {
  event: CareEvent;
  /** The member may be unknown. */
  member: FamilyMember | undefined;
  dateIso: string;
  timeHHmm: string;
}

type Schedule = Pick<AppSnapshot, 'members' | 'medications' | 'intakeSlots'>;

/**
 * Gives the open intakes from today on in the order in which they are due: of active courses that the viewer may see, of
 * members who are not archived. As-needed intakes have no time to be due at.
 */
export function listUpcomingIntakes(
  { members, medications, intakeSlots }: Schedule,
  viewer: FamilyMember | null | undefined,
  today: string,
): UpcomingIntake[] {
  const coursesById = new Map(medications.map((course) => [course.id, course]));
  const membersById = new Map(members.map((member) => [member.id, member]));
  return intakeSlots
    .flatMap((slot) => {
      const dateIso = slotDate(slot);
      if (!slot.scheduledTimeIso || !isOpenSlot(slot) || dateIso < today) return [];
      const course = coursesById.get(slot.medicationId);
      const member = membersById.get(slot.memberId);
      if (course?.status !== 'ACTIVE' || !member || member.isArchived) return [];
      if (!canViewerSeeCourse(viewer, course, member)) return [];
      const timeHHmm = readClockTime(slotTime(slot));
      return timeHHmm && isValidIsoDate(dateIso) ? { slot, course, member, dateIso, timeHHmm } : [];
    })
    .sort((a, b) => Number(momentOf(a) > momentOf(b)) - Number(momentOf(a) < momentOf(b)));
}

/** Gives the planned care events from today on, in their own order. */
export function listUpcomingCareEvents(
  { members, careEvents }: Pick<AppSnapshot, 'members' | 'careEvents'>,
  today: string,
): UpcomingCareEvent[] {
  const membersById = new Map(members.map((member) => [member.id, member]));
  return careEvents.flatMap((event) => {
    const { dateIso, memberId, status } = event;
    const member = membersById.get(memberId);
    if (status !== 'SCHEDULED' || dateIso < today || !isValidIsoDate(dateIso) || member?.isArchived)
      return [];
    return { event, member, dateIso, timeHHmm: careEventTime(event) };
  });
}

export function careEventTime({ timeIso }: Pick<CareEvent, 'timeIso'>): string {
  return readClockTime(timeIso) ?? DEFAULT_CARE_EVENT_TIME;
}

function momentOf({ dateIso, timeHHmm }: UpcomingIntake): string {
  return `${dateIso} ${timeHHmm}`;
}
