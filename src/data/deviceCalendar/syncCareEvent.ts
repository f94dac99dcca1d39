import { isValidIsoDate } from '@/core/dates';
import { tCore } from '@/core/texts';
import type { CareEvent } from '@/domain/records/care';
import type { CalendarSettings } from '@/domain/records/settings';
import { careEventEntry, careEventTitle, writeEntry } from './calendarEntry';
import { ensureKalvioCalendarId } from './kalvioCalendar';

type CalendarCareEvent = Pick<CareEvent, 'title' | 'dateIso' | 'timeIso' | 'notes'> & { id?: string };

export type CareEventWrite = { ok: true } | { ok: false; reason: 'permission' | 'invalid_date' };

/**
 * Writes one care event into the device's calendar. It doesn't look whether the event is there already. Rejects when
 * the device's calendar fails.
 */
export async function syncCareEventToNativeCalendar(
  event: CalendarCareEvent,
  memberName: string,
  settings: CalendarSettings,
): Promise<CareEventWrite> {
  const calendarId = await ensureKalvioCalendarId(settings.targetCalendarName);
  if (!calendarId) return { ok: false, reason: 'permission' };
  if (!isValidIsoDate(event.dateIso)) return { ok: false, reason: 'invalid_date' };

  const title = careEventTitle(event.title, memberName, settings);
  const notes =
    settings.privacyTitleMode === 'MASKED'
      ? tCore('calendar.maskedCareNotes', { ns: 'platform' })
      : event.notes || tCore('calendar.createdFromKalvio', { ns: 'platform' });
  await writeEntry(calendarId, careEventEntry(event, { title, notes }), settings);
  return { ok: true };
}
