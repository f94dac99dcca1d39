import { nowTimeHHmm, todayIso } from '@/core/dates';
import { reconcileCabinetActiveConsumers } from '@/domain/cabinet/links';
import { changeEach } from '@/domain/change';
import { computeDailyConsumption } from '@/domain/consumption';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resolveCourseForDate, resumeWhenDue } from '@/domain/schedule/courseForDate';
import {
  consecutiveDates,
  groupSlotsByCourse,
  type LocalNow,
  plannedMomentOf,
  planSlots,
  withoutPresent,
} from './plannedSlots';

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
 * 3. Slots that are there stay as they are. Only where pauses are reckoned from the actual intakes, skipped
 *    last days move what follows: there, open slots after today go when they are no longer planned.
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
  let promotedCount = 0;
  const medications = changeEach(snapshot.medications, (course) => {
    const resumed = resumeWhenDue(course, today);
    const promoted = promoteWhenDue(resumed, today);
    if (resumed !== course) resumedCount += 1;
    if (promoted !== resumed) promotedCount += 1;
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
    const planned = planSlots(course, dates, now, slots);
    for (const slot of withoutPresent(planned, slots)) added.push(slot);
    for (const slot of findMovedOn(course, dates, planned, slots)) dropped.add(slot);
  }

  const counts = { addedCount: added.length, droppedCount: dropped.size, resumedCount, promotedCount };
  if (added.length + dropped.size + changedCourseIds.length === 0) {
    return { snapshot, ...counts, changedCourseIds };
  }
  const kept =
    dropped.size > 0 ? snapshot.intakeSlots.filter((slot) => !dropped.has(slot)) : snapshot.intakeSlots;
  return {
    snapshot: {
      ...snapshot,
      medications,
      cabinetMedicines:
        changedCourseIds.length > 0
          ? reconcileCabinetActiveConsumers(snapshot.cabinetMedicines, medications)
          : snapshot.cabinetMedicines,
      intakeSlots: [...kept, ...added],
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

/** Finds the open slots after today that the plan no longer has, because earlier intakes were skipped. */
function findMovedOn(
  course: Course,
  [today, ...laterDates]: readonly string[],
  planned: readonly IntakeSlot[],
  slotsOfCourse: readonly IntakeSlot[],
): IntakeSlot[] {
  const moving = laterDates.filter((dateIso) => {
    const { schedule } = resolveCourseForDate(course, dateIso);
    return schedule?.kind === 'COURSE' && schedule.pauseStartMode === 'FROM_ACTUAL_INTAKE';
  });
  if (moving.length === 0) return [];
  const plannedMoments = new Set(planned.map(plannedMomentOf));
  return slotsOfCourse.filter(
    (slot) =>
      slot.dateIso > today &&
      (slot.status === 'UPCOMING' || slot.status === 'DUE') &&
      moving.includes(slot.dateIso) &&
      !plannedMoments.has(plannedMomentOf(slot)),
  );
}
