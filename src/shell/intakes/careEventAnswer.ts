import { extractCareEventIdFromAlarm } from '@/notifications/slotIdentifiers';
import type { PendingIntakeAction, SlotNotificationRef } from '@/notifications/types';
import { isDateText } from '@/store/storeHelpers';
import type { StoreState } from '@/store/storeState';
import { snoozesToEarlier } from './snoozesToEarlier';

type Answer = Pick<PendingIntakeAction, 'slotId' | 'medicationId' | 'action' | 'newTimeHHmm' | 'newDateIso'>;

/** Marks or moves the care event whose alarm was answered, and gives what its notifications are found by. */
export async function answerCareEvent(
  { snapshot, toggleCareEventDone, updateCareEvent }: StoreState,
  { slotId, medicationId, action, newTimeHHmm, newDateIso }: Answer,
): Promise<SlotNotificationRef> {
  const eventId = extractCareEventIdFromAlarm(slotId, medicationId);
  const event = snapshot.careEvents.find(({ id }) => id === eventId || `care_${id}` === slotId);
  if (event && action === 'TAKE' && event.status !== 'DONE') {
    await toggleCareEventDone(event.id);
  } else if (
    event &&
    action === 'SNOOZE' &&
    newTimeHHmm &&
    !snoozesToEarlier(snapshot, slotId, { newDateIso, newTimeHHmm })
  ) {
    const dateIso = isDateText(newDateIso) ? newDateIso : event.dateIso;
    await updateCareEvent({ ...event, dateIso, timeIso: newTimeHHmm });
  }
  return { slotId, medicationId: eventId };
}
