import type { IntakeSlot } from './records/course';

/** Tells whether an intake is still to be taken: not taken, not skipped, and no as-needed placeholder. */
export function isOpenSlot({ status }: Pick<IntakeSlot, 'status'>): boolean {
  return status === 'UPCOMING' || status === 'DUE' || status === 'SNOOZED';
}
