import { createAlarmHandover } from './adapter/alarmHandover';
import { createAlarmModuleCalls } from './adapter/alarmModuleCalls';
import { type Device, thisDevice } from './adapter/device';
import { createIntakeEvents } from './adapter/nativeEvents';
import { createSlotDismissal } from './adapter/slotNotifications';
import type { NotificationAdapter } from './types';

const noSubscription = () => () => {};

export function createNotificationAdapter(device: Device): NotificationAdapter {
  const alarmModule = device.findAlarmModule();
  return {
    platformMode: 'native-exact',
    getPermissionStatus: async () => (await device.permissions.read('notifications')).status,
    requestPermissions: async () =>
      (await device.permissions.request('notifications')).granted ? 'granted' : 'denied',
    canScheduleExactAlarms: async () => true,
    ...createAlarmHandover(device, alarmModule),
    ...createAlarmModuleCalls(device, alarmModule),
    ...createIntakeEvents(device),
    ...createSlotDismissal(device, alarmModule),
    sendTestNotification: async () => false,
    setNativeLocale: async () => {},
    sendUpdateNotification: async () => false,
    dismissUpdateNotifications: async () => {},
    setForegroundNotificationContext() {},
    subscribeForegroundUpdatePush: noSubscription,
    subscribeIncomingNotifications: noSubscription,
    getPresentedNotificationEntries: async () => [],
    configurePushChannels: async () => null,
    getDevicePushToken: async () => null,
    subscribePushTokenRefresh: noSubscription,
    subscribeNotificationTap: noSubscription,
  };
}

/** The one way to alarms, notifications and push tokens. It hides whether the device has the alarm module. */
export const notificationAdapter: NotificationAdapter = createNotificationAdapter(thisDevice);
