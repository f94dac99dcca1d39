import { roundToDecimals } from '@/core/numbers';
import { isOnlyPlanned, isOpenSlot } from '@/domain/intakes/openSlot';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { SlotStatus } from '@/domain/records/enumerations';
import { effectiveUnitsForSlot } from '@/domain/schedule/doses';
import type { PendingEdits } from './pendingEdits';

/** Of two intakes planned for one moment the one stays of which more is known. */
const STATUS_RANK: Partial<Record<SlotStatus, number>> = {
  TAKEN: 5,
  MISSED: 4,
  SNOOZED: 3,
  DUE: 2,
  UPCOMING: 1,
};

export interface MergedSlots {
  slots: IntakeSlot[];
  /** Units to add to each medicine's stock on the server, by its id; negative for what only this device knows as taken. */
  stockChanges: ReadonlyMap<string, number>;
}

/**
 * Merges the intakes.
 *
 * 1. A change that the server has not seen stays. But an intake that was taken elsewhere is neither skipped nor
 *    moved by who did not know: it would ring, and be deducted, again.
 * 2. An intake that was taken stays taken, unless it was taken back later.
 * 3. Courses that were stopped here get no new open intakes from the server, and edited ones no moved ones.
 * 4. The server's stock follows the intakes that stay.
 */
export function mergeSlots(
  local: readonly IntakeSlot[],
  server: readonly IntakeSlot[],
  courses: readonly Course[],
  edits: PendingEdits,
): MergedSlots {
  const localById = new Map(local.map((slot) => [slot.id, slot]));
  const serverById = new Map(server.map((slot) => [slot.id, slot]));
  const shared = server.flatMap((theirs) => {
    const ours = localById.get(theirs.id);
    if (edits.isDeletedHere('medication', theirs.medicationId)) return [];
    if (!ours) return isRemovedHere(theirs, edits) ? [] : [theirs];
    return [staysLocal(ours, theirs, edits) ? ours : theirs];
  });
  const onlyLocal = local.filter(
    ({ id, medicationId }) =>
      !serverById.has(id) &&
      !edits.isDeletedHere('medication', medicationId) &&
      (!edits.isDeletedThere('medication', medicationId) || edits.isPending('intake_slot', id)) &&
      // Where its course was hidden or shown here, the deletion may be that of an earlier move.
      (!edits.isDeletedThere('intake_slot', id) || edits.isPrivacyChosen(medicationId)),
  );
  const slots = deduplicateScheduledSlots([...shared, ...onlyLocal]);

  const coursesById = new Map(courses.map((course) => [course.id, course]));
  const stockChanges = new Map<string, number>();
  function count(slot: IntakeSlot, sign: 1 | -1) {
    const course = coursesById.get(slot.medicationId);
    const medicineId = course?.cabinetMedicineId;
    if (!medicineId) return;
    const change = sign * takenUnits(course, slot);
    stockChanges.set(medicineId, roundToDecimals((stockChanges.get(medicineId) ?? 0) + change, 3));
  }
  for (const slot of slots) {
    const theirs = serverById.get(slot.id);
    if (slot === theirs || (!theirs && !edits.isPending('intake_slot', slot.id))) continue;
    if (theirs) count(theirs, 1);
    count(slot, -1);
  }
  for (const theirs of server) {
    if (!localById.has(theirs.id) && isTakenBackSince(theirs, edits)) count(theirs, 1);
  }
  return { slots, stockChanges };
}

/** Intakes without a time, and as-needed ones, may stand beside each other. */
export function deduplicateScheduledSlots(slots: readonly IntakeSlot[]): IntakeSlot[] {
  const positions = new Map<string, number>();
  const kept: IntakeSlot[] = [];
  for (const slot of slots) {
    const { medicationId, dateIso, scheduledTimeIso, status } = slot;
    const key = scheduledTimeIso && status !== 'PRN' && `${medicationId}|${dateIso}|${scheduledTimeIso}`;
    const position = key ? positions.get(key) : undefined;
    if (position === undefined) {
      if (key) positions.set(key, kept.length);
      kept.push(slot);
    } else if (rankOf(slot) > rankOf(kept[position])) {
      kept[position] = slot;
    }
  }
  return kept;
}

/** Of two copies of one intake the later is true, or else the first. But a taken one yields only to an undo. */
export function truerOf(first: IntakeSlot, second: IntakeSlot): IntakeSlot {
  const [earlier, later] = timeOf(second) > timeOf(first) ? [first, second] : [second, first];
  const knowsOfMark = later.status === 'TAKEN' || later.preTakenStatus;
  return earlier.status === 'TAKEN' && !knowsOfMark ? earlier : later;
}

function staysLocal(ours: IntakeSlot, theirs: IntakeSlot, edits: PendingEdits): boolean {
  if (edits.isMarked(ours.id) && ours.status === 'TAKEN') return true;
  if (theirs.status === 'TAKEN') return isTakenBackSince(theirs, edits);
  if (edits.isPending('intake_slot', ours.id)) return true;
  if (ours.status === 'TAKEN') return timeOf(ours) >= timeOf(theirs);
  return isOnlyPlanned(ours) && isOnlyPlanned(theirs) && timeOf(ours) > timeOf(theirs);
}

function isRemovedHere(theirs: IntakeSlot, edits: PendingEdits): boolean {
  const { status, medicationId } = theirs;
  if (status === 'SNOOZED' && edits.isPending('medication', medicationId)) return true;
  return isOpenSlot(theirs) ? edits.isCourseStopped(medicationId) : isTakenBackSince(theirs, edits);
}

function isTakenBackSince(slot: IntakeSlot, edits: PendingEdits): boolean {
  return slot.status === 'TAKEN' && (edits.takenBackAt(slot.id) ?? -1) >= timeOf(slot);
}

function timeOf({ updatedAtEpochMs }: IntakeSlot): number {
  return updatedAtEpochMs ?? 0;
}

function rankOf({ status }: IntakeSlot): number {
  return STATUS_RANK[status] ?? 0;
}

function takenUnits(course: Course, { status, dateIso, scheduledTimeIso, actualDoseAmount }: IntakeSlot) {
  if (status !== 'TAKEN') return 0;
  return effectiveUnitsForSlot(course, dateIso, scheduledTimeIso, actualDoseAmount);
}
