import { formatShortDateLocalized, timeToMinutes } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { formatDecimalLocalized } from '@/core/numbers';
import type { TextKey } from '@/core/textKeys';
import { type TextOptions, tCore } from '@/core/texts';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { slotTime } from '@/domain/intakes/slotMoment';
import { canViewerSeeCourse, hasAnyVisibleScheduleForViewer } from '@/domain/members/access';
import { isSlotOverdueNow } from '@/domain/members/familyCare';
import type { CareEvent } from '@/domain/records/care';
import type { IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import { latestWeight } from '../latestWeight';
import type { FamilyView } from './familyView';

export interface TodaySummary {
  text: string;
  tone: 'success' | 'error' | 'muted';
}

type Say = (key: TextKey<'family'>, options?: TextOptions<'family'>) => string;

/**
 * Sums a member's day up in one line.
 *
 * 1. Of a member whose schedule is private the line says no more than that.
 * 2. A pet's line joins its weight, its next medicine (else the number of its courses) and its next care event.
 * 3. A person's line names what was missed, else what is overdue, else what was taken, else what is planned.
 */
export function summarizeToday(member: FamilyMember, family: FamilyView, locale: LocaleCode): TodaySummary {
  const say: Say = (key, options) => tCore(key, { ...options, ns: 'family', lng: locale });
  const { viewer, courses, coursesById } = family;
  if (!hasAnyVisibleScheduleForViewer(viewer, member, courses)) {
    return { text: say('tab.summary.privateHidden'), tone: 'muted' };
  }
  const slots = family.slotsToday.filter(
    (slot) =>
      slot.memberId === member.id && canViewerSeeCourse(viewer, coursesById.get(slot.medicationId), member),
  );
  const activeCourses = courses.filter(
    (course) =>
      course.memberId === member.id &&
      courseStatusOn(course, family.today) === 'ACTIVE' &&
      canViewerSeeCourse(viewer, course, member),
  ).length;
  return member.role === 'PET_NO_DEVICE'
    ? { text: petLine(member, family, slots, activeCourses, locale, say), tone: 'muted' }
    : personLine(family, slots, activeCourses, say);
}

function personLine(
  { today, now }: FamilyView,
  slots: readonly IntakeSlot[],
  activeCourses: number,
  say: Say,
): TodaySummary {
  const total = slots.length;
  const missed = slots.filter((slot) => slot.status === 'MISSED');
  const taken = slots.filter((slot) => slot.status === 'TAKEN').length;
  if (missed[0]) {
    const figures = { total, missed: missed.length };
    const time = slotTime(missed[0]);
    const text = time
      ? say('tab.summary.todayMissedAt', { ...figures, time })
      : say('tab.summary.todayMissed', figures);
    return { text, tone: 'error' };
  }
  const overdue = slots.filter((slot) => isSlotOverdueNow(slot, today, timeToMinutes(now)));
  if (overdue[0]) {
    const figures = { time: slotTime(overdue[0]), count: overdue.length };
    return { text: say('tab.pulse.pendingAt', figures), tone: 'error' };
  }
  if (taken > 0) return { text: say('tab.summary.todayOnTrack', { taken, total }), tone: 'success' };
  if (total > 0) return { text: say('tab.summary.todayScheduled', { count: total }), tone: 'muted' };
  return {
    text:
      activeCourses > 0
        ? say('tab.summary.activeCoursesCount', { count: activeCourses })
        : say('tab.summary.noIntakesToday'),
    tone: 'muted',
  };
}

function petLine(
  pet: FamilyMember,
  { weightRecords, careEvents }: FamilyView,
  slots: readonly IntakeSlot[],
  activeCourses: number,
  locale: LocaleCode,
  say: Say,
): string {
  const parts: string[] = [];
  const weight = latestWeight(weightRecords, pet.id);
  if (weight) {
    parts.push(say('tab.summary.petWeight', { weight: formatDecimalLocalized(weight.weightKg, 2, locale) }));
  }
  // What was given is not announced: somebody would give it again.
  const [time] = slots.filter(isOpenSlot).map(slotTime).sort();
  if (time) {
    parts.push(say('tab.summary.petMedAt', { time }));
  } else if (activeCourses > 0) {
    parts.push(say('tab.summary.petCoursesCount', { count: activeCourses }));
  }
  const event = nextCareEvent(careEvents, pet.id);
  if (event) {
    const date = formatShortDateLocalized(event.dateIso, locale);
    parts.push(say('tab.summary.petCareAt', { date }));
  }
  return parts.join(' · ') || say('tab.summary.petFallback');
}

/** What is overdue comes first. */
function nextCareEvent(events: readonly CareEvent[], memberId: string): CareEvent | undefined {
  let next: CareEvent | undefined;
  for (const event of events) {
    const isOpen = event.memberId === memberId && event.status === 'SCHEDULED';
    if (isOpen && !(next && event.dateIso >= next.dateIso)) next = event;
  }
  return next;
}
