import * as ExpoNotifications from 'expo-notifications';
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

export const notifications: Notifications = {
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
    delaySeconds = 0,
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
        delaySeconds > 0
          ? {
              type: ExpoNotifications.SchedulableTriggerInputTypes.TIME_INTERVAL,
              seconds: delaySeconds,
              repeats: false,
              channelId,
            }
          : { channelId },
    });
  },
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
    const response = await ExpoNotifications.getLastNotificationResponseAsync();
    return response && toTap(response);
  },
  clearLaunchTap: () => ExpoNotifications.clearLastNotificationResponseAsync(),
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

function toTap({ actionIdentifier, notification }: ExpoNotifications.NotificationResponse): NotificationTap {
  return { actionIdentifier, notification: toPosted(notification) };
}
