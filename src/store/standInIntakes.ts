import { timeToMinutes } from '@/core/dates';
import type { IntakeSlot } from '@/domain/records/course';
import { plannedMomentOf } from '@/domain/slotMoment';

export interface StandIn {
  /** Taken at a time that its day no longer has. */
  taken: IntakeSlot;
  /** The planned intake that it counts for. */
  planned: IntakeSlot;
}

/**
 * A dose that was taken is not asked for again because its time was changed.
 *
 * 1. A taken intake whose time is no longer planned stands in for one planned intake of its day.
 * 2. That is the nearest new one: one that has no slot yet.
 * 3. Without such a one it is the very nearest, and no other: who changed the time may not have known of the mark.
 *
 * `planned` holds all that the course plans on its dates.
 */
export function findStandIns(
  planned: readonly IntakeSlot[],
  slotsOfCourse: readonly IntakeSlot[],
): StandIn[] {
  const plannedMoments = new Set(planned.map(plannedMomentOf));
  const unplanned = slotsOfCourse.filter(
    (slot) => slot.status === 'TAKEN' && slot.scheduledTimeIso && !plannedMoments.has(plannedMomentOf(slot)),
  );
  if (unplanned.length === 0) return [];

  const present = new Set(slotsOfCourse.map(plannedMomentOf));
  const hasSlot = (pair: StandIn) => Number(present.has(plannedMomentOf(pair.planned)));
  const pairs = unplanned
    .flatMap((taken) =>
      planned
        .filter(({ dateIso, scheduledTimeIso }) => dateIso === taken.dateIso && scheduledTimeIso)
        .map((slot) => ({ taken, planned: slot }))
        .sort((a, b) => minutesApart(a) - minutesApart(b))
        .filter((pair, nearer) => nearer === 0 || !hasSlot(pair)),
    )
    // Every device comes to the same pairs, in whatever order it holds the slots.
    .sort(
      (a, b) =>
        hasSlot(a) - hasSlot(b) || minutesApart(a) - minutesApart(b) || minuteOf(a.taken) - minuteOf(b.taken),
    );
  const paired = new Set<IntakeSlot>();
  return pairs.filter((pair) => {
    if (paired.has(pair.taken) || paired.has(pair.planned)) return false;
    paired.add(pair.taken).add(pair.planned);
    return true;
  });
}

function minutesApart({ taken, planned }: StandIn): number {
  return Math.abs(minuteOf(taken) - minuteOf(planned));
}

function minuteOf({ scheduledTimeIso }: IntakeSlot): number {
  return timeToMinutes(scheduledTimeIso ?? '');
}
