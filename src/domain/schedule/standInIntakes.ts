import { timeToMinutes } from '@/core/dates';
import { isOnlyPlanned, isOpenSlot } from '../intakes/openSlot';
import { plannedMomentOf } from '../intakes/slotMoment';
import type { Course, IntakeSlot } from '../records/course';
import { resolveCourseForDate } from './courseForDate';
import { intervalHoursOf } from './scheduleFields';

const SAME_DOSE_MINUTES = 120;

export interface StandIn {
  /** Taken at a time that its day no longer has. */
  taken: IntakeSlot;
  /** The planned intake that it counts for. */
  planned: IntakeSlot;
  /** That one is there, and stays: somebody has answered it, or has kept it open or put it off since. */
  isActedOn: boolean;
}

/**
 * A dose that was taken is not asked for again because its time was changed.
 *
 * 1. A taken intake whose time is no longer planned stands in for one planned intake of its day.
 * 2. That is the nearest new one. Its slot may be there already: who changed the time may not have known of the mark.
 * 3. Of those that have a slot only the very nearest can be meant, and one that a person has acted on comes last.
 *    But one that was put off, and is very near, is the same dose as another device had it.
 * 4. Where the course runs around the clock, a change may carry the night's intake over to the day before. That one
 *    does not stand in for one that is more than an interval later: the afternoon's antibiotic would be left out.
 *
 * `planned` holds all that the course plans on its dates.
 */
export function findStandIns(
  planned: readonly IntakeSlot[],
  slotsOfCourse: readonly IntakeSlot[],
  course?: Course,
): StandIn[] {
  const plannedMoments = new Set(planned.map(plannedMomentOf));
  const unplanned = slotsOfCourse.filter(
    (slot) => slot.status === 'TAKEN' && slot.scheduledTimeIso && !plannedMoments.has(plannedMomentOf(slot)),
  );
  if (unplanned.length === 0) return [];

  const present = new Map(slotsOfCourse.map((slot) => [plannedMomentOf(slot), slot]));
  const comesLast = (pair: StandIn) =>
    pair.isActedOn &&
    !(
      minutesApart(pair.taken, pair.planned) <= SAME_DOSE_MINUTES &&
      isPutOff(present.get(plannedMomentOf(pair.planned)))
    );
  const pairs = unplanned
    .flatMap((taken) =>
      planned
        .filter(({ dateIso, scheduledTimeIso }) => dateIso === taken.dateIso && scheduledTimeIso)
        .map((slot) => ({
          taken,
          planned: slot,
          isActedOn: isActedOn(present.get(plannedMomentOf(slot)), taken),
        }))
        .sort((a, b) => minutesApart(taken, a.planned) - minutesApart(taken, b.planned))
        .filter(
          (pair, nearer) =>
            nearer === 0 ||
            !(present.has(plannedMomentOf(pair.planned)) || isOverAnIntervalLater(pair, course)),
        ),
    )
    // Every device comes to the same pairs, in whatever order it holds the slots.
    .sort(
      (a, b) =>
        Number(comesLast(a)) - Number(comesLast(b)) ||
        minutesApart(a.taken, a.planned) - minutesApart(b.taken, b.planned) ||
        minuteOf(a.taken) - minuteOf(b.taken),
    );
  const paired = new Set<IntakeSlot>();
  return pairs.filter((pair) => {
    if (paired.has(pair.taken) || paired.has(pair.planned)) return false;
    paired.add(pair.taken).add(pair.planned);
    return true;
  });
}

function isActedOn(slot: IntakeSlot | undefined, taken: IntakeSlot): boolean {
  if (!slot) return false;
  return !isOpenSlot(slot) || (slot.updatedAtEpochMs ?? -1) >= (taken.updatedAtEpochMs ?? 0);
}

/** Skipped or moved, or open again after an answer. */
function isPutOff(slot: IntakeSlot | undefined): boolean {
  if (!slot || slot.status === 'TAKEN') return false;
  return !isOnlyPlanned(slot) || 'preTakenStatus' in slot || 'preSkippedStatus' in slot;
}

function isOverAnIntervalLater({ taken, planned }: StandIn, course: Course | undefined): boolean {
  const schedule = course && resolveCourseForDate(course, planned.dateIso).schedule;
  return (
    schedule?.kind === 'EVERY_N_HOURS' && minuteOf(planned) - minuteOf(taken) > intervalHoursOf(schedule) * 60
  );
}

/** Tells how far apart two intakes of a day were planned. */
export function minutesApart(slot: IntakeSlot, other: IntakeSlot): number {
  return Math.abs(minuteOf(slot) - minuteOf(other));
}

function minuteOf({ scheduledTimeIso }: IntakeSlot): number {
  return timeToMinutes(scheduledTimeIso ?? '');
}
