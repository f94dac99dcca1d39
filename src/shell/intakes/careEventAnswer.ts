import type { CareEvent } from '@/domain/records/care';
import { extractCareEventIdFromAlarm } from '@/notifications/slotIdentifiers';
import type { PendingIntakeAction, SlotNotificationRef } from '@/notifications/types';
import { isDateText } from '@/store/storeHelpers';
import type { StoreState } from '@/store/storeState';
import { remindAgainAt } from './remindAgainAt';
import { isChangedSince, timeOfPress } from './timeOfPress';

type Answer = Omit<PendingIntakeAction, 'actionId' | 'dateIso' | 'scheduledTime'>;

/** Marks the care event whose alarm was answered, or puts it off, and gives what its notifications are found by. */
export async function answerCareEvent(state: StoreState, answer: Answer): Promise<SlotNotificationRef> {
  const { slotId, medicationId, action } = answer;
  const eventId = extractCareEventIdFromAlarm(slotId, medicationId);
  const event = state.snapshot.careEvents.find(({ id }) => id === eventId || `care_${id}` === slotId);
  if (event && event.status !== 'DONE' && !isChangedSince(event, answer)) {
    if (action === 'TAKE') await state.toggleCareEventDone(event.id, timeOfPress(answer));
    else await putOff(state, event, answer);
  }
  return { slotId, medicationId: eventId };
}

async function putOff(state: StoreState, event: CareEvent, answer: Answer): Promise<void> {
  const { newTimeHHmm: timeIso, newDateIso } = answer;
  if (!timeIso) return;
  const slotId = `care_${event.id}`;
  const againAt = remindAgainAt(state.snapshot, slotId, answer);
  if (againAt !== null) return state.remindAgain(slotId, againAt);
  const dateIso = isDateText(newDateIso) ? newDateIso : event.dateIso;
  await state.updateCareEvent({ ...event, dateIso, timeIso }, timeOfPress(answer));
}
