import { todayIso } from '@/core/dates';
import { logger } from '@/core/logger';
import { tCore } from '@/core/texts';
import { syncCareEventToNativeCalendar } from '@/data/deviceCalendar/syncCareEvent';
import type { CareEvent } from '@/domain/records/care';
import type { StoreGet } from '@/store/storeState';
import { type CareEventForm, careEventFromForm } from './careEventForm';
import { followInCalendar } from './followInCalendar';

/**
 * Saves the event of one form. What could not be written to the disk stands in the family all the same and goes with
 * the next save, so it is remembered: the next try changes the event and adds none twice.
 *
 * Gives whether the store took it; where it did not, it has said why. Rejects when it could not be saved.
 */
export function createCareEventSaver(getState: StoreGet, writeToCalendar = syncCareEventToNativeCalendar) {
  let addedId = '';

  async function add(event: Omit<CareEvent, 'id' | 'updatedAtEpochMs'>): Promise<string> {
    const { snapshot, addCareEvent, updateCareEvent } = getState();
    const added = snapshot.careEvents.find(({ id }) => id === addedId);
    if (added) return (await updateCareEvent({ ...added, ...event })) ? added.id : '';

    const saved = addCareEvent(event);
    // Added at once, whether or not it can be written.
    const former = new Set(snapshot.careEvents);
    addedId = getState().snapshot.careEvents.find((other) => !former.has(other))?.id ?? '';
    return saved;
  }

  async function isWrittenToCalendar(
    event: Omit<CareEvent, 'status' | 'updatedAtEpochMs'>,
  ): Promise<boolean> {
    const { members, calendarSettings } = getState().snapshot;
    const member = members.find(({ id, isArchived }) => id === event.memberId && !isArchived);
    const name = member?.name ?? tCore('common.familyFallback', { ns: 'today' });
    try {
      return (await writeToCalendar(event, name, calendarSettings)).ok;
    } catch (error) {
      // The event is saved, and the calendar only a copy.
      logger.warn('Calendar', String(error));
      return false;
    }
  }

  return async function save(form: CareEventForm, editedId?: string): Promise<boolean> {
    const { snapshot, updateCareEvent } = getState();
    const event = careEventFromForm(form, todayIso());
    // One that was deleted meanwhile is added anew: what was typed must not be lost.
    const edited = snapshot.careEvents.find(({ id }) => id === editedId);
    if (edited) {
      const isUpdated = await updateCareEvent({ ...edited, ...event });
      if (isUpdated) followInCalendar(getState());
      return isUpdated;
    }

    const id = await add({ ...event, status: 'SCHEDULED' });
    if (!id) return false;
    const isInCalendar = form.addsToCalendar && (await isWrittenToCalendar({ ...event, id }));
    getState().showToast(
      tCore(isInCalendar ? 'careEventForm.toastAddedWithCalendar' : 'careEventForm.toastAdded', {
        ns: 'today',
        title: event.title,
      }),
    );
    return true;
  };
}
