import { localDateTimeToEpochMs } from '@/core/dates';
import { tCore } from '@/core/texts';
import type { CareEvent } from '@/domain/records/care';
import type { CalendarSettings } from '@/domain/records/settings';
import { calendar } from '@/platform/calendar';
import { CARE_EVENT_MINUTES, careEventTime, INTAKE_MINUTES, type UpcomingIntake } from './upcoming';

const REFERENCE = /\[kalvio-ref:([^\]]+)\]/g;

/** An event for the device's calendar. */
export interface CalendarEntry {
  /** The record that it stands for, such as "care:care_1"; null for one that has no id yet. */
  reference: string | null;
  title: string;
  notes: string;
  startMs: number;
  minutes: number;
  alarmOffset: number;
}

type EntryTexts = Pick<CalendarEntry, 'title' | 'notes'>;

export function careEventEntry(
  event: Pick<CareEvent, 'dateIso' | 'timeIso'> & { id?: string },
  texts: EntryTexts,
): CalendarEntry {
  return {
    ...texts,
    reference: event.id ? `care:${event.id}` : null,
    startMs: localDateTimeToEpochMs(event.dateIso, careEventTime(event)),
    minutes: CARE_EVENT_MINUTES,
    alarmOffset: -15,
  };
}

export function careEventTitle(title: string, memberName: string, { privacyTitleMode }: CalendarSettings) {
  return privacyTitleMode === 'MASKED'
    ? tCore('calendar.maskedCareTitle', { ns: 'platform' })
    : titleWithNames(title, memberName);
}

export function titleWithNames(record: string, member: string): string {
  return `${record} · ${member}`;
}

export function intakeEntry({ slot, dateIso, timeHHmm }: UpcomingIntake, texts: EntryTexts): CalendarEntry {
  return {
    ...texts,
    reference: `slot:${slot.id}`,
    startMs: localDateTimeToEpochMs(dateIso, timeHHmm),
    minutes: INTAKE_MINUTES,
    alarmOffset: -5,
  };
}

export async function writeEntry(
  calendarId: string,
  entry: CalendarEntry,
  { preventDuplicateReminders }: CalendarSettings,
): Promise<void> {
  await calendar.createEvent(calendarId, {
    ...deviceEventOf(entry),
    // The app reminds by itself.
    alarmOffsets: preventDuplicateReminders ? [] : [entry.alarmOffset],
  });
}

/** The notes end with the reference: by this line a synchronisation recognises what is in the calendar already. */
export function deviceEventOf({ reference, title, notes, startMs, minutes }: CalendarEntry) {
  return {
    title,
    notes: reference ? `${notes}\n[kalvio-ref:${reference}]` : notes,
    startMs,
    endMs: startMs + minutes * 60_000,
  };
}

/** Two events of one title in the same minute are the same event. */
export function titleAtMinute({ title, startMs }: Pick<CalendarEntry, 'title' | 'startMs'>): string {
  return `${title}@${Math.trunc(startMs / 60_000)}`;
}

export function readReferences(notes: string): string[] {
  return [...notes.matchAll(REFERENCE)].flatMap(([, reference]) => reference ?? []);
}
