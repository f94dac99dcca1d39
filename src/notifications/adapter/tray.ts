import { localDateTimeToEpochMs, todayIso } from '@/core/dates';
import type { Notifications, PostedNotification } from '@/platform/notifications/types';
import { DEFAULT_REMINDER_HORIZON_MS } from '../reminderPlan';
import { isPresentedUpdateNotification } from '../targets';
import type { ReminderAlarm } from '../types';
import { attempt, attemptAll } from './attempt';
import type { Device } from './device';
import { endOfTomorrow, fitIntoPlaces, inADay } from './scarcePlaces';

/** The notifications that ask to open the app: before the tray is full, and where the plan ends. */
export const TRAY_FULL_IDENTIFIER = 'kalvio_tray_full';
export const PLAN_END_IDENTIFIER = 'kalvio_plan_end';

/** For Android's own summary, for the one that asks to open the app, and for what the family or an update sends. */
const KEPT_FREE = 4;
const RECENT_MS = 3 * 3_600_000;

interface TrayPlan {
  /** Those to post. */
  reminders: readonly ReminderAlarm[];
  /** The last one that finds a place if nobody opens the app, or null when all of them do. */
  lastWithRoom: ReminderAlarm | null;
}

/**
 * Sees to it that the reminders find a place in the phone's tray, which drops what comes when it is full.
 *
 * 1. What rang on a past day goes once the app is open: what is still to be taken stands there.
 * 2. Where places are short, what can be spared is not posted.
 * 3. What rang earlier today makes room for the rest, the oldest first.
 *
 * A visit months ahead takes no place from what is due this week.
 */
export async function planTray(
  { notifications, appState }: Device,
  alarms: readonly ReminderAlarm[],
): Promise<TrayPlan> {
  const places = notifications.mostShown - KEPT_FREE;
  const shown = await attempt(() => notifications.getPresented(), []);
  const endOfWeek = Date.now() + DEFAULT_REMINDER_HORIZON_MS;
  const coming = alarms.filter(({ triggerAtMillis }) => triggerAtMillis <= endOfWeek);
  const reminders = fitIntoPlaces(coming, places, places - shown.filter(isRecent).length);
  const roomUntil = (millis: number) =>
    places - reminders.filter(({ triggerAtMillis }) => triggerAtMillis < millis).length;
  const room = { ofRecent: roomUntil(inADay()), ofOlder: roomUntil(endOfTomorrow()) };
  const staying = appState.current() === 'active' ? await makeRoom(notifications, shown, room) : shown;
  const wanted = [...reminders, ...alarms.slice(coming.length)];
  return { reminders: wanted, lastWithRoom: findLastWithRoom(wanted, places - staying.length) };
}

export async function dismissAll(
  notifications: Notifications,
  shown: readonly PostedNotification[],
): Promise<void> {
  await attemptAll(shown.map((notification) => () => notifications.dismiss(notification.identifier)));
}

async function makeRoom(
  notifications: Notifications,
  shown: readonly PostedNotification[],
  room: { ofRecent: number; ofOlder: number },
): Promise<readonly PostedNotification[]> {
  const today = localDateTimeToEpochMs(todayIso(), '00:00');
  const isStillOf = (notification: PostedNotification) =>
    // Updates have an end of their own.
    isPresentedUpdateNotification(notification) ||
    (!asksToOpen(notification) && (isRecent(notification) || shownAt(notification) >= today));
  const staying = shown
    .filter(isStillOf)
    .sort((a, b) => shownAt(b) - shownAt(a))
    .filter((notification, index) => index < (isRecent(notification) ? room.ofRecent : room.ofOlder));
  await dismissAll(
    notifications,
    shown.filter((notification) => !staying.includes(notification)),
  );
  return staying;
}

/** The alarms of one instant find room together. */
function findLastWithRoom(alarms: readonly ReminderAlarm[], room: number): ReminderAlarm | null {
  const firstWithout = alarms[Math.max(0, room)];
  if (!firstWithout) return null;
  const before = alarms.filter((alarm) => alarm.triggerAtMillis < firstWithout.triggerAtMillis);
  return before.at(-1) ?? alarms[0];
}

export function asksToOpen({ identifier }: { identifier: string }): boolean {
  return identifier === TRAY_FULL_IDENTIFIER || identifier.startsWith(PLAN_END_IDENTIFIER);
}

function isRecent(notification: PostedNotification): boolean {
  return shownAt(notification) > Date.now() - RECENT_MS;
}

function shownAt({ dateMs }: PostedNotification): number {
  return dateMs ?? Date.now();
}
