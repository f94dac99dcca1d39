import { isValidHHmm, localDateTimeToEpochMs } from '@/core/dates';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { isCareSlotId } from '@/notifications/slotIdentifiers';
import type { PendingIntakeAction } from '@/notifications/types';
import { awaitedMomentOf } from '@/store/reminders/liveBanner';
import { isDateText } from '@/store/storeHelpers';

/**
 * Gives when a snoozed alarm is to remind again of something that stays where it is, or null where the snooze moves it.
 * The alarm may have rung ahead of its time, and the thing may have been moved on since, here or on another phone.
 *
 * 1. What is due only after the snooze stays.
 * 2. An appointment stays as long as it lies ahead, and is reminded of at its own time at the latest.
 */
export function remindAgainAt(
  snapshot: AppSnapshot,
  slotId: string,
  { timestampMs, newDateIso, newTimeHHmm = '' }: SnoozeAction,
): number | null {
  const due = awaitedMomentOf(snapshot, slotId);
  if (!due || !isValidHHmm(due.timeHHmm)) return null;
  const dueAt = localDateTimeToEpochMs(due.dateIso, due.timeHHmm);
  const snoozedTo = localDateTimeToEpochMs(isDateText(newDateIso) ? newDateIso : due.dateIso, newTimeHHmm);
  const stays = dueAt > (isCareSlotId(slotId) ? timestampMs || Date.now() : snoozedTo);
  return stays ? Math.min(snoozedTo, dueAt) : null;
}

type SnoozeAction = Pick<PendingIntakeAction, 'timestampMs' | 'newDateIso' | 'newTimeHHmm'>;
