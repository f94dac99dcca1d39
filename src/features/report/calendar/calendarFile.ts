import { buildSettings } from '@/core/appConfig';
import { computeSnoozeTarget, todayIso } from '@/core/dates';
import { appLanguageToLocale } from '@/core/languages';
import { getActiveLocale, tCore } from '@/core/texts';
import {
  CARE_EVENT_MINUTES,
  INTAKE_MINUTES,
  listUpcomingCareEvents,
  listUpcomingIntakes,
} from '@/data/deviceCalendar/upcoming';
import type { FamilyMember } from '@/domain/records/member';
import type { CalendarSettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';

const MOST_INTAKES = 80;

interface CalendarEntry {
  /** Calendars know an event by it when the file is imported again. */
  uid: string;
  /** The path of the app's page. */
  link: string;
  title: string;
  dateIso: string;
  timeHHmm: string;
  minutes: number;
  alarmMinutesBefore: number;
}

/**
 * Writes the coming intakes and care events as an iCalendar file (RFC 5545). Its times have no zone: a medicine is due at
 * eight wherever its taker is.
 */
export function generateCalendarIcs(
  snapshot: AppSnapshot,
  settings: CalendarSettings,
  viewer?: FamilyMember | null,
  language?: string | null,
): string {
  const locale = appLanguageToLocale(language || snapshot.language, getActiveLocale());
  const seenBy = viewer ?? snapshot.members.find(({ isCurrentUser }) => isCurrentUser);
  const isMasked = settings.privacyTitleMode === 'MASKED';
  const today = todayIso();
  const titleOf = (member: FamilyMember | undefined, subject: string) =>
    `Kalvio · ${member?.name ?? ''}: ${subject}`;

  const intakes = listUpcomingIntakes(snapshot, seenBy, today)
    .slice(0, MOST_INTAKES)
    .map(({ slot, course, member, dateIso, timeHHmm }) => ({
      uid: `kalvio-slot-${slot.id}`,
      link: `intake/${slot.id}`,
      title: isMasked
        ? tCore('calendar.maskedIntakeSummary', { ns: 'report', lng: locale })
        : titleOf(member, course.name),
      dateIso,
      timeHHmm,
      minutes: INTAKE_MINUTES,
      alarmMinutesBefore: 0,
    }));
  const careEvents = listUpcomingCareEvents(snapshot, today).map(({ event, member, dateIso, timeHHmm }) => ({
    uid: `kalvio-care-${event.id}`,
    link: `care-event/${event.id}`,
    title: isMasked
      ? tCore('calendar.maskedCareEventSummary', { ns: 'report', lng: locale })
      : titleOf(member, event.title),
    dateIso,
    timeHHmm,
    minutes: CARE_EVENT_MINUTES,
    alarmMinutesBefore: 15,
  }));
  const stamp = formatUtcIcsStamp();
  return [
    'BEGIN:VCALENDAR',
    'VERSION:2.0',
    `PRODID:-//Kalvio//Orvane 2.0//${locale.toUpperCase()}`,
    'CALSCALE:GREGORIAN',
    `X-WR-CALNAME:${escapeIcsText(settings.targetCalendarName || 'Kalvio')}`,
    ...[...intakes, ...careEvents].flatMap((entry) => eventLines(entry, stamp)),
    'END:VCALENDAR',
  ].join('\r\n');
}

function eventLines(entry: CalendarEntry, stamp: string): string[] {
  const { uid, link, dateIso, timeHHmm, minutes, alarmMinutesBefore } = entry;
  const title = escapeIcsText(entry.title);
  const end = computeSnoozeTarget(dateIso, timeHHmm, minutes);
  return [
    'BEGIN:VEVENT',
    `UID:${escapeIcsText(uid)}@${new URL(buildSettings.webOrigin).hostname}`,
    `DTSTAMP:${stamp}`,
    `DTSTART:${localStamp(dateIso, timeHHmm)}`,
    `DTEND:${localStamp(end.dateIso, end.timeHHmm)}`,
    `SUMMARY:${title}`,
    `DESCRIPTION:${escapeIcsText(`${buildSettings.linkScheme}://${link}`)}`,
    'BEGIN:VALARM',
    'ACTION:DISPLAY',
    `DESCRIPTION:${title}`,
    `TRIGGER:-PT${alarmMinutesBefore}M`,
    'END:VALARM',
    'END:VEVENT',
  ];
}

/** "20260305T063012Z" */
export function formatUtcIcsStamp(time: Date = new Date()): string {
  return time.toISOString().replace(/\.\d+|[-:]/g, '');
}

export function escapeIcsText(text: string): string {
  return text
    .replaceAll('\\', '\\\\')
    .replace(/\r\n?|\n/g, '\\n')
    .replaceAll(',', '\\,')
    .replaceAll(';', '\\;');
}

/** "20260305T083000" */
function localStamp(dateIso: string, timeHHmm: string): string {
  return `${dateIso}T${timeHHmm}00`.replace(/[-:\s]/g, '');
}
