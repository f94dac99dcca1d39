import { isValidIsoDate, localDateTimeToEpochMs } from '@/core/dates';
import { tCore } from '@/core/texts';
import type { CareEvent } from '@/domain/records/care';
import type { CalendarSettings } from '@/domain/records/settings';
import { calendar } from '@/platform/calendar';
import { ensureKalvioCalendarId, withReference } from './kalvioCalendar';

const DEFAULT_TIME = '10:00';
const LENGTH_MS = 30 * 60_000;
const ALARM_MINUTES = -15;

type CalendarCareEvent = Pick<CareEvent, 'title' | 'dateIso' | 'timeIso' | 'notes'> & { id?: string };

export type CareEventWrite = { ok: true } | { ok: false; reason: 'permission' | 'invalid_date' };

/**
 * Writes one care event into the device's calendar. It doesn't look whether the event is there already. Rejects when
 * the device's calendar fails.
 */
export async function syncCareEventToNativeCalendar(
  event: CalendarCareEvent,
  memberName: string,
  { targetCalendarName, privacyTitleMode, preventDuplicateReminders }: CalendarSettings,
): Promise<CareEventWrite> {
  const calendarId = await ensureKalvioCalendarId(targetCalendarName);
  if (!calendarId) return { ok: false, reason: 'permission' };
  if (!isValidIsoDate(event.dateIso)) return { ok: false, reason: 'invalid_date' };

  const isMasked = privacyTitleMode === 'MASKED';
  const notes = isMasked
    ? tCore('calendar.maskedCareNotes', { ns: 'platform' })
    : event.notes || tCore('calendar.createdFromKalvio', { ns: 'platform' });
  const startMs = localDateTimeToEpochMs(event.dateIso, event.timeIso || DEFAULT_TIME);
  await calendar.createEvent(calendarId, {
    title: isMasked
      ? tCore('calendar.maskedCareTitle', { ns: 'platform' })
      : `${event.title} · ${memberName}`,
    notes: event.id ? withReference(notes, `care:${event.id}`) : notes,
    startMs,
    endMs: startMs + LENGTH_MS,
    // The app reminds by itself.
    alarmOffsets: preventDuplicateReminders ? [] : [ALARM_MINUTES],
  });
  return { ok: true };
}
