import type { IntakeSlot } from '../records/course';

/** Tells whether an intake is still to be taken: not taken, not skipped, and no as-needed placeholder. */
export function isOpenSlot({ status }: Pick<IntakeSlot, 'status'>): boolean {
  return status === 'UPCOMING' || status === 'DUE' || status === 'SNOOZED';
}

/** An as-needed medicine has such a slot on each day, also when nobody takes it. It is no dose. */
export function isAsNeededOffer(slot: Pick<IntakeSlot, 'status' | 'scheduledTimeIso'>): boolean {
  // Older versions left an undone one open.
  return slot.status === 'PRN' || (isOpenSlot(slot) && !slot.scheduledTimeIso);
}

/** An intake that is there only because the plan has it: nobody has taken, skipped or moved it. */
export function isOnlyPlanned({ status }: Pick<IntakeSlot, 'status'>): boolean {
  return status === 'UPCOMING' || status === 'DUE';
}
