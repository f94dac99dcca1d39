import {
  addDays,
  daysBetween,
  isoDayOfWeek,
  MINUTES_PER_DAY,
  minutesToTime,
  timeToMinutes,
} from '@/core/dates';
import type { Course, EveryNDaysSchedule, EveryNHoursSchedule, IntakeSlot } from '../records/course';
import type { SlotStatus } from '../records/enumerations';
import { trimmed } from '../records/storedTexts';
import { resolveCourseForDate } from './courseForDate';
import { isCourseTakingDay } from './cycles';
import { effectiveDoseForDate } from './doses';
import { distinctTimes, intervalDaysOf, intervalHoursOf, weekdaysOf } from './scheduleFields';

export { isCourseTakingDay, resolveCourseForDate };

/** A slot is due a little before its time. */
const DUE_AHEAD_MINUTES = 15;
const MOST_HOURLY_SLOTS_PER_DAY = 24;
const DEFAULT_TIME = '09:00';
const DEFAULT_HOURLY_START = '08:00';
/** An intake counts as the next one until this long after its time. */
const NEXT_GRACE_MINUTES = 30;
const PREVIEW_DAYS = 30;

/** Makes a slot's id from its time, which is null for the placeholder of an as-needed course. */
export type SlotIdMaker = (timeHHmm: string | null) => string;

export interface CourseOccurrence {
  dateIso: string;
  timeIso: string;
  /** 0 for today. */
  daysAhead: number;
}

export interface CoursePreviewDay {
  dateIso: string;
  /** "HH:mm", or "PRN" for the untimed placeholder. */
  times: string[];
  doseAmount: number;
}

/** The same intake has the same id on every device and after every restart, so it is never there twice. */
export function deterministicSlotId(courseId: string, dateIso: string, timeHHmm: string | null): string {
  return `slot_${courseId}_${dateIso}_${timeHHmm?.replace(/\D/g, '') || '0000'}`;
}

/** The way back from `deterministicSlotId`. Gives nothing for any other id. */
export function readSlotId(
  id: string,
): Pick<IntakeSlot, 'medicationId' | 'dateIso' | 'scheduledTimeIso'> | undefined {
  const [, medicationId, dateIso, hour, minute] = /^slot_(.+)_(\d{4}-\d\d-\d\d)_(\d\d)(\d\d)$/.exec(id) ?? [];
  return medicationId ? { medicationId, dateIso, scheduledTimeIso: `${hour}:${minute}` } : undefined;
}

/** Gives the sorted times of an every-few-days schedule; its list replaces the single time. */
export function getEveryNDaysTimes(schedule: EveryNDaysSchedule): string[] {
  const times = distinctTimes(schedule.times).filter((time) => /^\d{2}:\d{2}$/.test(time));
  return times.length > 0 ? times.sort() : [trimmed(schedule.time) || DEFAULT_TIME];
}

/**
 * Gives the intakes that a course plans for the date, in time order.
 *
 * `today` and `now` are the local date and time. `takenSlots` are the course's taken slots; only courses
 * whose pause follows the actual intakes read them.
 */
export function generateSlotsForDate(
  course: Course,
  dateIso: string,
  today: string,
  now: string,
  makeId: SlotIdMaker,
  takenSlots: readonly IntakeSlot[] = [],
): IntakeSlot[] {
  const current = resolveCourseForDate(course, dateIso);
  if (current.status !== 'ACTIVE') return [];
  const day = daysBetween(current.startDateIso, dateIso);
  if (day < 0) return [];
  if (current.endDateIso && dateIso > current.endDateIso) return [];

  const isToday = dateIso === today;
  const dueUntil = isToday ? timeToMinutes(now) + DUE_AHEAD_MINUTES : -1;
  const slotAt = (time: string | null, status: SlotStatus): IntakeSlot => ({
    id: makeId(time),
    medicationId: current.id,
    memberId: current.memberId,
    dateIso,
    scheduledTimeIso: time,
    status,
  });

  const times = plannedTimes(current, dateIso, day, today, takenSlots);
  if (times === null) return isToday ? [slotAt(null, 'PRN')] : [];
  return times.map((time) => slotAt(time, timeToMinutes(time) <= dueUntil ? 'DUE' : 'UPCOMING'));
}

/**
 * Gives the times of the intakes on a day of the course (0 is its first), or null when they are taken as
 * needed. So is a kind of schedule that only a newer version knows.
 */
function plannedTimes(
  { schedule, startDateIso }: Course,
  dateIso: string,
  day: number,
  today: string,
  takenSlots: readonly IntakeSlot[],
): string[] | null {
  switch (schedule?.kind) {
    case 'DAILY':
      return weekdaysOf(schedule).includes(isoDayOfWeek(dateIso)) ? distinctTimes(schedule.times).sort() : [];
    case 'EVERY_N_DAYS':
      return day % intervalDaysOf(schedule) === 0 ? getEveryNDaysTimes(schedule) : [];
    case 'EVERY_N_HOURS':
      return hourlyTimes(schedule, day);
    case 'COURSE':
      return isCourseTakingDay(schedule, startDateIso, dateIso, takenSlots, today)
        ? distinctTimes(schedule.times).sort()
        : [];
    default:
      return null;
  }
}

/** One chain of intakes runs from the first one on, across midnights: it doesn't start anew each day. */
function hourlyTimes(schedule: EveryNHoursSchedule, day: number): string[] {
  const step = intervalHoursOf(schedule) * 60;
  const first = timeToMinutes(trimmed(schedule.startTime) || DEFAULT_HOURLY_START);
  const midnight = day * MINUTES_PER_DAY;
  const times: string[] = [];
  let tick = midnight <= first ? first : first + Math.ceil((midnight - first) / step) * step;
  while (tick < midnight + MINUTES_PER_DAY && times.length < MOST_HOURLY_SLOTS_PER_DAY) {
    times.push(minutesToTime(tick - midnight));
    tick += step;
  }
  return times;
}

/** Finds the next planned intake. It looks at the plan only, not at what was taken, skipped or moved. */
export function findNextCourseOccurrence(
  course: Course,
  today: string,
  now?: string | null,
  maxDaysAhead = 60,
): CourseOccurrence | null {
  if (course.status !== 'ACTIVE' || course.schedule?.kind === 'PRN') return null;
  const earliest = now ? timeToMinutes(now) - NEXT_GRACE_MINUTES : 0;
  for (let daysAhead = 0; daysAhead <= maxDaysAhead; daysAhead++) {
    const dateIso = addDays(today, daysAhead);
    for (const { scheduledTimeIso } of generateSlotsForDate(course, dateIso, today, now || '00:00', noId)) {
      if (!scheduledTimeIso) continue;
      if (daysAhead > 0 || timeToMinutes(scheduledTimeIso) >= earliest) {
        return { dateIso, timeIso: scheduledTimeIso, daysAhead };
      }
    }
  }
  return null;
}

/** Gives the days with intakes among the 30 from the given one on, each with the dose of its first intake. */
export function previewCourseNext30Days(course: Course, fromDateIso: string): CoursePreviewDay[] {
  const preview: CoursePreviewDay[] = [];
  for (let ahead = 0; ahead < PREVIEW_DAYS; ahead++) {
    const dateIso = addDays(fromDateIso, ahead);
    const slots = generateSlotsForDate(course, dateIso, fromDateIso, '00:00', noId);
    if (slots.length === 0) continue;
    preview.push({
      dateIso,
      times: slots.map((slot) => slot.scheduledTimeIso ?? 'PRN'),
      doseAmount: effectiveDoseForDate(course, dateIso, slots[0].scheduledTimeIso),
    });
  }
  return preview;
}

/** Slots that only a search or a preview looks at need no id. */
function noId(): string {
  return '';
}
