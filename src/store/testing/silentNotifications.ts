import type { NotificationAdapter } from '@/notifications/types';

/** Allows everything, shows nothing and never rings. */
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
    dismissAllNotifications: nothing,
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
