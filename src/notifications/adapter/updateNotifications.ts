import type { KalvioAlarmModule } from '@/platform/nativeModules/types';
import {
  isPresentedUpdateNotification,
  LOCAL_UPDATE_NOTIFICATION_IDS,
  UPDATE_NOTIFICATION_TAG,
  UPDATES_CHANNEL_ID,
} from '../targets';
import type { NotificationAdapter } from '../types';
import { attempt, attemptAll } from './attempt';
import type { Device } from './device';
import type { PushChannels } from './pushChannels';
import { dismissAll } from './tray';

const UPDATES_ROUTE = '/profile/updates';

type UpdateMembers = Pick<
  NotificationAdapter,
  'sendUpdateNotification' | 'dismissUpdateNotifications' | 'setForegroundNotificationContext'
>;

/** Tells of updates while the app is in the background, and takes that away once it is out of date. */
export function createUpdateNotifications(
  { notifications, permissions, appState }: Device,
  alarmModule: KalvioAlarmModule | null,
  channels: PushChannels,
): UpdateMembers {
  async function dismissPresented(): Promise<void> {
    const presented = await notifications.getPresented();
    await dismissAll(notifications, presented.filter(isPresentedUpdateNotification));
  }

  const members: UpdateMembers = {
    sendUpdateNotification: ({ title, body, kind, downloadUrl }) =>
      attempt(async () => {
        if (appState.current() === 'active' || !(await permissions.read('notifications')).granted)
          return false;
        await channels.ensureNotificationChannels();
        await notifications.post({
          identifier: kind === 'apk-ready' ? 'kalvio_update_apk_ready' : `kalvio_update_${kind}`,
          title,
          body,
          data: {
            type: 'app_update',
            kind,
            route: UPDATES_ROUTE,
            tag: UPDATE_NOTIFICATION_TAG,
            downloadUrl: downloadUrl ?? '',
            ts: String(Date.now()),
          },
          ...channels.currentSignals('updates'),
          channelId: channels.updatesChannelId(),
          autoDismiss: true,
        });
        return true;
      }, false),
    dismissUpdateNotifications: () =>
      attemptAll([
        ...LOCAL_UPDATE_NOTIFICATION_IDS.map((identifier) => () => notifications.dismiss(identifier)),
        () => alarmModule?.dismissNotificationsByChannel?.(UPDATES_CHANNEL_ID),
        dismissPresented,
      ]),
    setForegroundNotificationContext({ pathname }) {
      if (pathname === UPDATES_ROUTE) void members.dismissUpdateNotifications();
    },
  };
  return members;
}
