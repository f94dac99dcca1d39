import { daysBetween } from '@/core/dates';
import { roundToDecimals } from '@/core/numbers';
import { isVolumeUnit } from '../intakes/doseRules';
import type { Course, IntakeSlot, TitrationStep } from '../records/course';
import { recordsOf } from '../records/storedLists';
import { numberOr, positiveOr } from '../records/storedNumbers';
import { resolveCourseForDate } from './courseForDate';
import { daysOfCycle } from './scheduleFields';

/** An eighth is the smallest piece that anyone can split off. */
const SMALLEST_PLANNED_UNITS = 0.125;
const SMALLEST_LOGGED_UNITS = 0.01;
const DEFAULT_STEP_DURATION = 7;

/**
 * Gives the dose, in the course's unit, of an intake planned for the date and time.
 *
 * 1. A dose of that very time of day wins.
 * 2. Else the titration step that the date falls in; past the last step its dose holds on.
 * 3. Else the course's own dose.
 */
export function effectiveDoseForDate(course: Course, dateIso: string, timeHHmm?: string | null): number {
  return doseOf(resolveCourseForDate(course, dateIso), dateIso, timeHHmm);
}

/** Gives the dose of an intake: what was really taken, where that was recorded. */
export function resolveSlotDoseAmount(course: Course, slot: IntakeSlot): number {
  return (
    positiveOr(slot.actualDoseAmount, null) ??
    effectiveDoseForDate(course, slot.dateIso, slot.scheduledTimeIso ?? slot.oneTimeOverrideTimeIso)
  );
}

/** Gives the stock units that an intake planned for the date and time uses. */
export function effectiveUnitsForDate(course: Course, dateIso: string, timeHHmm?: string | null): number {
  const current = resolveCourseForDate(course, dateIso);
  const units = numberOr(current.unitsPerIntake, 1);
  const baseDose = positiveOr(current.doseAmount, null);
  if (baseDose === null) return units;
  const dose = doseOf(current, dateIso, timeHHmm);
  if (dose === baseDose) return units;
  // Two drops are less than an eighth of a millilitre.
  const smallest = isVolumeUnit(course.doseUnit) ? SMALLEST_LOGGED_UNITS : SMALLEST_PLANNED_UNITS;
  return Math.max(smallest, roundToDecimals(units * (dose / baseDose), 3));
}

/** Gives the stock units that an intake uses, or used when its actual dose was recorded. */
export function effectiveUnitsForSlot(
  course: Course,
  dateIso: string,
  timeHHmm: string | null | undefined,
  actualDoseAmount?: number | null,
): number {
  const actual = positiveOr(actualDoseAmount, null);
  const current = resolveCourseForDate(course, dateIso);
  if (actual === null || actual === doseOf(current, dateIso, timeHHmm)) {
    return effectiveUnitsForDate(course, dateIso, timeHHmm);
  }
  const units = positiveOr(current.unitsPerIntake, null);
  const baseDose = positiveOr(current.doseAmount, null);
  if (units === null || baseDose === null) return roundToDecimals(actual, 3);
  return Math.max(SMALLEST_LOGGED_UNITS, roundToDecimals(units * (actual / baseDose), 3));
}

/** `course` is the one in force on the date. */
function doseOf(course: Course, dateIso: string, timeHHmm: string | null | undefined): number {
  const baseDose = numberOr(course.doseAmount, 1);
  const { schedule } = course;
  if (schedule?.kind !== 'DAILY' && schedule?.kind !== 'COURSE') return baseDose;

  const doseOfTime = timeHHmm ? numberOr(schedule.slotDoses?.[timeHHmm], null) : null;
  if (doseOfTime !== null) return doseOfTime;

  const steps = recordsOf(schedule.titrationSteps);
  const day = daysBetween(course.startDateIso, dateIso);
  if (steps.length === 0 || day < 0) return baseDose;
  const cycle = Math.floor(day / daysOfCycle(schedule));
  return numberOr(stepAt(steps, day, cycle).doseAmount, baseDose);
}

/** In days, or in cycles where the step counts those. */
export function lengthOfStep({ durationValue }: TitrationStep): number {
  return Math.max(1, numberOr(durationValue, DEFAULT_STEP_DURATION));
}

/** Steps in days and steps in cycles each count from the course's start on their own. */
function stepAt(steps: readonly TitrationStep[], day: number, cycle: number): TitrationStep {
  let days = 0;
  let cycles = 0;
  for (const step of steps) {
    const duration = lengthOfStep(step);
    if (step.isCycles) {
      cycles += duration;
      if (cycle < cycles) return step;
    } else {
      days += duration;
      if (day < days) return step;
    }
  }
  return steps[steps.length - 1];
}
