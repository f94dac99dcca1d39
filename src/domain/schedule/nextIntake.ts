import { addDays, daysBetween, timeToMinutes } from '@/core/dates';
import { slotDate, slotTime } from '../intakes/slotMoment';
import type { Course, IntakeSlot } from '../records/course';
import { type CourseOccurrence, generateSlotsForDate } from './slots';
import { findStandIns } from './standInIntakes';

const DAYS_AHEAD = 60;
/** An intake counts as the next one until this long after its time. */
const GRACE_MINUTES = 30;

/**
 * Finds the next intake of an active course that has times.
 *
 * 1. It is the next one planned that was not taken, skipped or moved yet, also not at a former time.
 * 2. A moved one counts at its new time.
 */
export function findNextIntake(
  course: Course,
  slots: readonly IntakeSlot[],
  today: string,
  now: string,
): CourseOccurrence | null {
  if (course.status !== 'ACTIVE') return null;
  const own = slots.filter((slot) => slot.medicationId === course.id);
  const earliest = timeToMinutes(now) - GRACE_MINUTES;
  const isAhead = ({ daysAhead, timeIso }: CourseOccurrence) =>
    daysAhead > 0 || (daysAhead === 0 && timeToMinutes(timeIso) >= earliest);

  const moved = own
    .filter((slot) => slot.status === 'SNOOZED')
    .map((slot) => occurrence(slotDate(slot), slotTime(slot) ?? '', today))
    .filter(isAhead);
  const planned = findPlanned(course, own, today, now, isAhead);
  const inOrder = [...moved, ...(planned ? [planned] : [])].sort(
    (a, b) => a.daysAhead - b.daysAhead || timeToMinutes(a.timeIso) - timeToMinutes(b.timeIso),
  );
  return inOrder[0] ?? null;
}

function findPlanned(
  course: Course,
  own: readonly IntakeSlot[],
  today: string,
  now: string,
  isAhead: (occurrence: CourseOccurrence) => boolean,
): CourseOccurrence | undefined {
  const taken = own.filter((slot) => slot.status === 'TAKEN');
  const passed = new Set(
    own
      .filter(({ status }) => status === 'TAKEN' || status === 'MISSED' || status === 'SNOOZED')
      .map((slot) => `${slot.dateIso} ${slot.scheduledTimeIso}`),
  );
  for (let daysAhead = 0; daysAhead <= DAYS_AHEAD; daysAhead++) {
    const dateIso = addDays(today, daysAhead);
    const planned = generateSlotsForDate(course, dateIso, today, now, () => '', taken);
    const standIns = findStandIns(
      planned,
      own.filter((slot) => slot.dateIso === dateIso),
      course,
    );
    const next = planned
      .filter((slot) => !standIns.some((standIn) => standIn.planned === slot && !standIn.isActedOn))
      .filter(({ scheduledTimeIso }) => scheduledTimeIso && !passed.has(`${dateIso} ${scheduledTimeIso}`))
      .map(({ scheduledTimeIso }) => occurrence(dateIso, scheduledTimeIso ?? '', today))
      .find(isAhead);
    if (next) return next;
  }
  return undefined;
}

function occurrence(dateIso: string, timeIso: string, today: string): CourseOccurrence {
  return { dateIso, timeIso, daysAhead: daysBetween(today, dateIso) };
}
