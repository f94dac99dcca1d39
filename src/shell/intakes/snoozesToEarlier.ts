import { isBefore } from '@/domain/intakes/snoozeOffer';
import type { AppSnapshot } from '@/domain/records/snapshot';
import type { PendingIntakeAction } from '@/notifications/types';
import { awaitedMomentOf } from '@/store/reminders/liveBanner';
import { isDateText } from '@/store/storeHelpers';

/**
 * Tells whether a snooze would make an intake or a care event earlier than it is. The alarm knows only what held
 * when it rang, and the thing may have been moved on since, here or on another phone.
 */
export function snoozesToEarlier(
  snapshot: AppSnapshot,
  slotId: string,
  { newDateIso, newTimeHHmm = '' }: Pick<PendingIntakeAction, 'newDateIso' | 'newTimeHHmm'>,
): boolean {
  const due = awaitedMomentOf(snapshot, slotId);
  if (!due) return false;
  return isBefore({ dateIso: isDateText(newDateIso) ? newDateIso : due.dateIso, timeHHmm: newTimeHHmm }, due);
}
