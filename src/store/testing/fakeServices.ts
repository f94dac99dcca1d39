import { apiClient } from '@/data/server/apiClient';
import type { SecureSessionStorage } from '@/data/session/types';
import type { NotificationAdapter } from '@/notifications/types';
import type { StoreServices } from '../storeContext';
import { createMemoryStorage } from './memoryStorage';

/** A phone without a network that allows everything and stays silent. */
export function createFakeServices(): StoreServices {
  return {
    storage: createMemoryStorage(),
    secureStorage: createMemorySecureStorage(),
    // A copy, so that a test that changes an answer changes nobody else's.
    server: { ...apiClient },
    notifications: createSilentNotifications(),
  };
}

export function createMemorySecureStorage(): SecureSessionStorage {
  const preferences = new Map<string, string>();
  let session: string | null = null;
  return {
    readSession: async () => session && JSON.parse(session),
    async saveSession(saved) {
      session = JSON.stringify({ ...saved, avatarBase64: '' });
    },
    async clearSession() {
      session = null;
    },
    readPreference: async (key) => preferences.get(key) || null,
    async savePreference(key, value) {
      preferences.set(key, value);
    },
  };
}

export function createSilentNotifications(): NotificationAdapter {
  const nothing = async () => {};
  const yes = async () => true;
  const none = async () => [];
  const noSubscription = () => () => {};
  return {
    platformMode: 'native-exact',
    getPermissionStatus: async () => 'granted',
    requestPermissions: async () => 'granted',
    canScheduleExactAlarms: yes,
    syncScheduledAlarms: async (alarms) => alarms.length,
    cancelAllAlarms: nothing,
    ackPendingIntakeAction: nothing,
    clearPendingIntakeActions: nothing,
    sendTestNotification: yes,
    sendTestIntakeNotification: yes,
    showTestIntakeBanner: yes,
    setNativeLocale: nothing,
    previewSound: yes,
    stopSoundPreview() {},
    pickSystemSound: async () => null,
    listSystemSounds: none,
    drainPendingIntakeActions: none,
    subscribeNativeIntakeEvents: noSubscription,
    getNativeAlarmCapabilities: async () => ({
      canScheduleExactAlarms: true,
      canUseFullScreenIntent: true,
      sdkInt: 35,
      supportsSystemSoundPicker: true,
      supportedBuiltInSounds: [],
    }),
    openFullScreenIntentSettings: yes,
    openExactAlarmSettings: yes,
    openNotificationSettings: yes,
    openBatteryOptimizationSettings: yes,
    openUnknownSourcesSettings: yes,
    openOemAutoStartSettings: yes,
    sendUpdateNotification: yes,
    dismissUpdateNotifications: nothing,
    dismissSlotNotifications: nothing,
    dismissNotificationsForResolvedSlots: nothing,
    setForegroundNotificationContext() {},
    subscribeForegroundUpdatePush: noSubscription,
    subscribeIncomingNotifications: noSubscription,
    getPresentedNotificationEntries: none,
    drainFiredNativeAlarms: none,
    configurePushChannels: async () => null,
    getDevicePushToken: async () => null,
    subscribePushTokenRefresh: noSubscription,
    subscribeNotificationTap: noSubscription,
  };
}
