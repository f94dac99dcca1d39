import { SUPPORTED_LOCALE_CODES } from '@/core/languages';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import type { DeviceCalendarEvent } from '@/platform/calendar/types';
import { deviceEventOf, titleWithNames } from './calendarEntry';
import type { ScheduleEntry } from './scheduleEntries';

const TITLES_WITHOUT_NAMES = ['calendar.maskedCareTitle', 'calendar.maskedIntakeTitle'] as const;
/** One that holds another comes before it. */
const USUAL_NOTES = [
  'calendar.maskedCareNotes',
  'calendar.maskedIntakeNotes',
  'calendar.careEventNotesDefault',
  'calendar.createdFromKalvio',
  'calendar.maskedEventShort',
] as const;

type EventTexts = Pick<DeviceCalendarEvent, 'title' | 'notes'>;

/**
 * Gives the texts of an event as they should stand now. Only what the app has written changes; what the user wrote in
 * its place, or added to it, is his.
 *
 * 1. The app's own words give way to those of now, as when names are to be hidden, or shown.
 * 2. A title that is the app's but for one of its two names was written before the record, or its member, was renamed.
 * 3. Notes change with the title, and when they name what is to be hidden.
 * 4. A former dose never stays: somebody may take it by the calendar.
 */
export function followedTexts(
  { title: shown, notes: shownNotes }: EventTexts,
  entry: ScheduleEntry,
): EventTexts {
  const title = followedTitle(shown, entry);
  const { record, member, notes } = entry.names;
  const hidesNames = entry.title !== titleWithNames(record, member);
  const isNamedInNotes = hidesNames && notes !== '' && shownNotes.includes(notes);
  const [shownRecord] = shown.split(titleWithNames('', ''));
  const formerDose = shownNotes.includes(notes) ? undefined : findDose(shownNotes, [record, shownRecord]);
  if (title === shown && !isNamedInNotes && !formerDose) return { title, notes: shownNotes };

  const written = [notes, formerDose, ...inAllLanguages(USUAL_NOTES)].find(
    (text) => text && shownNotes.includes(text),
  );
  if (written) return { title, notes: shownNotes.replace(written, () => entry.notes) };
  // The record's notes from before they were changed.
  return { title, notes: hidesNames ? deviceEventOf(entry).notes : shownNotes };
}

function followedTitle(shown: string, { title, names: { record, member } }: ScheduleEntry): string {
  const withNames = titleWithNames(record, member);
  const written = [withNames, ...inAllLanguages(TITLES_WITHOUT_NAMES)].find((text) => shown.includes(text));
  if (written) return shown.replace(written, () => title);

  const hasHalf = shown.startsWith(titleWithNames(record, '')) || shown.endsWith(titleWithNames('', member));
  const isAddedTo = title === withNames && shown.includes(record) && shown.includes(member);
  return hasHalf && !isAddedTo ? title : shown;
}

/** Finds what the app has written of a dose, such as "Paracetamol (0.5 tab.)", under one of the medicine's names. */
function findDose(notes: string, names: readonly string[]): string | undefined {
  for (const name of names.filter(Boolean)) {
    const [, behind = ''] = notes.split(`${name} (`);
    const [dose] = /^\d[^)]*\)/.exec(behind) ?? [];
    if (dose) return `${name} (${dose}`;
  }
}

function inAllLanguages(keys: readonly TextKey<'platform'>[]): string[] {
  return keys.flatMap((key) => SUPPORTED_LOCALE_CODES.map((lng) => tCore(key, { ns: 'platform', lng })));
}
