import type { AppStateStatus } from 'react-native';

export type PermissionName = 'notifications' | 'camera' | 'photos' | 'calendar';

export interface Channel {
  sound: string | null;
  enableVibrate: boolean;
  vibrationPattern: number[] | null;
}

export interface ScheduledNotification {
  identifier: string;
  content: {
    title: string;
    body: string;
    data: Record<string, unknown>;
    sound: string | false;
    vibrate?: number[];
  };
  trigger: { channelId: string; timestamp?: number };
  atMs: number;
}

/** What Android shows of one app. It adds a summary, and drops every further notification without a sound. */
const MOST_SHOWN = 50;
const SUMMARY = 1;

export interface Tap {
  notification: { date: number; request: Omit<ScheduledNotification, 'atMs'> };
}

interface Phone {
  /** The preferences and keys of the secure store. */
  secure: Map<string, string>;
  channels: Map<string, Channel>;
  scheduled: Map<string, ScheduledNotification>;
  /** What has rung and was not taken away. */
  tray: Map<string, ScheduledNotification>;
  permissions: Record<PermissionName, 'granted' | 'denied' | 'undetermined'>;
  /** What the app has asked of other apps and of the system: a name, then the arguments. */
  calls: [name: string, ...args: unknown[]][];
  /** The system's date and time pickers stay open until a test answers them. */
  pickers: { options: unknown; answer(result: unknown): void }[];
  /** The link or the tapped notification with which the activity was started. */
  startLink: string | null;
  /** The last link that the app was given, until it forgets it. */
  newestLink: string | null;
  startTap: Tap | null;
  timeZone: string;
  linkListeners: Set<(event: { url: string }) => void>;
  appStateListeners: Set<(state: AppStateStatus) => void>;
}

/** What the phone holds outside the app. The native modules answer from it; tests set it and look into it. */
export const phone: Phone = {
  secure: new Map(),
  channels: new Map(),
  scheduled: new Map(),
  tray: new Map(),
  permissions: { notifications: 'granted', camera: 'granted', photos: 'granted', calendar: 'granted' },
  calls: [],
  pickers: [],
  startLink: null,
  newestLink: null,
  startTap: null,
  timeZone: 'Europe/Minsk',
  linkListeners: new Set(),
  appStateListeners: new Set(),
};

/** A native method that only notes its call in `phone.calls`. */
export function noted<Answer>(name: string, answer?: Answer) {
  return async (...args: unknown[]) => {
    phone.calls.push([name, ...args]);
    return answer;
  };
}

/** The notifications that wait for their time, the earliest first. */
export function scheduledNotifications(): ScheduledNotification[] {
  return [...phone.scheduled.values()].sort((a, b) => a.atMs - b.atMs);
}

/** Lets everything ring that is due by now, while the app is closed. Answers what found no place in the tray. */
export function ringWhatIsDue(): string[] {
  const due = scheduledNotifications().filter(({ atMs }) => atMs <= Date.now());
  return due.flatMap((notification) => {
    const { identifier } = notification;
    phone.scheduled.delete(identifier);
    if (!phone.tray.has(identifier) && phone.tray.size + SUMMARY >= MOST_SHOWN) return [identifier];
    phone.tray.set(identifier, notification);
    return [];
  });
}
