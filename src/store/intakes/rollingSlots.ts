import { addDays, nowTimeHHmm, todayIso } from '@/core/dates';
import { computeDailyConsumption } from '@/domain/cabinet/consumption';
import { reconcileCabinetActiveConsumers } from '@/domain/cabinet/links';
import { changeEach } from '@/domain/records/change';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resolveCourseForDate, resumeWhenDue } from '@/domain/schedule/courseForDate';
import { withFormerDose } from './formerDose';
import {
  consecutiveDates,
  groupSlotsByCourse,
  type LocalNow,
  planSlots,
  withoutPresent,
} from './plannedSlots';
import { findSurplusSlots } from './surplusSlots';

/** Slots are planned for today and the week after it. */
export const PLANNED_DAYS = 8;
const MOST_DAYS = 14;

export interface RollingSlotsResult {
  /** The snapshot that was given, when nothing changed. */
  snapshot: AppSnapshot;
  addedCount: number;
  droppedCount: number;
  /** Paused courses whose day to go on has come. */
  resumedCount: number;
  /** Courses whose pending change has taken effect. */
  promotedCount: number;
  /** Both kinds, each course once. */
  changedCourseIds: string[];
}

/**
 * Rolls the planned intakes forward.
 *
 * 1. Paused courses go on and pending changes take effect when their day has come.
 * 2. Every active course gets the slots of the coming days that it lacks.
 * 3. Its open slots after today go when it no longer plans them: they were made by a device that did not know of
 *    an edit yet, or skipped last days have moved the next cycle. One that a person moved stays.
 */
export function extendSnapshotRollingSlots(
  snapshot: AppSnapshot,
  today: string = todayIso(),
  days: number = PLANNED_DAYS,
  time: string = nowTimeHHmm(),
): RollingSlotsResult {
  const now: LocalNow = { today, time };
  const changedCourseIds: string[] = [];
  let resumedCount = 0;
  const beforePromotion = new Map<string, Course>();
  const medications = changeEach(snapshot.medications, (course) => {
    const resumed = resumeWhenDue(course, today);
    const promoted = promoteWhenDue(resumed, today);
    if (resumed !== course) resumedCount += 1;
    if (promoted !== resumed) beforePromotion.set(course.id, course);
    if (promoted !== course) changedCourseIds.push(course.id);
    return promoted;
  });

  const dates = consecutiveDates(today, Math.min(MOST_DAYS, Math.max(1, Math.trunc(days))));
  const slotsByCourse = groupSlotsByCourse(snapshot.intakeSlots);
  const added: IntakeSlot[] = [];
  const dropped = new Set<IntakeSlot>();
  for (const course of medications) {
    if (course.status !== 'ACTIVE') continue;
    const slots = slotsByCourse.get(course.id) ?? [];
    const plan = planSlots(course, dates, now, slots);
    const planned = keepsToday(course, slots, plan, today)
      ? plan.filter(({ dateIso }) => dateIso > today)
      : plan;
    const coming = slots.filter(({ dateIso }) => dateIso >= today);
    for (const slot of withoutPresent(planned, coming, course)) added.push(slot);
    // Nearly always each slot is one of the plan's own, and the days need no second planning.
    if (isAllPlanned(coming, planned)) continue;
    for (const slot of findSurplusSlots(course, slots, (dateIso) => dateIso > today, now)) dropped.add(slot);
  }

  const promotedCount = beforePromotion.size;
  const counts = { addedCount: added.length, droppedCount: dropped.size, resumedCount, promotedCount };
  if (added.length + dropped.size + changedCourseIds.length === 0) {
    return { snapshot, ...counts, changedCourseIds };
  }
  const left =
    dropped.size > 0 ? snapshot.intakeSlots.filter((slot) => !dropped.has(slot)) : snapshot.intakeSlots;
  const slots = [...left, ...added];
  return {
    snapshot: {
      ...snapshot,
      medications,
      cabinetMedicines:
        changedCourseIds.length > 0
          ? reconcileCabinetActiveConsumers(snapshot.cabinetMedicines, medications)
          : snapshot.cabinetMedicines,
      intakeSlots:
        promotedCount > 0
          ? slots.map((slot) => withFormerDose(slot, beforePromotion.get(slot.medicationId)))
          : slots,
    },
    ...counts,
    changedCourseIds,
  };
}

function promoteWhenDue(course: Course, today: string): Course {
  const update = course.pendingUpdate;
  if (!update?.effectiveDateIso || update.effectiveDateIso > today) return course;
  const current = resolveCourseForDate(course, today);
  const { schedule, unitsPerIntake, doseAmount } = current;
  return {
    ...current,
    planSinceIso: update.effectiveDateIso,
    dailyConsumption: computeDailyConsumption(schedule, unitsPerIntake, doseAmount) ?? null,
  };
}

/**
 * Tells whether today keeps the intakes that it has, as a change or the end of a pause has taken effect where tomorrow had
 * begun already. Whoever resumed the course there means at once: what the pause has taken away from today comes back.
 *
 * Only today: a clock that runs days ahead must not take away the days between.
 */
function keepsToday(
  { planSinceIso, resumedOnIso }: Course,
  slots: readonly IntakeSlot[],
  plan: readonly IntakeSlot[],
  today: string,
): boolean {
  const tomorrow = addDays(today, 1);
  const countToday = (some: readonly IntakeSlot[]) => some.filter(({ dateIso }) => dateIso === today).length;
  return planSinceIso === tomorrow && (resumedOnIso !== tomorrow || countToday(slots) >= countToday(plan));
}

function isAllPlanned(slots: readonly IntakeSlot[], planned: readonly IntakeSlot[]): boolean {
  return slots.every(({ dateIso, scheduledTimeIso }) =>
    planned.some((slot) => slot.dateIso === dateIso && slot.scheduledTimeIso === scheduledTimeIso),
  );
}
