import { isValidHHmm } from '@/core/dates';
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
import type { Course, ScheduleConfig, SlotDoses } from '@/domain/records/course';
import { positiveOr } from '@/domain/records/storedNumbers';
import { doseInForce } from '@/domain/schedule/doseInForce';
import { distinctTimes, intervalDaysOf, intervalHoursOf, weekdaysOf } from '@/domain/schedule/scheduleFields';
import { getEveryNDaysTimes } from '@/domain/schedule/slots';
import { endWithStages } from '../editor/stageDays';
import { firstOfEachTime } from '../wizard/intakeTimes';
import { EVERY_DAY } from '../wizard/scheduleModes';
import { withDose } from './doseChange';
import { doseRuleOf, isSameDose, timeTwiceFault } from './typedDose';

/** A course's dose and timing while they are edited: figures are texts, as they are typed. */
export interface QuickEdit {
  /** Null until one is typed: the course keeps all its doses, and the field shows the one in force. */
  doseText: string | null;
  shownDose: number;
  rows: TimeRow[];
  /** Days or hours, as the kind of schedule counts. */
  intervalText: string;
  /** 1 Monday to 7 Sunday, in order, at least one. */
  weekdays: number[];
  startDateIso: string;
}

export interface TimeRow {
  /** "HH:mm". */
  time: string;
  /** Its own, which goes with the row to whatever time it is set. */
  dose?: number;
}

const DEFAULT_TIME = '08:30';
/** What "add a time" offers, in this order. */
const OFFERED_TIMES = ['08:30', '14:00', '20:30', '22:00'];
const LAST_OFFERED_TIME = '19:00';

export function quickEditOf(course: Course, today: string, locale: LocaleCode): QuickEdit {
  const { schedule, startDateIso } = course;
  const slotDoses = 'slotDoses' in schedule ? schedule.slotDoses : undefined;
  const interval = intervalOf(schedule);
  return {
    doseText: null,
    shownDose: doseInForce(course, today),
    rows: timesOf(schedule).map((time) => ({ time, dose: positiveOr(slotDoses?.[time], null) ?? undefined })),
    intervalText: interval ? numberText(interval.stored, locale) : '',
    weekdays: schedule.kind === 'DAILY' ? weekdaysOf(schedule) : EVERY_DAY,
    startDateIso: startDateIso || today,
  };
}

function timesOf(schedule: ScheduleConfig): string[] {
  switch (schedule.kind) {
    case 'DAILY':
    case 'COURSE': {
      const times = distinctTimes(schedule.times);
      return times.length > 0 ? times : [DEFAULT_TIME];
    }
    case 'EVERY_N_DAYS':
      return getEveryNDaysTimes(schedule);
    case 'EVERY_N_HOURS':
      return [schedule.startTime || '08:00'];
    default:
      return [DEFAULT_TIME];
  }
}

/** The interval of a schedule that has one, and which others can be typed for it. */
export function intervalOf(schedule: ScheduleConfig): { stored: number; rule: FigureRule } | null {
  const of = (stored: number, rule: FigureRule) => ({ stored, rule: keeping(rule, stored) });
  if (schedule.kind === 'EVERY_N_DAYS') return of(intervalDaysOf(schedule), FIGURE_RULES.intervalDays);
  return schedule.kind === 'EVERY_N_HOURS' ? of(intervalHoursOf(schedule), FIGURE_RULES.intervalHours) : null;
}

/** The rows that will be planned: each time once, whatever they hold. */
function plannedRows({ rows }: QuickEdit): TimeRow[] {
  const valid = firstOfEachTime(
    rows.filter(({ time }) => isValidHHmm(time)),
    ({ time }) => time,
  );
  return valid.length > 0 ? valid : [{ time: DEFAULT_TIME }];
}

export function plannedTimes(edit: QuickEdit): string[] {
  return plannedRows(edit).map(({ time }) => time);
}

export function nextRow(rows: readonly TimeRow[]): TimeRow {
  const isFree = (offered: string) => !rows.some(({ time }) => time === offered);
  return { time: OFFERED_TIMES.find(isFree) ?? LAST_OFFERED_TIME };
}

/** The last day that is chosen stays. */
export function withToggledWeekday(weekdays: readonly number[], day: number): number[] {
  if (!weekdays.includes(day)) return [...weekdays, day].sort((a, b) => a - b);
  return weekdays.length > 1 ? weekdays.filter((other) => other !== day) : [...weekdays];
}

/**
 * Gives the typed dose, if it is a possible one and another than the field showed, or than the course has on the date
 * anyway: a taper that passes the typed dose on that very day would go on from it.
 */
export function newDoseOf(
  course: Course,
  { doseText, shownDose }: QuickEdit,
  dateIso: string,
): number | null {
  const dose = doseText === null ? null : readFigure(doseText, doseRuleOf(course));
  const isKept =
    dose === null || [shownDose, doseInForce(course, dateIso)].every((own) => isSameDose(dose, own));
  return isKept ? null : dose;
}

/** Says what keeps the edit from being saved, if anything does. */
export function quickEditFault(
  course: Course,
  edit: QuickEdit,
  dateIso: string,
  lng?: string,
): string | null {
  const interval = intervalOf(course.schedule);
  const keptRows = newDoseOf(course, edit, dateIso) === null ? edit.rows : [];
  return (
    (edit.doseText === null ? null : figureFault(edit.doseText, doseRuleOf(course), lng)) ??
    (interval && figureFault(edit.intervalText, interval.rule, lng)) ??
    timeTwiceFault(
      keptRows.map(({ time, dose }) => ({ time, dose: dose ?? (course.doseAmount || 1) })),
      lng,
    )
  );
}

/**
 * Gives the course as it is edited from the date on. Only an edit without a `quickEditFault` may be saved.
 *
 * 1. Doses by time of day and stages belong to the dose for which they were entered: a new one drops them.
 * 2. A course without a cabinet medicine is linked to the one that is named like it.
 */
export function applyQuickEdit(
  course: Course,
  edit: QuickEdit,
  medicines: readonly CabinetMedicine[],
  dateIso: string,
): Course {
  const newDose = newDoseOf(course, edit, dateIso);
  return {
    ...withDose(course, newDose ?? course.doseAmount, medicines),
    startDateIso: edit.startDateIso.trim() || course.startDateIso,
    endDateIso: newDose === null ? course.endDateIso : endWithStages(course, [], newDose, dateIso),
    schedule: editedSchedule(course.schedule, edit, newDose !== null),
  };
}

function editedSchedule(schedule: ScheduleConfig, edit: QuickEdit, isNewDose: boolean): ScheduleConfig {
  const times = plannedTimes(edit);
  const interval = intervalOf(schedule);
  const typedInterval = interval && readFigure(edit.intervalText, interval.rule);
  switch (schedule.kind) {
    case 'DAILY': {
      const { slotDoses, titrationSteps, ...kept } = schedule;
      return {
        ...kept,
        daysOfWeek: edit.weekdays.length > 0 ? edit.weekdays : EVERY_DAY,
        times,
        ...(!isNewDose && { ...dosesOfRows(edit, slotDoses), ...(titrationSteps && { titrationSteps }) }),
      };
    }
    case 'COURSE': {
      const { slotDoses, titrationSteps, ...kept } = schedule;
      return {
        ...kept,
        times,
        titrationSteps: isNewDose ? [] : (titrationSteps ?? []),
        ...(!isNewDose && dosesOfRows(edit, slotDoses)),
      };
    }
    case 'EVERY_N_DAYS':
      return {
        kind: 'EVERY_N_DAYS',
        intervalDays: typedInterval ?? schedule.intervalDays,
        time: times[0],
        ...(times.length > 1 && { times }),
      };
    case 'EVERY_N_HOURS':
      return {
        kind: 'EVERY_N_HOURS',
        intervalHours: typedInterval ?? schedule.intervalHours,
        startTime: times[0],
      };
    default:
      return schedule;
  }
}

/** The rows are those of today. Where a planned change has one dose for all times, they don't bring theirs back. */
function dosesOfRows(edit: QuickEdit, slotDoses: SlotDoses | undefined): { slotDoses?: SlotDoses } {
  if (!slotDoses) return {};
  const own = plannedRows(edit).flatMap(({ time, dose }) => (dose ? [[time, dose] as const] : []));
  return own.length > 0 ? { slotDoses: Object.fromEntries(own) } : {};
}
