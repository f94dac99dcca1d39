import { raiseDose } from '@/components/intake/doseSteps';
import { isValidHHmm, todayIso } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import {
  FIGURE_RULES,
  type FigureRule,
  figureFault,
  keeping,
  numberText,
  readFigure,
} from '@/domain/intakes/typedFigures';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, ScheduleConfig, SlotDoses, TitrationStep } from '@/domain/records/course';
import type { MealRelation } from '@/domain/records/enumerations';
import { doseInForce } from '@/domain/schedule/doseInForce';
import { effectiveDoseForDate } from '@/domain/schedule/doses';
import { distinctTimes } from '@/domain/schedule/scheduleFields';
import { getEveryNDaysTimes } from '@/domain/schedule/slots';
import { withDose } from '../detail/doseChange';
import { doseRuleOf, isSameDose, storedStages, timeTwiceFault } from '../detail/typedDose';
import { firstOfEachTime } from '../wizard/intakeTimes';
import { STAGE_DAYS } from '../wizard/titrationStages';
import { endWithStages, joinedStages, stagesAround } from './stageDays';

/** A course in the advanced editor: figures are texts, as they are typed. */
export interface AdvancedEdit {
  minIntervalText: string;
  maxPerDayText: string;
  conditionNote: string;
  rows: DoseRow[];
  meal: MealRelation;
  /** Those from `fromDateIso` on: what has passed can't be changed. */
  stages: StageRow[];
  fromDateIso: string;
}

export interface DoseRow {
  /** "HH:mm". */
  time: string;
  doseText: string;
}

export interface StageRow {
  doseText: string;
  durationText: string;
  isCycles: boolean;
}

const ADDED_TIME = '14:00';
const STAGE_DOSE_STEP = 0.5;

export function advancedEditOf(
  course: Course,
  usualCondition: string,
  locale: LocaleCode,
  fromDateIso: string = todayIso(),
): AdvancedEdit {
  const { schedule, mealRelation } = course;
  const asNeeded = schedule.kind === 'PRN' ? schedule : null;
  const present = withoutPlan(course);
  return {
    minIntervalText: numberText(asNeeded?.minIntervalHours ?? 6, locale),
    maxPerDayText: String(asNeeded?.maxPerDay ?? 3),
    conditionNote: typeof asNeeded?.conditionNote === 'string' ? asNeeded.conditionNote : usualCondition,
    rows: storedTimes(schedule).map((time) => ({
      time,
      doseText: numberText(effectiveDoseForDate(present, fromDateIso, time), locale),
    })),
    meal: mealRelation,
    stages: stagesAround(course, fromDateIso).toCome.map(({ doseAmount, durationValue, isCycles }) => ({
      doseText: numberText(doseAmount, locale),
      durationText: String(durationValue),
      isCycles,
    })),
    fromDateIso,
  };
}

/** Whether each time of day, or each stage, can have a dose of its own. */
export function hasSeveralDoses({ schedule }: Course): boolean {
  return schedule.kind === 'DAILY' || schedule.kind === 'COURSE';
}

function withoutPlan(course: Course): Course {
  return { ...course, pendingUpdate: null };
}

export function withAddedRow(
  rows: readonly DoseRow[],
  course: Course,
  locale: LocaleCode,
  fromDateIso: string = todayIso(),
): DoseRow[] {
  // Where the course has one dose, all rows hold the first one's.
  const shared = hasSeveralDoses(course) ? undefined : rows[0]?.doseText;
  const doseText = shared ?? numberText(doseInForce(withoutPlan(course), fromDateIso), locale);
  return [...rows, { time: ADDED_TIME, doseText }];
}

/** The first stage is the dose in force; each further one goes on from the last. */
export function withAddedStage(
  stages: readonly StageRow[],
  course: Course,
  locale: LocaleCode,
  fromDateIso: string = todayIso(),
): StageRow[] {
  const last = readStages(stages, course).at(-1);
  const range = { ...doseRuleOf(course), step: STAGE_DOSE_STEP };
  const dose = last ? raiseDose(last.doseAmount, range) : doseInForce(withoutPlan(course), fromDateIso);
  // Stages that count cycles and days have no common order.
  const isCycles = last?.isCycles ?? false;
  const durationValue = isCycles ? 1 : STAGE_DAYS;
  return [...stages, { doseText: numberText(dose, locale), durationText: String(durationValue), isCycles }];
}

export function readStages(stages: readonly StageRow[], course: Course): TitrationStep[] {
  const { stageLength } = rulesOf(course);
  return stages.map(({ doseText, durationText, isCycles }) => ({
    doseAmount: doseOf(doseText, course),
    durationValue: readFigure(durationText, stageLength) ?? STAGE_DAYS,
    isCycles,
  }));
}

/** The stages of the whole course, from its start on. Untouched ones stay as they are stored. */
function editedStages(course: Course, edit: AdvancedEdit): TitrationStep[] {
  const { passed, toCome } = stagesAround(course, edit.fromDateIso);
  const typed = readStages(edit.stages, course);
  if (JSON.stringify(typed) === JSON.stringify(toCome)) return storedStages(course);
  return typed.length > 0 ? joinedStages(passed, typed) : [];
}

function doseOf(text: string, course: Course): number {
  return readFigure(text, doseRuleOf(course)) ?? course.doseAmount;
}

/** Which figures the editor's fields take for this course. */
export function rulesOf(course: Course) {
  const asNeeded = course.schedule.kind === 'PRN' ? [course.schedule] : [];
  const stages = storedStages(course);
  return {
    dose: doseRuleOf(course),
    stageLength: keeping(FIGURE_RULES.stageLength, ...stages.map((stage) => stage.durationValue)),
    minInterval: keeping(FIGURE_RULES.prnMinHours, ...asNeeded.map((limits) => limits.minIntervalHours)),
    maxPerDay: keeping(FIGURE_RULES.prnMaxPerDay, ...asNeeded.map((limits) => limits.maxPerDay)),
  };
}

/** Says what keeps the edit from being saved, if anything does. Only the fields that are shown count. */
export function advancedEditFault(course: Course, edit: AdvancedEdit, lng?: string): string | null {
  const rules = rulesOf(course);
  const faultOf = (text: string, rule: FigureRule) => figureFault(text, rule, lng);
  if (course.schedule.kind === 'PRN') {
    return faultOf(edit.minIntervalText, rules.minInterval) ?? faultOf(edit.maxPerDayText, rules.maxPerDay);
  }
  const dosedRows = edit.stages.length > 0 ? [] : edit.rows.slice(0, hasSeveralDoses(course) ? undefined : 1);
  const faults = [
    ...[...dosedRows, ...edit.stages].map(({ doseText }) => faultOf(doseText, rules.dose)),
    ...edit.stages.map(({ durationText }) => faultOf(durationText, rules.stageLength)),
  ];
  const doses = dosedRows.map(({ time, doseText }) => ({ time, dose: doseOf(doseText, course) }));
  return faults.find((fault) => fault !== null) ?? timeTwiceFault(doses, lng);
}

/**
 * Gives the course as it is edited. Only an edit without an `advancedEditFault` may be saved: for the preview, a figure
 * that is still being typed counts as the course's own.
 *
 * 1. Stages and doses by time of day are exceptions to the course's own dose, which stays. Stages win: with any, there
 *    are no doses by time.
 * 2. Once its last stage is removed, the course goes on at the dose that it had reached. That is its own from then on.
 * 3. Schedules that know neither take the first row's dose as the course's own.
 */
export function applyAdvancedEdit(
  course: Course,
  edit: AdvancedEdit,
  medicines: readonly CabinetMedicine[],
): Course {
  const { schedule } = course;
  const rows = plannedRows(edit);
  const times = rows.length > 0 ? rows.map((row) => row.time) : storedTimes(schedule);
  const edited = { ...course, mealRelation: edit.meal };
  const stages = editedStages(course, edit);
  const firstDose = doseOf(rows[0]?.doseText ?? '', course);
  const withFirstDose = () => withDose(edited, firstDose, medicines);
  const toCome = readStages(edit.stages, course);
  const isTaperGone = stages.length === 0 && storedStages(course).length > 0;
  const dosed = {
    ...(isTaperGone ? withFirstDose() : edited),
    endDateIso: endWithStages(course, toCome, toCome.at(-1)?.doseAmount ?? firstDose, edit.fromDateIso),
  };

  switch (schedule.kind) {
    case 'PRN': {
      const rules = rulesOf(course);
      const conditionNote = edit.conditionNote.trim();
      return {
        ...course,
        schedule: {
          kind: 'PRN',
          minIntervalHours: readFigure(edit.minIntervalText, rules.minInterval) ?? schedule.minIntervalHours,
          maxPerDay: readFigure(edit.maxPerDayText, rules.maxPerDay) ?? schedule.maxPerDay,
          ...(conditionNote && { conditionNote }),
        },
      };
    }
    case 'DAILY': {
      const { slotDoses: _, titrationSteps: __, ...kept } = schedule;
      const doses = stages.length > 0 ? { titrationSteps: stages } : dosesByTime(rows, dosed);
      return { ...dosed, schedule: { ...kept, times, ...doses } };
    }
    case 'COURSE': {
      const { slotDoses: _, ...kept } = schedule;
      const doses = stages.length > 0 ? {} : dosesByTime(rows, dosed);
      return { ...dosed, schedule: { ...kept, times, titrationSteps: stages, ...doses } };
    }
    case 'EVERY_N_DAYS': {
      const { times: _, ...kept } = schedule;
      return {
        ...withFirstDose(),
        schedule: { ...kept, time: times[0], ...(times.length > 1 && { times }) },
      };
    }
    case 'EVERY_N_HOURS':
      return { ...withFirstDose(), schedule: { ...schedule, startTime: times[0] } };
    default:
      return course;
  }
}

function plannedRows({ rows }: AdvancedEdit): DoseRow[] {
  return firstOfEachTime(
    rows.filter(({ time }) => isValidHHmm(time)),
    ({ time }) => time,
  );
}

function dosesByTime(rows: readonly DoseRow[], course: Course): { slotDoses?: SlotDoses } {
  const own = rows
    .map(({ time, doseText }) => [time, doseOf(doseText, course)] as const)
    .filter(([, dose]) => !isSameDose(dose, course.doseAmount));
  return own.length > 0 ? { slotDoses: Object.fromEntries(own) } : {};
}

function storedTimes(schedule: ScheduleConfig): string[] {
  switch (schedule.kind) {
    case 'DAILY':
    case 'COURSE':
      return distinctTimes(schedule.times);
    case 'EVERY_N_DAYS':
      return getEveryNDaysTimes(schedule);
    case 'EVERY_N_HOURS':
      return [schedule.startTime];
    default:
      return [];
  }
}
