import type { IntakeSlot } from '../records/course';

/** Tells whether an intake is still to be taken: not taken, not skipped, and no as-needed placeholder. */
export function isOpenSlot({ status }: Pick<IntakeSlot, 'status'>): boolean {
  return status === 'UPCOMING' || status === 'DUE' || status === 'SNOOZED';
}

/** An intake that is there only because the plan has it: nobody has taken, skipped or moved it. */
export function isOnlyPlanned({ status }: Pick<IntakeSlot, 'status'>): boolean {
  return status === 'UPCOMING' || status === 'DUE';
}
