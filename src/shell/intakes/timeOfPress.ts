import type { PendingIntakeAction } from '@/notifications/types';

type Press = Partial<Pick<PendingIntakeAction, 'timestampMs'>>;

/** A press may lie with its alarm for hours. One without a sound time counts as of now. */
export function timeOfPress({ timestampMs = 0 }: Press): number {
  return timestampMs > 0 ? Math.min(timestampMs, Date.now()) : Date.now();
}

/** Somebody has answered or moved it since, here or on another device. */
export function isChangedSince(record: { updatedAtEpochMs?: number } | undefined, press: Press): boolean {
  return (record?.updatedAtEpochMs ?? 0) > timeOfPress(press);
}
