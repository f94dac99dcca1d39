import { toForeignId } from './foreignId';
import type {
  NotificationChannel,
  Notifications,
  NotificationTap,
  NotificationToPost,
  PostedNotification,
} from './types';

interface Shown {
  posted: PostedNotification;
  /** The browser's own notification. */
  element: Notification;
}

/** Browsers run a timer for a later time at once. */
const LONGEST_TIMER_MS = 2 ** 31 - 1;

const channels = new Map<string, NotificationChannel>();
const timers = new Map<string, ReturnType<typeof setTimeout>>();
const shown = new Map<string, Shown>();
const receivedListeners = new Set<(notification: PostedNotification) => void>();
const tapListeners = new Set<(tap: NotificationTap) => void>();
let shouldPresent: (notification: PostedNotification) => boolean = () => true;
let lastMadeUpId = 0;

/** Notifications of the browser, while the page is open: nothing of it runs once it is closed. */
export const notifications: Notifications = {
  mostShown: Number.POSITIVE_INFINITY,
  async setChannel(channel) {
    channels.set(channel.id, channel);
  },
  async post(notification) {
    lastMadeUpId += 1;
    const identifier = notification.identifier ?? `page-${lastMadeUpId}`;
    await notifications.cancelScheduled(identifier);
    const { atMs } = notification;
    if (atMs === undefined) return present(identifier, notification);
    const wait = () => {
      const left = atMs - Date.now();
      timers.set(
        identifier,
        setTimeout(left > LONGEST_TIMER_MS ? wait : appear, Math.min(left, LONGEST_TIMER_MS)),
      );
    };
    const appear = () => {
      timers.delete(identifier);
      present(identifier, notification);
    };
    wait();
  },
  getScheduled: async () => [...timers.keys()],
  async cancelScheduled(identifier) {
    clearTimeout(timers.get(identifier));
    timers.delete(identifier);
  },
  async cancelAllScheduled() {
    for (const timer of timers.values()) clearTimeout(timer);
    timers.clear();
  },
  async dismiss(identifier) {
    shown.get(identifier)?.element.close();
    shown.delete(identifier);
  },
  getPresented: async () => [...shown.values()].map(({ posted }) => posted),
  setPresentationRule(rule) {
    shouldPresent = rule;
  },
  onReceived: (listener) => subscribe(receivedListeners, listener),
  onTap: (listener) => subscribe(tapListeners, listener),
  // A page that is closed is not opened by its notifications.
  getLaunchTap: async () => null,
  async clearLaunchTap() {},
  toForeignId,
  // A push service would need keys of the account server that only a browser uses.
  getDevicePushToken: async () => null,
  onPushTokenChange: () => () => {},
};

function subscribe<Listener>(listeners: Set<Listener>, listener: Listener): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

function present(
  identifier: string,
  { title, body, data, sound, channelId, autoDismiss = true }: NotificationToPost,
): void {
  if (typeof Notification === 'undefined' || Notification.permission !== 'granted') return;
  const posted: PostedNotification = { identifier, title, body, data, channelId, dateMs: Date.now() };

  if (shouldPresent(posted)) {
    const silent = sound === null || channels.get(channelId)?.sound === null;
    const element = new Notification(title, { body, tag: identifier, silent });
    element.addEventListener('click', () => {
      window.focus();
      if (autoDismiss) element.close();
      for (const listener of [...tapListeners])
        listener({ actionIdentifier: 'default', notification: posted });
    });
    element.addEventListener('close', () => {
      if (shown.get(identifier)?.element === element) shown.delete(identifier);
    });
    shown.set(identifier, { posted, element });
  }
  for (const listener of [...receivedListeners]) listener(posted);
}
