import type { ForegroundState } from '@/platform/appState/types';
import type { KalvioAlarmModule, NativeEventName } from '@/platform/nativeModules/types';
import { toForeignId } from '@/platform/notifications/foreignId';
import type {
  NotificationChannel,
  Notifications,
  NotificationTap,
  NotificationToPost,
  PostedNotification,
} from '@/platform/notifications/types';
import type { Device } from '../adapter/device';
import type { ReminderAlarm } from '../types';

type Listener<Payload> = (payload: Payload) => void;

/** Android adds a notification of its own that groups the others. */
const GROUP_SUMMARY = 1;

/** A phone for tests. It records what it is asked for, and a test says what arrives. */
export function createScriptedDevice(alarmModule: KalvioAlarmModule | null = null, mostShown = 50) {
  const scheduled: NotificationToPost[] = [];
  const channels = new Map<string, NotificationChannel>();
  let presented: PostedNotification[] = [];
  let shouldPresent: (notification: PostedNotification) => boolean = () => true;
  let launchTap: NotificationTap | null = null;
  const received = new Set<Listener<PostedNotification>>();
  const taps = new Set<Listener<NotificationTap>>();
  const tokens = new Set<Listener<string>>();
  const nativeListeners = new Map<NativeEventName, Set<Listener<string>>>();

  const subscribe = <Payload>(listeners: Set<Listener<Payload>>, listener: Listener<Payload>) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };

  const notifications: Notifications = {
    mostShown,
    setChannel: async (channel) => void channels.set(channel.id, channel),
    async post(notification) {
      await notifications.cancelScheduled(notification.identifier ?? '');
      scheduled.push(notification);
    },
    getScheduled: async () => scheduled.flatMap(({ identifier }) => identifier ?? []),
    async cancelScheduled(identifier) {
      const index = scheduled.findIndex((notification) => notification.identifier === identifier);
      if (index >= 0) scheduled.splice(index, 1);
    },
    cancelAllScheduled: async () => void scheduled.splice(0),
    async dismiss(identifier) {
      presented = presented.filter((notification) => notification.identifier !== identifier);
    },
    getPresented: async () => presented,
    setPresentationRule(rule) {
      shouldPresent = rule;
    },
    onReceived: (listener) => subscribe(received, listener),
    onTap: (listener) => subscribe(taps, listener),
    getLaunchTap: async () => launchTap,
    async clearLaunchTap() {
      launchTap = null;
    },
    toForeignId,
    getDevicePushToken: async () => null,
    onPushTokenChange: (listener) => subscribe(tokens, listener),
  };

  const device = {
    findAlarmModule: () => alarmModule,
    findRuStorePush: (): ReturnType<Device['findRuStorePush']> => null,
    onNativeEvent(name: NativeEventName, listener: Listener<string>) {
      const listeners = nativeListeners.get(name) ?? new Set();
      nativeListeners.set(name, listeners);
      return subscribe(listeners, listener);
    },
    notifications,
    permissions: {
      read: async () => ({ granted: true, status: 'granted', canAskAgain: true }),
      request: async () => ({ granted: true, status: 'granted', canAskAgain: true }),
    } as Device['permissions'],
    appState: { current: (): ForegroundState => 'active', onChange: () => () => {} },
    isSandbox: () => false,
    distributionChannel: 'direct-apk',
  } satisfies Device;

  return {
    device,
    scheduled,
    channels,
    /** Lets everything ring that is due by now. Answers what found no place in the tray, where Android drops it. */
    ring(): NotificationToPost[] {
      const atMs = (n: NotificationToPost) => n.atMs ?? Date.now();
      const due = scheduled.filter((n) => atMs(n) <= Date.now()).sort((a, b) => atMs(a) - atMs(b));
      return due.filter((notification) => {
        scheduled.splice(scheduled.indexOf(notification), 1);
        const { identifier = 'made-up', title, body, data, channelId } = notification;
        const others = presented.filter((shown) => shown.identifier !== identifier);
        if (others.length + GROUP_SUMMARY >= mostShown) return true;
        presented = [...others, { identifier, title, body, data, channelId, dateMs: atMs(notification) }];
        return false;
      });
    },
    /** A notification comes in while the app runs; answers whether it was shown. */
    receive(notification: PostedNotification): boolean {
      const isShown = shouldPresent(notification);
      if (isShown) presented = [...presented, notification];
      for (const listener of received) listener(notification);
      return isShown;
    },
    presentedIdentifiers: () => presented.map(({ identifier }) => identifier),
    tap(tap: NotificationTap): void {
      for (const listener of taps) listener(tap);
    },
    setLaunchTap(tap: NotificationTap): void {
      launchTap = tap;
    },
    renewToken(token: string): void {
      for (const listener of tokens) listener(token);
    },
    emitNative(name: NativeEventName, payload: string): void {
      for (const listener of nativeListeners.get(name) ?? []) listener(payload);
    },
  };
}

export function anAlarm(changes: Partial<ReminderAlarm> = {}): ReminderAlarm {
  return {
    requestCode: 1,
    slotId: 'slot_a',
    medicationId: 'course_a',
    memberId: 'anna',
    dateIso: '2026-03-10',
    alarmKind: 'primary',
    offsetMinutes: 0,
    triggerAtMillis: new Date('2026-03-10T08:00').getTime(),
    isRepeat: false,
    isSilent: false,
    sound: 'BELL',
    systemSoundUri: null,
    vibrationEnabled: true,
    privacyMasked: false,
    showFullScreenBanner: true,
    medicationName: 'Aspirin',
    doseLabel: '1 tab.',
    mealLabel: 'Any time',
    memberName: 'Anna',
    scheduledTime: '08:00',
    medicationForm: 'TABLET',
    title: 'Aspirin · 1 tab.',
    body: 'Anna · 08:00',
    ...changes,
  };
}
