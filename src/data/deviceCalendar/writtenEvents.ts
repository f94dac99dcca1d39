import { addDays, localDateTimeToEpochMs, todayIso } from '@/core/dates';
import { logger } from '@/core/logger';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { readSlotId } from '@/domain/schedule/slots';
import { calendar } from '@/platform/calendar';
import type { DeviceCalendarEvent } from '@/platform/calendar/types';
import { type CalendarEntry, deviceEventOf, readReferences, titleAtMinute } from './calendarEntry';
import { followedTexts } from './followedTexts';
import type { ScheduleEntry } from './scheduleEntries';

/** Where the event of a visit is looked for that was put off, or brought forward. */
const DAYS_LOOKED_BACK = 31;
const DAYS_LOOKED_AHEAD = 366;

/** Finds out what the calendar holds already. When it doesn't tell, nothing is known of it. */
export async function readWrittenEvents(
  calendarId: string,
  entries: readonly CalendarEntry[],
): Promise<DeviceCalendarEvent[]> {
  const today = todayIso();
  const startMs = localDateTimeToEpochMs(addDays(today, -DAYS_LOOKED_BACK), '00:00');
  const aheadMs = localDateTimeToEpochMs(addDays(today, DAYS_LOOKED_AHEAD), '23:59');
  const endMs = Math.max(aheadMs, ...entries.map((entry) => entry.startMs + entry.minutes * 60_000));
  try {
    return await calendar.listEvents(calendarId, startMs, endMs);
  } catch (error) {
    logger.warn('Calendar', String(error));
    return [];
  }
}

/**
 * Lets the events in the calendar follow what has become of their records. Gives how many had to.
 *
 * 1. One whose record was moved or renamed is so as well, but for what the user has written into it.
 * 2. One whose record is no longer planned goes, unless its time has passed.
 * 3. One whose record is unknown here stays: another phone of the family may write into the same calendar.
 */
export async function followRecords(
  written: readonly DeviceCalendarEvent[],
  entries: readonly ScheduleEntry[],
  snapshot: AppSnapshot,
): Promise<number> {
  const entriesByReference = new Map(entries.map((entry) => [entry.reference, entry]));
  let followed = 0;
  for (const event of written) {
    const [reference] = readReferences(event.notes);
    if (!reference) continue;
    const entry = entriesByReference.get(reference);
    if (entry) {
      const changed = { ...deviceEventOf(entry), ...followedTexts(event, entry) };
      if (changed.notes === event.notes && titleAtMinute(changed) === titleAtMinute(event)) continue;
      await calendar.updateEvent(event.id, changed);
    } else {
      if (event.startMs < Date.now() || !isKnown(reference, snapshot)) continue;
      await calendar.deleteEvent(event.id);
    }
    followed++;
  }
  return followed;
}

/** A care event is known by itself, an intake by its course. */
function isKnown(reference: string, { careEvents, medications }: AppSnapshot): boolean {
  const id = reference.slice(reference.indexOf(':') + 1);
  const recordId = readSlotId(id)?.medicationId ?? id;
  return [...careEvents, ...medications].some((record) => record.id === recordId);
}
