import type {
  CycleSchedule,
  DailySchedule,
  EveryNDaysSchedule,
  EveryNHoursSchedule,
  PrnSchedule,
  ScheduleConfig,
  TitrationStep,
} from '@/domain/records/course';
import { WITHOUT_SCHEDULE } from '@/domain/records/readableCourse';

/**
 * A schedule as one line of text:
 *
 *     DAILY|1,3,5|08:00,20:00
 *     EVERY_N_DAYS|3|09:00
 *     EVERY_N_HOURS|8|08:00
 *     COURSE|21|7|INF|FROM_PLANNED_CYCLE_END|09:00|1:7:0;2:14:0     (steps: dose, duration, in cycles)
 *     PRN|6|4
 *
 * It carries less than the schedule itself: doses by time of day, a daily schedule's titration steps and the
 * note of an as-needed course are not in it. Where both are at hand, the schedule counts.
 */

const DEFAULT_TIME = '09:00';
const DEFAULT_START_TIME = '08:00';
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];

/**
 * Gives nothing for a kind that this build does not know, nor for a damaged schedule: one of them must not keep
 * the whole family from being sent.
 */
export function encodeScheduleConfig(schedule: ScheduleConfig): string | undefined {
  try {
    return encode(schedule);
  } catch {
    return undefined;
  }
}

function encode(schedule: ScheduleConfig): string | undefined {
  switch (schedule.kind) {
    case 'DAILY':
      return line('DAILY', joined([...list(schedule.daysOfWeek)].sort(ascending)), joined(schedule.times));
    case 'EVERY_N_DAYS':
      return line('EVERY_N_DAYS', schedule.intervalDays, joined(schedule.times) || schedule.time);
    case 'EVERY_N_HOURS':
      return line('EVERY_N_HOURS', schedule.intervalHours, schedule.startTime);
    case 'COURSE':
      return line(
        'COURSE',
        schedule.takeDays,
        schedule.pauseDays,
        schedule.repeatCount ?? 'INF',
        schedule.pauseStartMode,
        joined(schedule.times),
        list(schedule.titrationSteps).map(encodeStep).join(';'),
      );
    case 'PRN':
      return line('PRN', schedule.maxPerDay, schedule.minIntervalHours);
    default:
      return undefined;
  }
}

/** Reads any text: what is missing or unreadable gets a default, what is out of bounds the nearest bound. */
export function decodeScheduleConfig(text: string | null | undefined): ScheduleConfig {
  const [kind, ...fields] = (text ?? '').split('|');
  switch (kind) {
    case 'DAILY':
      return decodeDaily(fields);
    case 'EVERY_N_DAYS':
      return decodeEveryNDays(fields);
    case 'EVERY_N_HOURS':
      return decodeEveryNHours(fields);
    case 'COURSE':
      return decodeCycle(fields);
    default:
      return decodePrn(fields);
  }
}

function decodeDaily([days, times]: Fields): DailySchedule {
  const daysOfWeek = split(days, ',')
    .map(readNumber)
    .filter((day) => EVERY_DAY.includes(day));
  return {
    kind: 'DAILY',
    daysOfWeek: daysOfWeek.length > 0 ? daysOfWeek : [...EVERY_DAY],
    times: readTimes(times),
  };
}

function decodeEveryNDays([interval, time]: Fields): EveryNDaysSchedule {
  const times = split(time, ',')
    .map((piece) => piece.trim())
    .filter(isTime);
  return {
    kind: 'EVERY_N_DAYS',
    intervalDays: bounded(readNumber(interval) || 2, 1, 365),
    time: times[0] ?? DEFAULT_TIME,
    ...(times.length > 1 && { times }),
  };
}

function decodeEveryNHours([interval, start = '']: Fields): EveryNHoursSchedule {
  return {
    kind: 'EVERY_N_HOURS',
    intervalHours: bounded(readNumber(interval) || 8, 1, 24),
    startTime: isTime(start) ? start : DEFAULT_START_TIME,
  };
}

function decodeCycle([take, pause, repeat, startMode, times, steps]: Fields): CycleSchedule {
  return {
    kind: 'COURSE',
    takeDays: bounded(readNumber(take) || 14, 1, 90),
    // An unreadable pause is none, only an absent one is a week.
    pauseDays: pause === undefined ? 7 : bounded(readNumber(pause) || 0, 0, 30),
    repeatCount: !repeat || repeat === 'INF' ? null : bounded(readNumber(repeat) || 1, 1, 24),
    pauseStartMode: startMode === 'FROM_ACTUAL_INTAKE' ? startMode : 'FROM_PLANNED_CYCLE_END',
    times: readTimes(times),
    titrationSteps: split(steps, ';').filter(Boolean).map(decodeStep),
  };
}

function decodePrn([perDay, interval]: Fields): PrnSchedule {
  return {
    kind: 'PRN',
    maxPerDay: bounded(readNumber(perDay) || WITHOUT_SCHEDULE.maxPerDay, 1, 6),
    minIntervalHours: bounded(readNumber(interval) || WITHOUT_SCHEDULE.minIntervalHours, 1, 12),
  };
}

function encodeStep({ doseAmount, durationValue, isCycles }: TitrationStep): string {
  return `${doseAmount}:${durationValue}:${isCycles ? 1 : 0}`;
}

function decodeStep(text: string): TitrationStep {
  const [dose, duration, cycles] = text.split(':');
  return {
    doseAmount: readNumber(dose) || 1,
    durationValue: Math.max(1, readNumber(duration) || 7),
    isCycles: cycles === '1',
  };
}

/** The fields after the kind; those that the line lacks are undefined. */
type Fields = (string | undefined)[];

function line(...fields: (string | number)[]): string {
  return fields.join('|');
}

/** A schedule that came from a backup may lack its lists. */
function list<Item>(items: readonly Item[] | undefined): readonly Item[] {
  return items ?? [];
}

function joined(items: readonly (string | number)[] | undefined): string {
  return list(items).join(',');
}

function ascending(first: number, second: number): number {
  return first - second;
}

function split(field: string | undefined, separator: string): string[] {
  return field === undefined ? [] : field.split(separator);
}

/** A decimal number with blanks around it; an empty field is 0, anything else NaN. */
function readNumber(field: string | undefined): number {
  const text = field?.trim();
  return text === undefined || /[^\d.e+-]/i.test(text) ? Number.NaN : Number(text);
}

function bounded(value: number, lowest: number, highest: number): number {
  return Math.min(Math.max(value, lowest), highest);
}

function readTimes(field: string | undefined): string[] {
  const times = split(field, ',').filter(isTime);
  return times.length > 0 ? times : [DEFAULT_TIME];
}

/** Only the form: "25:99" passes. */
function isTime(text: string): boolean {
  return /^\d\d:\d\d$/.test(text);
}
