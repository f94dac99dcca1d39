import { addDays, localDateTimeToEpochMs, todayIso } from '@/core/dates';
import { logger } from '@/core/logger';
import { tCore } from '@/core/texts';
import type { FamilyMember } from '@/domain/records/member';
import type { CalendarSettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { calendar } from '@/platform/calendar';
import {
  type CalendarEntry,
  careEventEntry,
  careEventTitle,
  intakeEntry,
  readReferences,
  writeEntry,
} from './calendarEntry';
import { ensureKalvioCalendarId } from './kalvioCalendar';
import {
  listUpcomingCareEvents,
  listUpcomingIntakes,
  type UpcomingCareEvent,
  type UpcomingIntake,
} from './upcoming';

/** The later ones follow with later runs. */
const MOST_INTAKES = 14;
const DAYS_LOOKED_AT = 90;

export type SnapshotSync = { ok: true; created: number } | { ok: false; created: 0; reason: 'permission' };

/**
 * Writes the coming care events and the next intakes into the device's calendar. What a former run wrote stays as it is,
 * also when the family has changed it since. Rejects when the device's calendar fails; what was written until then
 * stays.
 */
export async function syncSnapshotToNativeCalendar(
  snapshot: AppSnapshot,
  settings: CalendarSettings,
  viewer?: FamilyMember | null,
): Promise<SnapshotSync> {
  const calendarId = await ensureKalvioCalendarId(settings.targetCalendarName);
  if (!calendarId) return { ok: false, created: 0, reason: 'permission' };

  const today = todayIso();
  const seenBy = viewer ?? snapshot.members.find(({ isCurrentUser }) => isCurrentUser);
  const careEvents = listUpcomingCareEvents(snapshot, today);
  const intakes = listUpcomingIntakes(snapshot, seenBy, today).slice(0, MOST_INTAKES);
  let lastDay = addDays(today, DAYS_LOOKED_AT);
  for (const { dateIso } of careEvents) if (dateIso > lastDay) lastDay = dateIso;
  const { references, titles } = await readWritten(calendarId, today, lastDay);
  // Masked titles are all alike: they tell nothing of what an event stands for.
  const isNamed = settings.privacyTitleMode !== 'MASKED';
  const isWritten = (entry: CalendarEntry) =>
    references.has(entry.reference) || (isNamed && titles.has(titleAtMinute(entry)));

  let created = 0;
  const entries = [
    ...careEvents.map((upcoming) => entryOfCareEvent(upcoming, settings)),
    ...intakes.map((upcoming) => entryOfIntake(upcoming, settings)),
  ];
  for (const entry of entries) {
    if (isWritten(entry)) continue;
    await writeEntry(calendarId, entry, settings);
    references.add(entry.reference);
    created++;
  }
  return { ok: true, created };
}

/** Finds out what the calendar holds already. When it doesn't tell, everything is written again. */
async function readWritten(calendarId: string, firstDay: string, lastDay: string) {
  const references = new Set<string | null>();
  const titles = new Set<string>();
  try {
    const startMs = localDateTimeToEpochMs(firstDay, '00:00');
    const endMs = localDateTimeToEpochMs(lastDay, '23:59');
    for (const event of await calendar.listEvents(calendarId, startMs, endMs)) {
      for (const reference of readReferences(event.notes)) references.add(reference);
      titles.add(titleAtMinute(event));
    }
  } catch (error) {
    logger.warn('Calendar', String(error));
  }
  return { references, titles };
}

/** Two events of one title in the same minute are the same event. */
function titleAtMinute({ title, startMs }: Pick<CalendarEntry, 'title' | 'startMs'>): string {
  return `${title}@${Math.trunc(startMs / 60_000)}`;
}

function entryOfCareEvent({ event, member }: UpcomingCareEvent, settings: CalendarSettings): CalendarEntry {
  const memberName = member?.name ?? tCore('defaults.family');
  return careEventEntry(event, {
    title: careEventTitle(event.title, memberName, settings),
    notes:
      settings.privacyTitleMode === 'MASKED'
        ? tCore('calendar.maskedEventShort', { ns: 'platform' })
        : event.notes || tCore('calendar.careEventNotesDefault', { ns: 'platform' }),
  });
}

function entryOfIntake(upcoming: UpcomingIntake, settings: CalendarSettings): CalendarEntry {
  const { course, member, slot } = upcoming;
  return intakeEntry(
    upcoming,
    settings.privacyTitleMode === 'MASKED'
      ? {
          title: tCore('calendar.maskedIntakeTitle', { ns: 'platform' }),
          notes: tCore('calendar.maskedIntakeNotes', { ns: 'platform' }),
        }
      : {
          title: `${course.name} · ${member.name}`,
          notes: `${course.name} (${resolveSlotDoseAmount(course, slot)})`,
        },
  );
}
