import type { FamilyMember } from '@/domain/records/member';
import type { CalendarSettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { readReferences, titleAtMinute, writeEntry } from './calendarEntry';
import { ensureKalvioCalendarId, findKalvioCalendarId } from './kalvioCalendar';
import { listScheduleEntries } from './scheduleEntries';
import { followRecords, readWrittenEvents } from './writtenEvents';

/** The later ones follow with later runs. */
const MOST_INTAKES = 14;

/** `followed` counts the events that were moved, renamed or deleted. */
export type SnapshotSync =
  { ok: true; created: number; followed: number } | { ok: false; created: 0; reason: 'permission' };

/**
 * Writes the coming care events and the next intakes into the device's calendar, and lets what a former run wrote follow
 * the family's changes. Rejects when the device's calendar fails; what was written until then stays.
 */
export async function syncSnapshotToNativeCalendar(
  snapshot: AppSnapshot,
  settings: CalendarSettings,
  viewer?: FamilyMember | null,
): Promise<SnapshotSync> {
  const calendarId = await ensureKalvioCalendarId(settings.targetCalendarName);
  if (!calendarId) return { ok: false, created: 0, reason: 'permission' };

  const { careEvents, intakes } = listScheduleEntries(snapshot, settings, viewer);
  const entries = [...careEvents, ...intakes];
  let written = await readWrittenEvents(calendarId, entries);
  const followed = await followRecords(written, entries, snapshot);
  if (followed > 0) written = await readWrittenEvents(calendarId, entries);
  const references = new Set<string | null>(written.flatMap(({ notes }) => readReferences(notes)));
  // Masked titles are all alike: they tell nothing of what an event stands for. One medicine may have two courses.
  const known = new Set<string | null>(entries.map(({ reference }) => reference));
  const others = written.filter(
    ({ notes }) => !readReferences(notes).some((reference) => known.has(reference)),
  );
  const titles = new Set(settings.privacyTitleMode === 'MASKED' ? [] : others.map(titleAtMinute));

  let created = 0;
  for (const entry of [...careEvents, ...intakes.slice(0, MOST_INTAKES)]) {
    if (references.has(entry.reference) || titles.has(titleAtMinute(entry))) continue;
    await writeEntry(calendarId, entry, settings);
    references.add(entry.reference);
    created++;
  }
  return { ok: true, created, followed };
}

/** After a single change: what the device's calendar holds already follows it. Asks for nothing, and adds nothing. */
export async function followInNativeCalendar(snapshot: AppSnapshot): Promise<void> {
  const { calendarSettings } = snapshot;
  const calendarId = await findKalvioCalendarId(calendarSettings.targetCalendarName);
  if (!calendarId) return;
  const { careEvents, intakes } = listScheduleEntries(snapshot, calendarSettings, null);
  const entries = [...careEvents, ...intakes];
  await followRecords(await readWrittenEvents(calendarId, entries), entries, snapshot);
}
