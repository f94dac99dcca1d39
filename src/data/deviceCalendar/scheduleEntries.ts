import { todayIso } from '@/core/dates';
import { tCore } from '@/core/texts';
import type { FamilyMember } from '@/domain/records/member';
import type { CalendarSettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { type CalendarEntry, careEventEntry, careEventTitle, intakeEntry } from './calendarEntry';
import {
  listUpcomingCareEvents,
  listUpcomingIntakes,
  type UpcomingCareEvent,
  type UpcomingIntake,
} from './upcoming';

/** Gives the family's coming care events and intakes as they stand in a calendar, the intakes in the order of their times. */
export function listScheduleEntries(
  snapshot: AppSnapshot,
  settings: CalendarSettings,
  viewer: FamilyMember | null | undefined,
): Record<'careEvents' | 'intakes', CalendarEntry[]> {
  const today = todayIso();
  const seenBy = viewer ?? snapshot.members.find(({ isCurrentUser }) => isCurrentUser);
  return {
    careEvents: listUpcomingCareEvents(snapshot, today).map((upcoming) =>
      entryOfCareEvent(upcoming, settings),
    ),
    intakes: listUpcomingIntakes(snapshot, seenBy, today).map((upcoming) =>
      entryOfIntake(upcoming, settings),
    ),
  };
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
