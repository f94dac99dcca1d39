import { daysBetween } from '@/core/dates';
import type { CycleSchedule, IntakeSlot } from '../records/course';
import { cycleOf } from './scheduleFields';

const DAY_MS = 86_400_000;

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
  const followsIntakes = schedule.pauseStartMode === 'FROM_ACTUAL_INTAKE' && pause > 0;
  const intakeDays = followsIntakes ? daysTaken(takenSlots, startDateIso) : [];
  if (intakeDays.length === 0) {
    const cycle = take + pause;
    return Math.floor(day / cycle) < cycleLimit && day % cycle < take;
  }

  const lastPastDay = today === undefined ? Number.POSITIVE_INFINITY : daysBetween(startDateIso, today) - 1;
  let cycleStart = 0;
  let passed = 0;
  for (let cycles = 0; cycles < cycleLimit; cycles++) {
    const plannedEnd = cycleStart + take - 1;
    if (day <= plannedEnd) return true;

    while (intakeDays[passed] <= plannedEnd) passed++;
    const latestIntake = intakeDays[passed - 1] ?? -1;
    // An intake before the cycle's start belongs to the pause before it, or to an earlier cycle.
    const isCutShort = latestIntake >= cycleStart && plannedEnd <= lastPastDay;
    const pauseEnd = (isCutShort ? latestIntake : plannedEnd) + pause;
    if (day <= pauseEnd) return false;
    cycleStart = Math.max(plannedEnd, pauseEnd) + 1;
  }
  return false;
}

/**
 * A week is planned day by day from the same list of slots, which may hold years. It is read only once, as
 * lists are replaced and never changed in place.
 */
const daysReadFrom = new WeakMap<readonly IntakeSlot[], { startDateIso: string; days: readonly number[] }>();

/** Gives the days of the course (0 is its first) on which something was taken, in order. */
function daysTaken(slots: readonly IntakeSlot[], startDateIso: string): readonly number[] {
  const known = daysReadFrom.get(slots);
  if (known && known.startDateIso === startDateIso) return known.days;
  // The engine's own reading of a date is many times faster than one that checks it, and a damaged date
  // drops out as no number.
  const start = Date.parse(startDateIso);
  const days = slots
    .filter((slot) => slot.status === 'TAKEN')
    .map((slot) => (Date.parse(slot.dateIso) - start) / DAY_MS)
    .filter((day) => day >= 0)
    .sort((a, b) => a - b);
  daysReadFrom.set(slots, { startDateIso, days });
  return days;
}
