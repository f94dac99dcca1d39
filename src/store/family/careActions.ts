import { addDays, formatShortDateLocalized, todayIso } from '@/core/dates';
import { formatNumberLocalized } from '@/core/numbers';
import type { CareEvent, WeightRecord } from '@/domain/records/care';
import { folded } from '@/domain/records/storedTexts';
import { inBackground } from '../inBackground';
import { newRecordId } from '../recordIds';
import type { StoreContext } from '../storeContext';
import { canStoreViewerManageMember, mutationOf, resolveStoreViewer, storeText } from '../storeHelpers';
import type { CareActions, StoreState } from '../storeState';

export function createCareActions({ get, notifications, persistAndQueue }: StoreContext): CareActions {
  function dismissNotificationsOf(eventId: string) {
    inBackground(() => notifications.dismissSlotNotifications(`care_${eventId}`, { medicationId: eventId }));
  }

  return {
    async addCareEvent(input) {
      const { snapshot, showToast } = get();
      if (!mayCareFor(get(), input)) {
        showToast(storeText('care.noPermAdd'));
        return '';
      }

      const event: CareEvent = { ...input, id: newRecordId('care'), updatedAtEpochMs: Date.now() };
      const next = { ...snapshot, careEvents: [...snapshot.careEvents, event] };

      const isCurrent = await persistAndQueue(next, mutationOf('care_event', event.id, 'CREATE'));
      if (!isCurrent) return '';
      showToast(storeText('care.added', { title: event.title }));
      return event.id;
    },

    async updateCareEvent(edited, decidedAtMs = Date.now()) {
      const { snapshot, showToast } = get();
      const stored = snapshot.careEvents.find(({ id }) => id === edited.id);
      // Deleted meanwhile, perhaps on another device.
      if (!stored) return false;
      // Nobody may take an event from a member, or give him one, for whom he may not act.
      if (!mayCareFor(get(), stored) || !mayCareFor(get(), edited)) {
        showToast(storeText('care.noPermEdit'));
        return false;
      }

      const event: CareEvent = { ...edited, updatedAtEpochMs: decidedAtMs };
      const careEvents = snapshot.careEvents.map((other) => (other === stored ? event : other));

      const mutation = mutationOf('care_event', event.id, 'UPDATE');
      const isCurrent = await persistAndQueue({ ...snapshot, careEvents }, mutation);
      if (!isCurrent) return false;
      dismissNotificationsOf(event.id);
      showToast(storeText('care.updated', { title: event.title }));
      return true;
    },

    async deleteCareEvent(eventId) {
      const { snapshot, showToast } = get();
      const event = snapshot.careEvents.find(({ id }) => id === eventId);
      if (!event) return;
      if (!mayCareFor(get(), event)) {
        showToast(storeText('care.noPermDelete'));
        return;
      }

      const careEvents = snapshot.careEvents.filter((other) => other !== event);

      const mutation = mutationOf('care_event', eventId, 'DELETE');
      const isCurrent = await persistAndQueue({ ...snapshot, careEvents }, mutation);
      if (!isCurrent) return;
      dismissNotificationsOf(eventId);
      showToast(storeText('care.deleted', { title: event.title }));
    },

    async toggleCareEventDone(eventId, decidedAtMs = Date.now()) {
      const { snapshot, showToast } = get();
      const event = snapshot.careEvents.find(({ id }) => id === eventId);
      if (!event) return false;
      if (!mayCareFor(get(), event)) {
        showToast(storeText('care.noPermMark'));
        return false;
      }

      const isDone = event.status !== 'DONE';
      const toggled: CareEvent = {
        ...event,
        status: isDone ? 'DONE' : 'SCHEDULED',
        updatedAtEpochMs: decidedAtMs,
      };
      const careEvents = snapshot.careEvents.map((other) => (other === event ? toggled : other));
      const following = isDone ? nextOccurrence(event, careEvents) : null;
      const next = { ...snapshot, careEvents: following ? [...careEvents, following] : careEvents };

      const isCurrent = await persistAndQueue(next, mutationOf('care_event', eventId, 'TOGGLE_DONE'));
      if (!isCurrent) return false;
      if (isDone) dismissNotificationsOf(eventId);
      if (following) {
        showToast(storeText('care.doneNext', { date: formatShortDateLocalized(following.dateIso) }));
      }
      return true;
    },

    async addWeightRecord(input) {
      const { snapshot, showToast } = get();
      if (!canStoreViewerManageMember(get(), input.memberId)) {
        showToast(storeText('care.noPermWeight'));
        return false;
      }

      const record: WeightRecord = { ...input, id: newRecordId('wt'), updatedAtEpochMs: Date.now() };
      const next = { ...snapshot, weightRecords: [...snapshot.weightRecords, record] };

      const isCurrent = await persistAndQueue(next, mutationOf('weight_record', record.id, 'CREATE'));
      if (isCurrent) {
        showToast(storeText('care.weightSaved', { weight: formatNumberLocalized(record.weightKg, 2) }));
      }
      return isCurrent;
    },
  };
}

/** Whoever may act for the member may, and whoever carries the event out. */
function mayCareFor(
  state: Pick<StoreState, 'snapshot' | 'session' | 'me'>,
  { memberId, responsibleId }: Pick<CareEvent, 'memberId' | 'responsibleId'>,
): boolean {
  return canStoreViewerManageMember(state, memberId) || resolveStoreViewer(state)?.id === responsibleId;
}

/**
 * Plans the next occurrence of an event that was just done.
 *
 * 1. It follows the planned date, or today when that would still lie in the past.
 * 2. There is none when the family has already planned the same for that day.
 * 3. Its id follows from that of the event, and its time of change is the event's: two people who both tick the event
 *    off plan the same occurrence, and whoever has changed that since wins.
 */
function nextOccurrence(done: CareEvent, events: readonly CareEvent[]): CareEvent | null {
  const { type, title, memberId, responsibleId, timeIso, repeatDays, notes, updatedAtEpochMs } = done;
  if (!repeatDays || repeatDays < 0) return null;
  const today = todayIso();
  const planned = addDays(done.dateIso, repeatDays);
  const dateIso = planned < today ? addDays(today, repeatDays) : planned;
  // One that does not come after this event is not its next: the event was moved beyond it.
  let id = idOfNext(done.id);
  while (events.some((event) => event.id === id && event.dateIso <= done.dateIso)) id = idOfNext(id);
  const isPlanned = events.some(
    (event) =>
      event.id === id ||
      (event.status === 'SCHEDULED' &&
        event.memberId === memberId &&
        event.type === type &&
        event.dateIso === dateIso &&
        folded(event.title) === folded(title)),
  );
  if (isPlanned) return null;
  return {
    id,
    type,
    title,
    memberId,
    responsibleId,
    dateIso,
    timeIso,
    repeatDays,
    status: 'SCHEDULED',
    ...(notes !== undefined && { notes }),
    updatedAtEpochMs,
  };
}

/** "care_1f0c9a2e", "care_1f0c9a2e-2", "care_1f0c9a2e-3" and so on. */
function idOfNext(id: string): string {
  const [, first, count = 1] = /^(.*?)(?:-(\d+))?$/s.exec(id) ?? [];
  return `${first}-${Number(count) + 1}`;
}
