/*
 * Builds one flat NotificationAdapter from groups of functions, each made by its own factory
 * around the same device. The alarm module is looked up once and handed to the factories that need
 * it. A few helpers are held back from the result and passed from one group to another, so
 * channels and receiving have to be created before updates and push tokens.
 */
import { createAlarmHandover } from './adapter/alarmHandover';
import { createAlarmModuleCalls } from './adapter/alarmModuleCalls';
import { type Device, thisDevice } from './adapter/device';
import { createIntakeEvents } from './adapter/nativeEvents';
import { createPushChannels } from './adapter/pushChannels';
import { createPushTokens } from './adapter/pushTokens';
import { createReceiving } from './adapter/receivedNotifications';
import { createSlotDismissal } from './adapter/slotNotifications';
import { createTaps } from './adapter/taps';
import { createUpdateNotifications } from './adapter/updateNotifications';
import type { NotificationAdapter } from './types';

export function createNotificationAdapter(device: Device): NotificationAdapter {
  const alarmModule = device.findAlarmModule();
  // The three named helpers serve the update and token groups below and stay out of the adapter;
  // the remaining members are spread into it.
  const { ensureNotificationChannels, updatesChannelId, currentSignals, ...channelMembers } =
    createPushChannels(device, alarmModule);
  const { reportUpdatePush, ...receivingMembers } = createReceiving(device);

  return {
    platformMode: 'native-exact',
    getPermissionStatus: async () => (await device.permissions.read('notifications')).status,
    // The answer to a request is narrowed to two values, whereas getPermissionStatus passes on
    // whichever status the device reports.
    requestPermissions: async () =>
      (await device.permissions.request('notifications')).granted ? 'granted' : 'denied',
    canScheduleExactAlarms: async () => true,
    ...createAlarmHandover(device, alarmModule),
    ...createAlarmModuleCalls(device, alarmModule),
    ...createIntakeEvents(device),
    ...createSlotDismissal(device, alarmModule),
    ...receivingMembers,
    ...createTaps(device),
    ...channelMembers,
    ...createUpdateNotifications(device, alarmModule, {
      ensureNotificationChannels,
      updatesChannelId,
      currentSignals,
    }),
    ...createPushTokens(device, ensureNotificationChannels, reportUpdatePush),
  };
}

/** The one way to alarms, notifications and push tokens. It hides whether the device has the alarm module. */
export const notificationAdapter: NotificationAdapter = createNotificationAdapter(thisDevice);
