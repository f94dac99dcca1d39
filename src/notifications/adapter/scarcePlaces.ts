import { addDays, localDateTimeToEpochMs, todayIso } from '@/core/dates';
import { isCareSlotId } from '../slotIdentifiers';
import type { ReminderAlarm } from '../types';

type Choice = (alarm: ReminderAlarm) => boolean;

/**
 * Leaves out reminders where the tray has too few places for all of them. The dose's own is never left out, nor what
 * announces a visit: once that is due, it is too late to set out.
 *
 * 1. For a day, each dose has its place. The first to give way are follow-ups and announcements that share their instant
 *    with another one, which rings for all.
 * 2. Until the end of tomorrow too, for who opens the app a little later than today. The coming day gives no more for it
 *    than those that share their instant.
 * 3. After tomorrow neither takes the place of a dose, so that a weekend without the app is no silent one. What comes
 *    after the doses alone have filled the tray stays: it rings for who clears the tray himself.
 */
export function fitIntoPlaces(
  alarms: readonly ReminderAlarm[],
  places: number,
  placesUntilTomorrow: number,
): readonly ReminderAlarm[] {
  const sharesInstant = createSharing(alarms);
  const forADay = leaveOut(alarms, inADay(), places, [
    sharesInstant,
    isAnnouncedDose,
    (alarm) => alarm.isRepeat,
  ]);
  const untilTomorrow = leaveOut(forADay, endOfTomorrow(), placesUntilTomorrow, [
    sharesInstant,
    (alarm) => isExtra(alarm) && alarm.triggerAtMillis >= inADay(),
  ]);
  const isLaterExtra: Choice = (alarm) => isExtra(alarm) && alarm.triggerAtMillis >= endOfTomorrow();
  const firstWithoutPlace = untilTomorrow.filter((alarm) => !isLaterExtra(alarm))[placesUntilTomorrow];
  const fullAt = firstWithoutPlace?.triggerAtMillis ?? Number.POSITIVE_INFINITY;
  return leaveOut(untilTomorrow, fullAt + 1, placesUntilTomorrow, [isLaterExtra]);
}

export function inADay(): number {
  return Date.now() + 86_400_000;
}

export function endOfTomorrow(): number {
  return localDateTimeToEpochMs(addDays(todayIso(), 2), '00:00');
}

/** Of what may go, the earlier choices come first, and of each the latest alarms. */
function leaveOut(
  alarms: readonly ReminderAlarm[],
  untilMillis: number,
  places: number,
  choices: readonly Choice[],
): readonly ReminderAlarm[] {
  const coming = alarms.filter(({ triggerAtMillis }) => triggerAtMillis < untilMillis).reverse();
  const missing = coming.length - places;
  if (missing <= 0) return alarms;
  const spared = new Set(choices.flatMap((choice) => coming.filter(choice)));
  const leftOut = new Set([...spared].slice(0, missing));
  return alarms.filter((alarm) => !leftOut.has(alarm));
}

function createSharing(alarms: readonly ReminderAlarm[]): Choice {
  const firstOfInstant = new Map<string, ReminderAlarm>();
  const keyOf = ({ alarmKind, triggerAtMillis }: ReminderAlarm) => `${alarmKind} ${triggerAtMillis}`;
  for (const alarm of alarms) {
    if (!firstOfInstant.has(keyOf(alarm))) firstOfInstant.set(keyOf(alarm), alarm);
  }
  return (alarm) => isExtra(alarm) && firstOfInstant.get(keyOf(alarm)) !== alarm;
}

function isExtra(alarm: ReminderAlarm): boolean {
  return alarm.isRepeat || isAnnouncedDose(alarm);
}

function isAnnouncedDose({ slotId, isPreReminder }: ReminderAlarm): boolean {
  return isPreReminder === true && !isCareSlotId(slotId);
}
