import { addDays, daysBetween } from '@/core/dates';
import type { Course, IntakeSlot, TitrationStep } from '@/domain/records/course';
import { lengthOfStep } from '@/domain/schedule/doses';
import { findNextIntake } from '@/domain/schedule/nextIntake';
import { daysOfCycle } from '@/domain/schedule/scheduleFields';
import { isSameDose, storedStages } from '../detail/typedDose';

/** Days of the course, counted from 1. */
export interface StageDays {
  start: number;
  end: number;
}

/** Gives the days of each stage. Stages that count cycles have none: the two kinds run beside each other. */
export function stageDays(steps: readonly TitrationStep[]): Array<StageDays | null> {
  let end = 0;
  return steps.map(({ durationValue, isCycles }) => {
    if (isCycles) return null;
    const start = end + 1;
    end += durationValue;
    return { start, end };
  });
}

/**
 * Gives the day from which an edit of the stages counts: that of the next intake. "Five days" are five doses, also when
 * they are entered after today's has been taken, or in a pause.
 */
export function stagesBeginOn(course: Course, slots: readonly IntakeSlot[], today: string): string {
  if (course.startDateIso > today) return course.startDateIso;
  const goesOnIso = (course.status === 'PAUSED' && course.autoResumeDateIso) || today;
  const from = goesOnIso > today ? goesOnIso : today;
  // Also after the course's last day, which longer stages put off.
  const running: Course = { ...course, status: 'ACTIVE', endDateIso: null };
  return findNextIntake(running, slots, from, '00:00')?.dateIso ?? from;
}

/**
 * Parts a course's stages at a date: those that have passed, and those still to come with what is left of the running one.
 *
 * 1. The days of a course without stages have passed at its own dose.
 * 2. The last stage holds on, so it is always still to come.
 * 3. A cycle that has begun is still to come. Stages in days and in cycles beside each other have no order: all are.
 */
export function stagesAround(course: Course, dateIso: string): Record<'passed' | 'toCome', TitrationStep[]> {
  const stages = storedStages(course);
  const inCycles = stages.filter(({ isCycles }) => isCycles).length;
  const isMixed = inCycles > 0 && inCycles < stages.length;
  const days = isMixed ? 0 : Math.max(0, daysBetween(course.startDateIso, dateIso));
  let gone = inCycles > 0 ? Math.floor(days / daysOfCycle(course.schedule)) : days;
  if (stages.length === 0) {
    const own = { doseAmount: course.doseAmount, durationValue: gone, isCycles: false };
    return { passed: gone > 0 ? [own] : [], toCome: [] };
  }

  const passed: TitrationStep[] = [];
  const toCome: TitrationStep[] = [];
  stages.forEach((stage, index) => {
    const isLast = index === stages.length - 1;
    const length = lengthOfStep(stage);
    const past = isLast ? gone : Math.min(gone, length);
    const lasting = (durationValue: number) => ({
      doseAmount: stage.doseAmount,
      durationValue,
      isCycles: Boolean(stage.isCycles),
    });
    if (past > 0) passed.push(lasting(past));
    if (past < length) toCome.push(lasting(length - past));
    else if (isLast) toCome.push(lasting(length));
    gone -= past;
  });
  return { passed, toCome };
}

/** A steroid that was taken for longer must not stop all at once. */
const DAYS_THAT_MAY_END = 21;
/** Higher doses of so few days are loading doses, as of an antibiotic, and no taper. */
const LOADING_DAYS = 3;

/**
 * Gives the last day of a course whose stages from the date on are edited.
 *
 * 1. Where they have become longer than the course lasts, it lasts as long as they do: nobody would be asked for the last
 *    doses.
 * 2. A long taper that was to end with its last stage goes on when it is held at one dose above that stage's. A short one
 *    keeps its end.
 */
export function endWithStages(
  course: Course,
  edited: readonly TitrationStep[],
  lastDose: number,
  dateIso: string,
): Course['endDateIso'] {
  const { startDateIso, endDateIso, schedule } = course;
  if (!endDateIso) return endDateIso;
  const { passed, toCome } = stagesAround(course, dateIso);
  const daysOf = (stages: readonly TitrationStep[]) =>
    stages.reduce(
      (sum, stage) => sum + lengthOfStep(stage) * (stage.isCycles ? daysOfCycle(schedule) : 1),
      0,
    );
  const lastDayOf = (stages: readonly TitrationStep[]) => addDays(startDateIso, daysOf(stages) - 1);
  if (daysOf(edited) > daysOf(toCome)) return [lastDayOf([...passed, ...edited]), endDateIso].sort()[1];

  const stages = storedStages(course);
  const plannedLastDose = stages.at(-1)?.doseAmount ?? 0;
  const isTaper = daysOf(stages.filter((stage) => stage.doseAmount > plannedLastDose)) > LOADING_DAYS;
  const endsWithStages = daysOf(stages) > DAYS_THAT_MAY_END && endDateIso === lastDayOf(stages);
  const isHeld = edited.length < Math.min(2, toCome.length) && lastDose > plannedLastDose;
  return isTaper && endsWithStages && isHeld && dateIso <= endDateIso ? null : endDateIso;
}

/** A stage that goes on at the same dose stays one. */
export function joinedStages(
  passed: readonly TitrationStep[],
  toCome: readonly TitrationStep[],
): TitrationStep[] {
  const [last, next] = [passed.at(-1), toCome[0]];
  const goesOn =
    last && next && last.isCycles === next.isCycles && isSameDose(last.doseAmount, next.doseAmount);
  if (!goesOn) return [...passed, ...toCome];
  const durationValue = last.durationValue + next.durationValue;
  return [...passed.slice(0, -1), { ...next, durationValue }, ...toCome.slice(1)];
}
