import { followInNativeCalendar } from '@/data/deviceCalendar/syncSnapshot';
import type { CareEvent } from '@/domain/records/care';
import { inBackground } from '@/store/inBackground';
import type { StoreState } from '@/store/storeState';

/** After an edit or a deletion: an event that stands in the device's calendar as well follows there. */
export function followInCalendar({ snapshot }: StoreState, deleted?: CareEvent): void {
  // Only what the family knows of goes from the calendar, and this one is no longer planned.
  const careEvents = deleted
    ? [...snapshot.careEvents, { ...deleted, status: 'DONE' as const }]
    : snapshot.careEvents;
  // Intakes wait for a synchronisation: it alone writes those of a new time as it takes the former ones away.
  inBackground(() => followInNativeCalendar({ ...snapshot, careEvents, medications: [] }));
}
