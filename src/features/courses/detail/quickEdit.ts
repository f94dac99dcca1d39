import { isValidHHmm } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { readTypedNumber, typedNumberOr } from '@/core/numbers';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, ScheduleConfig, SlotDoses } from '@/domain/records/course';
import { distinctTimes, intervalDaysOf, intervalHoursOf, weekdaysOf } from '@/domain/schedule/scheduleFields';
import { getEveryNDaysTimes } from '@/domain/schedule/slots';
import { withDose } from './doseChange';
import { isSameDose, numberText, readDose } from './typedDose';

/** A course's dose and timing while they are edited: figures are texts, as they are typed. */
export interface QuickEdit {
  doseText: string;
  /** "HH:mm", one a row. */
  times: string[];
  intervalDaysText: string;
  intervalHoursText: string;
  /** 1 Monday to 7 Sunday, in order, at least one. */
  weekdays: number[];
  startDateIso: string;
}

export const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];
const DEFAULT_TIME = '08:30';
/** What "add a time" offers, in this order. */
const OFFERED_TIMES = ['08:30', '14:00', '20:30', '22:00'];
const LAST_OFFERED_TIME = '19:00';
const INTERVAL_DAYS = { fallback: 2, max: 365 };
const INTERVAL_HOURS = { fallback: 8, max: 24 };

export function quickEditOf(
  { schedule, doseAmount, startDateIso }: Course,
  today: string,
  locale: LocaleCode,
): QuickEdit {
  return {
    doseText: numberText(doseAmount, locale),
    times: timesOf(schedule),
    intervalDaysText: numberText(
      schedule.kind === 'EVERY_N_DAYS' ? intervalDaysOf(schedule) : INTERVAL_DAYS.fallback,
      locale,
    ),
    intervalHoursText: numberText(
      schedule.kind === 'EVERY_N_HOURS' ? intervalHoursOf(schedule) : INTERVAL_HOURS.fallback,
      locale,
    ),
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

/** The times that will be planned: each once, whatever the rows hold. */
export function plannedTimes({ times }: QuickEdit): string[] {
  const valid = distinctTimes(times.filter(isValidHHmm));
  return valid.length > 0 ? valid : [DEFAULT_TIME];
}

export function withAddedTime(times: readonly string[]): string[] {
  return [...times, OFFERED_TIMES.find((time) => !times.includes(time)) ?? LAST_OFFERED_TIME];
}

/** The last day that is chosen stays. */
export function withToggledWeekday(weekdays: readonly number[], day: number): number[] {
  if (!weekdays.includes(day)) return [...weekdays, day].sort((a, b) => a - b);
  return weekdays.length > 1 ? weekdays.filter((other) => other !== day) : [...weekdays];
}

/**
 * Gives the course as it is edited.
 *
 * 1. What cannot be read falls back: the dose to the stored one, an interval to its usual length.
 * 2. Doses by time of day and stages belong to the dose for which they were entered: a new one drops them.
 * 3. A course without a cabinet medicine is linked to the one that is named like it.
 */
export function applyQuickEdit(
  course: Course,
  edit: QuickEdit,
  medicines: readonly CabinetMedicine[],
): Course {
  const doseAmount = readDose(edit.doseText, course.doseUnit, course.doseAmount);
  return {
    ...withDose(course, doseAmount, medicines),
    startDateIso: edit.startDateIso.trim() || course.startDateIso,
    schedule: editedSchedule(course.schedule, edit, !isSameDose(doseAmount, course.doseAmount)),
  };
}

function editedSchedule(schedule: ScheduleConfig, edit: QuickEdit, isNewDose: boolean): ScheduleConfig {
  const times = plannedTimes(edit);
  switch (schedule.kind) {
    case 'DAILY': {
      const { slotDoses, titrationSteps, ...kept } = schedule;
      return {
        ...kept,
        daysOfWeek: edit.weekdays.length > 0 ? edit.weekdays : EVERY_DAY,
        times,
        ...(!isNewDose && { ...dosesAt(times, slotDoses), ...(titrationSteps && { titrationSteps }) }),
      };
    }
    case 'COURSE': {
      const { slotDoses, titrationSteps, ...kept } = schedule;
      return {
        ...kept,
        times,
        titrationSteps: isNewDose ? [] : (titrationSteps ?? []),
        ...(!isNewDose && dosesAt(times, slotDoses)),
      };
    }
    case 'EVERY_N_DAYS':
      return {
        kind: 'EVERY_N_DAYS',
        intervalDays: readInterval(edit.intervalDaysText, intervalDaysOf(schedule), INTERVAL_DAYS),
        time: times[0],
        ...(times.length > 1 && { times }),
      };
    case 'EVERY_N_HOURS':
      return {
        kind: 'EVERY_N_HOURS',
        intervalHours: readInterval(edit.intervalHoursText, intervalHoursOf(schedule), INTERVAL_HOURS),
        startTime: times[0],
      };
    default:
      return schedule;
  }
}

function dosesAt(times: readonly string[], slotDoses: SlotDoses | undefined): { slotDoses?: SlotDoses } {
  const kept = Object.entries(slotDoses ?? {}).filter(
    ([time, dose]) => times.includes(time) && Number.isFinite(dose) && dose > 0,
  );
  return kept.length > 0 ? { slotDoses: Object.fromEntries(kept) } : {};
}

/** A text that still says the stored interval leaves it, also one that could not be typed here, such as 4.5 hours. */
function readInterval(text: string, stored: number, { fallback, max }: typeof INTERVAL_DAYS): number {
  if (readTypedNumber(text) === stored) return stored;
  return Math.min(max, Math.max(1, Math.floor(typedNumberOr(text, fallback))));
}
