import { todayIso } from '@/core/dates';
import { tCore } from '@/core/texts';
import { formatDoseLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import type { CalendarSettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import {
  type CalendarEntry,
  careEventEntry,
  careEventTitle,
  intakeEntry,
  titleWithNames,
} from './calendarEntry';
import {
  listUpcomingCareEvents,
  listUpcomingIntakes,
  type UpcomingCareEvent,
  type UpcomingIntake,
} from './upcoming';

export interface ScheduleEntry extends CalendarEntry {
  /** What tells of the family, also where the event's own texts hide it. */
  names: Record<'record' | 'member' | 'notes', string>;
}

/** Gives the family's coming care events and intakes as they stand in a calendar, the intakes in the order of their times. */
export function listScheduleEntries(
  snapshot: AppSnapshot,
  settings: CalendarSettings,
  viewer: FamilyMember | null | undefined,
): Record<'careEvents' | 'intakes', ScheduleEntry[]> {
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

function entryOfCareEvent({ event, member }: UpcomingCareEvent, settings: CalendarSettings): ScheduleEntry {
  const memberName = member?.name ?? tCore('defaults.family');
  const entry = careEventEntry(event, {
    title: careEventTitle(event.title, memberName, settings),
    notes:
      settings.privacyTitleMode === 'MASKED'
        ? tCore('calendar.maskedEventShort', { ns: 'platform' })
        : event.notes || tCore('calendar.careEventNotesDefault', { ns: 'platform' }),
  });
  return { ...entry, names: { record: event.title, member: memberName, notes: event.notes ?? '' } };
}

function entryOfIntake(upcoming: UpcomingIntake, settings: CalendarSettings): ScheduleEntry {
  const { course, member, slot } = upcoming;
  const names = {
    record: course.name,
    member: member.name,
    notes: `${course.name} (${formatDoseLabel(resolveSlotDoseAmount(course, slot), course.doseUnit)})`,
  };
  const entry = intakeEntry(
    upcoming,
    settings.privacyTitleMode === 'MASKED'
      ? {
          title: tCore('calendar.maskedIntakeTitle', { ns: 'platform' }),
          notes: tCore('calendar.maskedIntakeNotes', { ns: 'platform' }),
        }
      : { title: titleWithNames(names.record, names.member), notes: names.notes },
  );
  return { ...entry, names };
}
