import * as ExpoNotifications from 'expo-notifications';
import { Platform } from 'react-native';
import { secureStore } from '../secureStore';
import { toForeignId } from './foreignId';
import type {
  NotificationChannel,
  Notifications,
  NotificationTap,
  NotificationToPost,
  PostedNotification,
} from './types';

const importance = {
  default: ExpoNotifications.AndroidImportance.DEFAULT,
  high: ExpoNotifications.AndroidImportance.HIGH,
  max: ExpoNotifications.AndroidImportance.MAX,
};

/** Android 10 and 11. */
const VERSIONS_WITH_HALF_A_TRAY: readonly unknown[] = [29, 30];

/** Android drops a notification whose instant has passed by the time that it reads it. */
const SHORTEST_DELAY_MS = 2000;

const USED_TAP_ITEM = 'kalvio_used_start_tap';

export const notifications: Notifications = {
  mostShown: VERSIONS_WITH_HALF_A_TRAY.includes(Platform.Version) ? 25 : 50,
  async setChannel({ id, name, sound, vibrationPattern, lightColor, ...channel }: NotificationChannel) {
    await ExpoNotifications.setNotificationChannelAsync(id, {
      name,
      importance: importance[channel.importance],
      sound,
      enableVibrate: vibrationPattern !== null,
      vibrationPattern: vibrationPattern && [...vibrationPattern],
      lightColor,
      ...(channel.showOnLockScreen && {
        lockscreenVisibility: ExpoNotifications.AndroidNotificationVisibility.PUBLIC,
      }),
    });
  },
  async post({
    identifier,
    title,
    body,
    data,
    sound,
    vibrationPattern,
    channelId,
    atMs,
    autoDismiss,
  }: NotificationToPost) {
    await ExpoNotifications.scheduleNotificationAsync({
      identifier,
      content: {
        title,
        body,
        data: { ...data },
        sound: sound ?? false,
        ...(vibrationPattern && { vibrate: [...vibrationPattern] }),
        autoDismiss,
      },
      trigger:
        atMs === undefined
          ? { channelId }
          : {
              type: ExpoNotifications.SchedulableTriggerInputTypes.DATE,
              date: Math.max(atMs, Date.now() + SHORTEST_DELAY_MS),
              channelId,
            },
    });
  },
  getScheduled: async () =>
    (await ExpoNotifications.getAllScheduledNotificationsAsync()).map(({ identifier }) => identifier),
  cancelScheduled: (identifier) => ExpoNotifications.cancelScheduledNotificationAsync(identifier),
  cancelAllScheduled: () => ExpoNotifications.cancelAllScheduledNotificationsAsync(),
  dismiss: (identifier) => ExpoNotifications.dismissNotificationAsync(identifier),
  getPresented: async () => (await ExpoNotifications.getPresentedNotificationsAsync()).map(toPosted),
  setPresentationRule(shouldPresent) {
    ExpoNotifications.setNotificationHandler({
      async handleNotification(notification) {
        const shown = shouldPresent(toPosted(notification));
        return {
          shouldShowBanner: shown,
          shouldShowList: shown,
          shouldPlaySound: shown,
          shouldSetBadge: false,
        };
      },
    });
  },
  onReceived(listener) {
    const subscription = ExpoNotifications.addNotificationReceivedListener((notification) =>
      listener(toPosted(notification)),
    );
    return () => subscription.remove();
  },
  onTap(listener) {
    const subscription = ExpoNotifications.addNotificationResponseReceivedListener((response) =>
      listener(toTap(response)),
    );
    return () => subscription.remove();
  },
  async getLaunchTap() {
    const response = ExpoNotifications.getLastNotificationResponse();
    if (!response) return null;
    const used = await secureStore.get(USED_TAP_ITEM).catch(() => null);
    return nameTap(response) === used ? null : toTap(response);
  },
  async clearLaunchTap() {
    const response = ExpoNotifications.getLastNotificationResponse();
    ExpoNotifications.clearLastNotificationResponse();
    // Android restores a task with the push that once opened it.
    if (response) await secureStore.set(USED_TAP_ITEM, nameTap(response));
  },
  toForeignId,
  async getDevicePushToken() {
    const { data } = await ExpoNotifications.getDevicePushTokenAsync();
    return typeof data === 'string' ? data : null;
  },
  onPushTokenChange(listener) {
    const subscription = ExpoNotifications.addPushTokenListener(({ data }) => {
      if (typeof data === 'string') listener(data);
    });
    return () => subscription.remove();
  },
};

function toPosted({ date, request }: ExpoNotifications.Notification): PostedNotification {
  const { trigger, content } = request;
  const channelId = trigger && 'channelId' in trigger ? trigger.channelId : undefined;
  const pushChannelId =
    trigger && 'remoteMessage' in trigger ? trigger.remoteMessage?.notification?.channelId : undefined;
  return {
    identifier: request.identifier,
    title: content.title,
    body: content.body,
    data: content.data && typeof content.data === 'object' ? content.data : null,
    channelId: channelId ?? pushChannelId ?? null,
    dateMs: date || null,
  };
}

function nameTap({ notification }: ExpoNotifications.NotificationResponse): string {
  return `${notification.request.identifier} ${notification.date}`;
}

function toTap({ actionIdentifier, notification }: ExpoNotifications.NotificationResponse): NotificationTap {
  return { actionIdentifier, notification: toPosted(notification) };
}
