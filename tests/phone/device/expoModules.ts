// The native halves of the Expo packages, as their Kotlin sources answer. Their JavaScript halves run as they are.
import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { NativeModule, SharedObject } from 'expo-modules-core';
import { type Channel, noted, type PermissionName, phone, type ScheduledNotification } from './phone';
import { nativeSqlite } from './sqlite';

const PHOTO = { uri: 'file:///mock/cache/photo.jpg', width: 800, height: 600, base64: 'AAAA' };

const permission = (name: PermissionName) => async () => {
  const status = phone.permissions[name];
  return { status, granted: status === 'granted', canAskAgain: true, expires: 'never' };
};

const system = {
  ExpoSQLite: nativeSqlite,
  ExpoSecureStore: {
    getValueWithKeyAsync: async (key: string) => phone.secure.get(key) ?? null,
    setValueWithKeyAsync: async (value: string, key: string) => void phone.secure.set(key, value),
    deleteValueWithKeyAsync: async (key: string) => void phone.secure.delete(key),
  },
  ExpoCrypto: {
    getRandomValues: (bytes: Uint8Array) => bytes.set(randomBytes(bytes.length)),
    randomUUID: () => randomUUID(),
    digest: (_algorithm: string, output: Uint8Array, data: Uint8Array) =>
      output.set(createHash('sha256').update(data).digest()),
  },
  ExpoLocalization: {
    getLocales: () => [{ languageTag: 'en-US' }],
    getCalendars: () => [{ timeZone: phone.timeZone }],
  },
  ExpoLinking: {
    getLinkingURL: () => phone.newestLink,
    clearInitialURL() {
      phone.newestLink = null;
    },
  },
  ExpoUpdates: {
    isEnabled: false,
    isEmbeddedLaunch: false,
    runtimeVersion: '',
    channel: '',
    initialContext: {},
  },
  ExponentConstants: {
    executionEnvironment: 'bare',
    manifest: JSON.stringify({ version: '2.3.9', scheme: 'kalvio' }),
  },
};

const notifications = {
  ExpoNotificationPermissionsModule: {
    getPermissionsAsync: permission('notifications'),
    requestPermissionsAsync: permission('notifications'),
  },
  ExpoNotificationChannelManager: {
    setNotificationChannelAsync: async (id: string, channel: Channel) => void phone.channels.set(id, channel),
  },
  ExpoNotificationScheduler: {
    async scheduleNotificationAsync(
      identifier: string,
      content: ScheduledNotification['content'],
      trigger: ScheduledNotification['trigger'],
    ) {
      const atMs = trigger.timestamp ?? Date.now();
      // Without a sound, and what was scheduled under this name goes with it.
      if (atMs < Date.now()) phone.scheduled.delete(identifier);
      else phone.scheduled.set(identifier, { identifier, content, trigger, atMs });
    },
    getAllScheduledNotificationsAsync: async () => [...phone.scheduled.values()],
    cancelScheduledNotificationAsync: async (identifier: string) => void phone.scheduled.delete(identifier),
    cancelAllScheduledNotificationsAsync: async () => phone.scheduled.clear(),
  },
  ExpoNotificationPresenter: {
    getPresentedNotificationsAsync: async () =>
      [...phone.tray.values()].map(({ atMs, ...request }) => ({ date: atMs, request })),
    dismissNotificationAsync: async (identifier: string) => void phone.tray.delete(identifier),
  },
  ExpoNotificationsEmitter: {
    getLastNotificationResponse: () => phone.startTap,
    clearLastNotificationResponse() {
      phone.startTap = null;
    },
  },
  ExpoNotificationsHandlerModule: { handleNotificationAsync: noted('present') },
  ExpoPushTokenManager: {
    getDevicePushTokenAsync: () => Promise.reject(new Error('Default FirebaseApp is not initialized')),
  },
  ExpoNotificationChannelGroupManager: {},
  ExpoNotificationCategoriesModule: {},
  ExpoBackgroundNotificationTasksModule: {},
  ExpoTopicSubscriptionModule: {},
  ExpoBadgeModule: {},
  NotificationsServerRegistrationModule: { getRegistrationInfoAsync: async () => null },
};

const calendars: { id: string }[] = [];

const otherApps = {
  ExpoCamera: {
    getCameraPermissionsAsync: permission('camera'),
    requestCameraPermissionsAsync: permission('camera'),
  },
  ExponentImagePicker: {
    getMediaLibraryPermissionsAsync: permission('photos'),
    requestMediaLibraryPermissionsAsync: permission('photos'),
    launchImageLibraryAsync: noted('pick', { canceled: false, assets: [PHOTO] }),
    launchCameraAsync: noted('photograph', { canceled: false, assets: [PHOTO] }),
  },
  ExpoImageManipulator: {
    manipulate: () => ({
      resize() {},
      release() {},
      renderAsync: async () => ({ saveAsync: async () => PHOTO, release() {} }),
    }),
  },
  ExpoPrint: { printToFileAsync: noted('print', { uri: 'file:///mock/cache/Print/report.pdf' }) },
  ExpoSharing: { shareAsync: noted('share') },
  ExpoIntentLauncher: { startActivity: noted('intent', { resultCode: 0 }) },
  ExpoWebBrowser: { openBrowserAsync: noted('browser', { type: 'opened' }) },
  CalendarNext: {
    ExpoCalendar: class extends SharedObject {
      createEvent(details: unknown) {
        return noted('event', {})(details);
      }
    },
    ExpoCalendarEvent: class extends SharedObject {},
    ExpoCalendarAttendee: class extends SharedObject {},
    ExpoCalendarReminder: class extends SharedObject {},
    getCalendarPermissions: permission('calendar'),
    requestCalendarPermissions: permission('calendar'),
    getCalendars: async () => calendars,
    getCalendarById: async (id: string) => ({ ...calendars.find((calendar) => calendar.id === id) }),
    async createCalendar(details: object) {
      const calendar = { ...details, id: String(calendars.length) };
      calendars.push(calendar);
      return calendar;
    },
    listEvents: async () => [],
  },
};

type Events = Record<string, (payload: unknown) => void>;

export const expoModules = new Map(
  Object.entries({ ...system, ...notifications, ...otherApps }).map(([name, members]) => [
    name,
    Object.assign(new NativeModule<Events>(), { __expo_module_name__: name }, members),
  ]),
);
