import { addDays, timeToMinutes, weekDatesAround } from '@/core/dates';
import type { CoursesById, DayProgress } from '@/domain/intakes/dayProgress';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import { canViewerSeeCourse } from '@/domain/members/access';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { compareTexts } from '@/domain/records/storedTexts';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import type { DaySections, MembersById } from './todayTypes';

/** Whose day is shown, and who looks at it. */
export interface DayAudience {
  currentUser: FamilyMember | undefined;
  shownMemberIds: ReadonlySet<string>;
  medsById: CoursesById;
  membersById: MembersById;
}

const NOON = 12 * 60;
const EVENING = 18 * 60;
const AFTER_ALL_TIMED = '23:59';
/** Only newer versions write it. */
const CANCELLED: string = 'CANCELLED';

/**
 * Gives the few slots that a day's screen looks at, of the years that a family keeps: those of the day's week, and of the
 * date to which an as-needed intake belongs and the one before. A moved slot has two dates, of which either will do.
 */
export function listNearSlots(
  slots: readonly IntakeSlot[],
  dateIso: string,
  prnDateIso: string,
): IntakeSlot[] {
  const dates = new Set([...weekDatesAround(dateIso), dateIso, prnDateIso, addDays(prnDateIso, -1)]);
  return slots.filter(
    (slot) =>
      dates.has(slot.dateIso) || (slot.oneTimeOverrideDateIso && dates.has(slot.oneTimeOverrideDateIso)),
  );
}

/**
 * Gives the day's intakes in the order of their times.
 *
 * 1. A moved intake belongs to the day that it was moved to.
 * 2. What is still open counts only while its course is active. What was taken or missed stays, even when
 *    its course has been deleted.
 * 3. Nobody sees a course that its owner keeps private.
 */
export function listDaySlots(
  slots: readonly IntakeSlot[],
  dateIso: string,
  { currentUser, shownMemberIds, medsById, membersById }: DayAudience,
): IntakeSlot[] {
  const isShown = (slot: IntakeSlot) => {
    const course = medsById.get(slot.medicationId);
    const isOpen = isOpenSlot(slot);
    if (!course) return !isOpen;
    if (isOpen && course.status !== 'ACTIVE') return false;
    return canViewerSeeCourse(currentUser, course, membersById.get(slot.memberId));
  };
  return slots
    .filter((slot) => slotDate(slot) === dateIso && shownMemberIds.has(slot.memberId) && isShown(slot))
    .sort((a, b) => compareTexts(sortTime(a), sortTime(b)));
}

export function groupDaySlots(daySlots: readonly IntakeSlot[]): DaySections {
  const sections: DaySections = { morning: [], afternoon: [], evening: [] };
  for (const slot of daySlots) {
    const time = slotTime(slot);
    if (!time || slot.status === 'PRN') continue;
    const minutes = timeToMinutes(time);
    if (minutes < NOON) sections.morning.push(slot);
    else if (minutes < EVENING) sections.afternoon.push(slot);
    else sections.evening.push(slot);
  }
  return sections;
}

/** The courses taken as needed that have begun, until their last day. Doses from before the first can be entered. */
export function listPrnCourses(
  courses: readonly Course[],
  dateIso: string,
  today: string,
  { currentUser, shownMemberIds, membersById }: DayAudience,
): Course[] {
  return courses.filter(
    (course) =>
      course.schedule?.kind === 'PRN' &&
      courseStatusOn(course, dateIso) === 'ACTIVE' &&
      !(course.startDateIso > today) &&
      shownMemberIds.has(course.memberId) &&
      canViewerSeeCourse(currentUser, course, membersById.get(course.memberId)),
  );
}

/** Gives the day's events, what is done at the end. What was never done gathers on today. */
export function listDayCareEvents(
  events: readonly CareEvent[],
  dateIso: string,
  today: string,
  shownMemberIds: ReadonlySet<string>,
): CareEvent[] {
  const isOfDay = (event: CareEvent) =>
    event.dateIso === dateIso || (dateIso === today && event.status === 'SCHEDULED' && event.dateIso < today);
  return events
    .filter((event) => event.status !== CANCELLED && shownMemberIds.has(event.memberId) && isOfDay(event))
    .sort(
      (a, b) =>
        Number(a.status === 'DONE') - Number(b.status === 'DONE') || compareTexts(momentOf(a), momentOf(b)),
    );
}

/** Gives the intake to put in front of the user. On another day than today an overdue one will do as well. */
export function findNextSlot(
  daySlots: readonly IntakeSlot[],
  { nextSlotId }: DayProgress,
): IntakeSlot | null {
  const next =
    nextSlotId === null ? daySlots.find(isOpenSlot) : daySlots.find((slot) => slot.id === nextSlotId);
  return next ?? null;
}

/** Gives the chosen intake while the day has it, else the next one, else the first. */
export function findInspectedSlot(
  chosenId: string | null,
  daySlots: readonly IntakeSlot[],
  nextSlot: IntakeSlot | null,
): IntakeSlot | null {
  return daySlots.find((slot) => slot.id === chosenId) ?? nextSlot ?? daySlots[0] ?? null;
}

function sortTime(slot: IntakeSlot): string {
  return slotTime(slot) || AFTER_ALL_TIMED;
}

function momentOf({ dateIso, timeIso }: CareEvent): string {
  return `${dateIso} ${timeIso}`;
}
