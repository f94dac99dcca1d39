import { addDays, daysBetween } from '@/core/dates';
import type { CycleSchedule, IntakeSlot } from '../records/course';
import { cycleOf } from './scheduleFields';

/**
 * Tells whether the date is a taking day of a schedule of taking days and pauses.
 *
 * Cycles follow each other as planned, unless the pause is reckoned from actual intakes. Then it begins the
 * day after the last intake taken on the cycle's planned days, so a cycle whose last days were skipped rests
 * early and the next one starts early. That needs the course's taken slots; without any, the plan holds.
 *
 * `today` keeps a cycle that still runs whole: its last days are still to come, not skipped. Without it every
 * cycle counts as over.
 */
export function isCourseTakingDay(
  schedule: CycleSchedule,
  startDateIso: string,
  dateIso: string,
  takenSlots: readonly IntakeSlot[] = [],
  today?: string,
): boolean {
  const day = daysBetween(startDateIso, dateIso);
  if (day < 0) return false;
  const { take, pause } = cycleOf(schedule);
  const cycleLimit =
    typeof schedule.repeatCount === 'number' ? schedule.repeatCount : Number.POSITIVE_INFINITY;

  // Without a pause there is nothing that an early last intake could bring forward.
  const intakeDates =
    schedule.pauseStartMode === 'FROM_ACTUAL_INTAKE' && pause > 0 ? datesTaken(takenSlots, startDateIso) : [];
  if (intakeDates.length === 0) {
    const cycle = take + pause;
    return Math.floor(day / cycle) < cycleLimit && day % cycle < take;
  }

  // Days count from the course's start; only the intakes are looked up by date.
  let cycleStart = 0;
  let passed = 0;
  for (let cycles = 0; cycles < cycleLimit; cycles++) {
    const plannedEnd = cycleStart + take - 1;
    if (day <= plannedEnd) return true;

    const plannedEndIso = addDays(startDateIso, plannedEnd);
    while (passed < intakeDates.length && intakeDates[passed] <= plannedEndIso) passed++;
    const isOver = today === undefined || plannedEndIso < today;
    const latestIntake = isOver && passed > 0 ? daysBetween(startDateIso, intakeDates[passed - 1]) : -1;
    // An intake before the cycle's start belongs to the pause before it, or to an earlier cycle.
    const lastTaken = latestIntake >= cycleStart ? latestIntake : plannedEnd;

    const pauseEnd = lastTaken + pause;
    if (day <= pauseEnd) return false;
    cycleStart = Math.max(plannedEnd, pauseEnd) + 1;
  }
  return false;
}

function datesTaken(slots: readonly IntakeSlot[], startDateIso: string): string[] {
  return slots
    .filter((slot) => slot.status === 'TAKEN' && slot.dateIso >= startDateIso)
    .map((slot) => slot.dateIso)
    .sort();
}
