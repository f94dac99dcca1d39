import { isValidHHmm } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { roundToDecimals, typedNumberOr } from '@/core/numbers';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, ScheduleConfig, SlotDoses, TitrationStep } from '@/domain/records/course';
import type { MealRelation } from '@/domain/records/enumerations';
import { distinctTimes } from '@/domain/schedule/scheduleFields';
import { getEveryNDaysTimes } from '@/domain/schedule/slots';
import { recordsOf } from '@/domain/storedLists';
import { withDose } from '../detail/doseChange';
import { isSameDose, numberText, readDose } from '../detail/typedDose';
import { firstOfEachTime } from '../wizard/intakeTimes';
import { readMaxPerDay, readMinIntervalHours } from '../wizard/scheduleConfig';

/** A course in the advanced editor: figures are texts, as they are typed. */
export interface AdvancedEdit {
  minIntervalText: string;
  maxPerDayText: string;
  conditionNote: string;
  rows: DoseRow[];
  meal: MealRelation;
  stages: StageRow[];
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
const STAGE_DURATION = { usual: 7, max: 365 };
const STAGE_DOSE_STEP = 0.5;

export function advancedEditOf(course: Course, usualCondition: string, locale: LocaleCode): AdvancedEdit {
  const { schedule, doseAmount, mealRelation } = course;
  const asNeeded = schedule.kind === 'PRN' ? schedule : null;
  const slotDoses = 'slotDoses' in schedule ? schedule.slotDoses : undefined;
  return {
    minIntervalText: numberText(asNeeded?.minIntervalHours ?? 6, locale),
    maxPerDayText: String(asNeeded?.maxPerDay ?? 3),
    conditionNote: typeof asNeeded?.conditionNote === 'string' ? asNeeded.conditionNote : usualCondition,
    rows: storedTimes(schedule).map((time) => ({
      time,
      doseText: numberText(slotDoses?.[time] ?? doseAmount, locale),
    })),
    meal: mealRelation,
    stages: storedStages(schedule).map((stage) => ({
      doseText: numberText(stage.doseAmount, locale),
      durationText: String(stage.durationValue),
      isCycles: Boolean(stage.isCycles),
    })),
  };
}

/** Whether each time of day, or each stage, can have a dose of its own. */
export function hasSeveralDoses({ schedule }: Course): boolean {
  return schedule.kind === 'DAILY' || schedule.kind === 'COURSE';
}

export function withAddedRow(rows: readonly DoseRow[], course: Course, locale: LocaleCode): DoseRow[] {
  return [...rows, { time: ADDED_TIME, doseText: numberText(course.doseAmount, locale) }];
}

/** The next stage goes on from the last one. */
export function withAddedStage(stages: readonly StageRow[], course: Course, locale: LocaleCode): StageRow[] {
  const last = readStages(stages, course).at(-1)?.doseAmount ?? course.doseAmount;
  const doseText = numberText(roundToDecimals(last + STAGE_DOSE_STEP, 2), locale);
  return [...stages, { doseText, durationText: String(STAGE_DURATION.usual), isCycles: false }];
}

export function readStages(stages: readonly StageRow[], course: Course): TitrationStep[] {
  return stages.map(({ doseText, durationText, isCycles }) => {
    const duration = Math.floor(typedNumberOr(durationText, STAGE_DURATION.usual));
    return {
      doseAmount: readDose(doseText, course.doseUnit, course.doseAmount || 1),
      durationValue: duration >= 1 ? Math.min(STAGE_DURATION.max, duration) : STAGE_DURATION.usual,
      isCycles,
    };
  });
}

/**
 * Gives the course as it is edited.
 *
 * 1. Stages and doses by time of day are exceptions to the course's own dose, which stays. Stages win: with any, there
 *    are no doses by time.
 * 2. Schedules that know neither take the first row's dose as the course's own.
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
  const withFirstDose = () =>
    withDose(edited, readDose(rows[0]?.doseText ?? '', course.doseUnit, course.doseAmount), medicines);

  switch (schedule.kind) {
    case 'PRN': {
      const conditionNote = edit.conditionNote.trim();
      return {
        ...course,
        schedule: {
          kind: 'PRN',
          minIntervalHours: readMinIntervalHours(edit.minIntervalText),
          maxPerDay: readMaxPerDay(edit.maxPerDayText),
          ...(conditionNote && { conditionNote }),
        },
      };
    }
    case 'DAILY': {
      const { slotDoses: _, titrationSteps: __, ...kept } = schedule;
      const stages = readStages(edit.stages, course);
      const doses = stages.length > 0 ? { titrationSteps: stages } : dosesByTime(rows, course);
      return { ...edited, schedule: { ...kept, times, ...doses } };
    }
    case 'COURSE': {
      const { slotDoses: _, ...kept } = schedule;
      const titrationSteps = readStages(edit.stages, course);
      const doses = titrationSteps.length > 0 ? {} : dosesByTime(rows, course);
      return { ...edited, schedule: { ...kept, times, titrationSteps, ...doses } };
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
    .map(({ time, doseText }) => [time, readDose(doseText, course.doseUnit, course.doseAmount)] as const)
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

function storedStages(schedule: ScheduleConfig): TitrationStep[] {
  return 'titrationSteps' in schedule ? recordsOf(schedule.titrationSteps) : [];
}
