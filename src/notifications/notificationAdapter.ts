import { permissions } from '@/platform/permissions';
import type { NotificationAdapter } from './types';

const nothing = async () => {};
const no = async () => false;
const none = async () => [];
const noSubscription = () => () => {};

/** So far it knows the notification permission; for all else it answers like a device without alarms. */
export const notificationAdapter: NotificationAdapter = {
  platformMode: 'native-exact',
  getPermissionStatus: async () => (await permissions.read('notifications')).status,
  requestPermissions: async () =>
    (await permissions.request('notifications')).granted ? 'granted' : 'denied',
  canScheduleExactAlarms: async () => true,
  syncScheduledAlarms: async () => 0,
  cancelAllAlarms: nothing,
  ackPendingIntakeAction: nothing,
  clearPendingIntakeActions: nothing,
  sendTestNotification: no,
  sendTestIntakeNotification: no,
  showTestIntakeBanner: no,
  setNativeLocale: nothing,
  previewSound: no,
  stopSoundPreview() {},
  pickSystemSound: async () => null,
  listSystemSounds: none,
  drainPendingIntakeActions: none,
  subscribeNativeIntakeEvents: noSubscription,
  getNativeAlarmCapabilities: async () => ({
    canScheduleExactAlarms: false,
    canUseFullScreenIntent: false,
    sdkInt: 0,
    supportsSystemSoundPicker: false,
    supportedBuiltInSounds: [],
  }),
  openFullScreenIntentSettings: no,
  openExactAlarmSettings: no,
  openNotificationSettings: no,
  openBatteryOptimizationSettings: no,
  openUnknownSourcesSettings: no,
  openOemAutoStartSettings: no,
  sendUpdateNotification: no,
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
