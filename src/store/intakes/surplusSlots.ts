import { addDays, nowTimeHHmm, todayIso } from '@/core/dates';
import { isOnlyPlanned, isOpenSlot } from '@/domain/intakes/openSlot';
import { plannedMomentOf } from '@/domain/intakes/slotMoment';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { isPlanOf, resolveCourseForDate } from '@/domain/schedule/courseForDate';
import { distinctTimes } from '@/domain/schedule/scheduleFields';
import { findStandIns, minutesApart } from '@/domain/schedule/standInIntakes';
import { groupSlotsByCourse, type LocalNow, planMissingSlots, planSlots } from './plannedSlots';

/* Slots are made from the course as one device knew it. These are the ones that a later knowledge takes away. */

/** How far back a device that was away may have planned by an outdated course. */
const DAYS_LOOKED_BACK = 14;

/**
 * Finds the open slots, on the dates asked about, that are not asked for:
 *
 * 1. those that the course does not plan,
 * 2. those for which a taken intake stands in, unless a person has kept, moved or reopened them since, and
 * 3. those put off under a time that was changed elsewhere. Where the nearest new one has passed without an answer they
 *    stay: nobody would be reminded of that.
 */
export function findSurplusSlots(
  course: Course,
  slotsOfCourse: readonly IntakeSlot[],
  isAskedAbout: (dateIso: string) => boolean,
  now: LocalNow,
): IntakeSlot[] {
  const slots = slotsOfCourse.filter((slot) => isAskedAbout(slot.dateIso) && slot.scheduledTimeIso);
  const open = slots.filter(isOpenSlot);
  if (open.length === 0) return open;
  const planned = planSlots(course, [...new Set(open.map(({ dateIso }) => dateIso))], now, slotsOfCourse);
  const plannedMoments = new Set(planned.map(plannedMomentOf));
  const stoodInFor = new Set(
    findStandIns(planned, slots, course).flatMap((standIn) =>
      standIn.isActedOn ? [] : plannedMomentOf(standIn.planned),
    ),
  );
  const isAskedForAnew = (slot: IntakeSlot) => {
    const [successor] = planned
      .filter(({ dateIso }) => dateIso === slot.dateIso)
      .sort((a, b) => minutesApart(a, slot) - minutesApart(b, slot))
      .map(plannedMomentOf);
    if (!successor) return false;
    const isAnswered = slots.some((other) => !isOnlyPlanned(other) && plannedMomentOf(other) === successor);
    return isAnswered || stoodInFor.has(successor) || successor > `${now.today} ${now.time}`;
  };
  return open.filter((slot) => {
    const moment = plannedMomentOf(slot);
    if (plannedMoments.has(moment)) return stoodInFor.has(moment);
    return isOnlyPlanned(slot) ? !isOfMovedCycle(course, slot, now.today) : isAskedForAnew(slot);
  });
}

/** A cycle that follows the actual intakes moves with every late mark. Days that have begun stay as they were. */
function isOfMovedCycle(course: Course, { dateIso, scheduledTimeIso }: IntakeSlot, today: string): boolean {
  const { schedule, status, endDateIso } = resolveCourseForDate(course, dateIso);
  if (dateIso > today || status !== 'ACTIVE' || (endDateIso && dateIso > endDateIso)) return false;
  return (
    schedule?.kind === 'COURSE' &&
    schedule.pauseStartMode === 'FROM_ACTUAL_INTAKE' &&
    distinctTimes(schedule.times).includes(scheduledTimeIso ?? '')
  );
}

/**
 * After a synchronisation: an edit or a pause takes the open intakes away from its day on, but only those that its
 * device knew. Here the others follow.
 */
export function withoutOutdatedSlots(snapshot: AppSnapshot, now: LocalNow = localNow()): AppSnapshot {
  const slotsByCourse = groupSlotsByCourse(snapshot.intakeSlots);
  const earliest = addDays(now.today, -DAYS_LOOKED_BACK);
  const surplus = snapshot.medications.flatMap((course) => {
    const since = (course.status === 'ACTIVE' && course.planSinceIso) || now.today;
    const isAskedAbout = (dateIso: string) => dateIso >= since && dateIso >= earliest;
    return findSurplusSlots(course, slotsByCourse.get(course.id) ?? [], isAskedAbout, now);
  });
  return withSlotsChanged(snapshot, surplus);
}

/**
 * After an intake whose time is no longer planned was taken, or taken back: gives its day the open slots that the
 * course now asks for, and no others.
 */
export function withDayAsPlanned(snapshot: AppSnapshot, intake: IntakeSlot): AppSnapshot {
  const course = snapshot.medications.find(({ id }) => id === intake.medicationId);
  if (course?.status !== 'ACTIVE' || !isPlanOf(course, intake.dateIso)) return snapshot;
  const now = localNow();
  const slots = snapshot.intakeSlots.filter(({ medicationId }) => medicationId === course.id);
  const { dateIso } = intake;
  const isPlanned = planSlots(course, [dateIso], now, slots)
    .map(plannedMomentOf)
    .includes(plannedMomentOf(intake));
  if (isPlanned || !intake.scheduledTimeIso) return snapshot;
  const movedAgain = slots.filter(({ id, status }) => id === intake.id && status === 'SNOOZED');
  return withSlotsChanged(
    snapshot,
    [...movedAgain, ...findSurplusSlots(course, slots, (other) => other === dateIso, now)],
    planMissingSlots(course, [dateIso], now, slots),
  );
}

function withSlotsChanged(
  snapshot: AppSnapshot,
  dropped: IntakeSlot[],
  added: IntakeSlot[] = [],
): AppSnapshot {
  if (dropped.length + added.length === 0) return snapshot;
  const gone = new Set(dropped);
  return { ...snapshot, intakeSlots: [...snapshot.intakeSlots.filter((slot) => !gone.has(slot)), ...added] };
}

function localNow(): LocalNow {
  return { today: todayIso(), time: nowTimeHHmm() };
}
