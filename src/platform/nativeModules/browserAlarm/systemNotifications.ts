import { toForeignId } from '@/platform/notifications/foreignId';
import type { PageAlarm, PressedAction } from './alarmRecords';
import { inTurn } from './alarmStore';
import { actionTexts, type PageLocale } from './alarmTexts';
import { dateIsoOf, dayNumberAt, instantOf, minuteOfDay, minutesAfter, timeHHmmOf } from './localDays';

/*
 * Only notifications of a service worker have buttons. The worker controls no page: it answers the presses, and
 * leaves those on buttons in a cache until a page takes them over.
 */

const WORKER = '/alarm-notifications/worker.js';
const PRESSED = 'kalvio-pressed-alarms';
/**
 * Showing and asking for what is shown take turns. Chromium forgets a notification that is just appearing when it is
 * asked: it stands there, and nothing takes it away any more.
 */
const SHOWN = 'kalvio-shown-alarms';
const SNOOZE_MINUTES = 15;
/** Last night's may still be answered after midnight. */
const RECENT_MS = 3 * 3_600_000;
const CARE_PREFIX = 'care_';

/** What the worker writes down of a press: ids and times, no names. */
type PressedButton = Omit<PressedAction, 'newTimeHHmm' | 'newDateIso'>;
type IntakeRef = Pick<PressedAction, 'slotId' | 'medicationId' | 'dateIso' | 'scheduledTime'>;

type WorkerMessage = { kalvioAlarm?: 'pressed' } | { kalvioAlarm?: 'open'; link: string };

/** Members that browsers have and the compiler's list of them lacks. */
interface AlarmNotificationOptions extends NotificationOptions {
  renotify: boolean;
  actions: { action: PressedAction['action']; title: string }[];
}

export function mayShowNotifications(): boolean {
  return typeof Notification !== 'undefined' && Notification.permission === 'granted';
}

/** Fetches the worker before an alarm needs it: there may be no network by then. */
export async function prepareSystemNotifications(): Promise<void> {
  // An alarm tries again.
  await findRegistration().catch(() => null);
}

/** Replaces an earlier notification of the same alarm. Answers whether it is shown. */
export async function showSystemNotification(
  alarm: PageAlarm,
  locale: PageLocale,
  isSilent: boolean,
): Promise<boolean> {
  if (!mayShowNotifications()) return false;
  const registration = await findRegistration();
  const texts = actionTexts(locale);
  const options: AlarmNotificationOptions = {
    body: alarm.body,
    tag: toForeignId(alarm.requestCode),
    renotify: true,
    silent: isSilent,
    requireInteraction: true,
    data: { link: linkOf(alarm), intake: refOf(alarm), shownAt: Date.now() },
    actions: [
      { action: 'TAKE', title: texts.take },
      { action: 'SNOOZE', title: texts.snooze },
    ],
  };
  await inTurn(SHOWN, async () => registration?.showNotification(alarm.title, options));
  return registration !== null;
}

/** Takes away the notifications of an intake, or all. */
export async function closeSystemNotifications(slotId?: string): Promise<void> {
  for (const notification of await findShown()) {
    if (slotId === undefined || slotIdOf(notification) === slotId) notification.close();
  }
}

/** They name no day: whoever sees Monday's weekly tablets beside today's pills would take them again. */
export async function closeThoseOfPastDays(): Promise<void> {
  const now = Date.now();
  const until = Math.min(instantOf(dayNumberAt(now), '00:00'), now - RECENT_MS);
  for (const notification of await findShown()) {
    if (notification.data?.shownAt < until) notification.close();
  }
}

export async function listShownSlotIds(): Promise<string[]> {
  return (await findShown()).map(slotIdOf);
}

export async function findShown(): Promise<Notification[]> {
  const registration = await navigator.serviceWorker?.getRegistration(WORKER);
  return inTurn(SHOWN, async () => (await registration?.getNotifications()) ?? []);
}

function slotIdOf({ data }: Notification): string {
  return data?.intake?.slotId ?? '';
}

/** Reads the buttons pressed since they were last removed. */
export async function readPressedActions(): Promise<PressedAction[]> {
  if (typeof caches === 'undefined' || !(await caches.has(PRESSED))) return [];
  const cache = await caches.open(PRESSED);
  const answers = await Promise.all((await cache.keys()).map((request) => cache.match(request)));
  const pressed: PressedButton[] = await Promise.all(answers.flatMap((answer) => answer?.json() ?? []));
  return pressed.sort((a, b) => a.timestampMs - b.timestampMs).map(withSnoozeTarget);
}

export async function removePressedActions(actions: readonly PressedAction[]): Promise<void> {
  if (actions.length === 0) return;
  const cache = await caches.open(PRESSED);
  await Promise.all(actions.map(({ actionId }) => cache.delete(`/${actionId}`)));
}

/** Calls back when a button was pressed, and hands a tapped notification's link to the app like any other link. */
export function listenToWorker(onPressed: () => void): void {
  navigator.serviceWorker?.addEventListener('message', ({ data }: MessageEvent<WorkerMessage | null>) => {
    if (data?.kalvioAlarm === 'pressed') onPressed();
    else if (data?.kalvioAlarm === 'open') {
      window.postMessage({ kalvioLink: new URL(data.link, location.origin).href }, location.origin);
    }
  });
}

async function findRegistration(): Promise<ServiceWorkerRegistration | null> {
  if (!navigator.serviceWorker) return null;
  const registration = await navigator.serviceWorker.register(WORKER);
  const starting = registration.active ? null : (registration.installing ?? registration.waiting);
  if (starting) {
    await new Promise<void>((resolve) => {
      const look = () => {
        if (starting.state === 'activated' || starting.state === 'redundant') resolve();
      };
      starting.addEventListener('statechange', look);
      look();
    });
  }
  return registration;
}

function refOf(alarm: PageAlarm): IntakeRef {
  return {
    slotId: alarm.slotId,
    medicationId: alarm.medicationId,
    dateIso: alarm.originDateIso ?? alarm.dateIso,
    scheduledTime: alarm.originScheduledTime ?? alarm.scheduledTime,
  };
}

function linkOf({ slotId, medicationId }: PageAlarm): string {
  const [place, id] = slotId.startsWith(CARE_PREFIX) ? ['care-event', medicationId] : ['intake', slotId];
  return `/${place}/${encodeURIComponent(id)}`;
}

function withSnoozeTarget(pressed: PressedButton): PressedAction {
  if (pressed.action !== 'SNOOZE') return pressed;
  const target = minutesAfter(pressed.timestampMs, SNOOZE_MINUTES);
  return {
    ...pressed,
    newTimeHHmm: timeHHmmOf(minuteOfDay(target)),
    newDateIso: dateIsoOf(dayNumberAt(target)),
  };
}
