import type { DevicePushToken, NotificationAdapter, Unsubscribe } from '../types';
import { attempt } from './attempt';
import type { Device } from './device';
import { onNativeObject } from './nativeEvents';

/** Gets the token under which the account server reaches this device: from the push service of the build's shop first. */
export function createPushTokens(
  device: Device,
  ensureChannels: () => Promise<void>,
  onUpdatePush: (data: Record<string, unknown>) => void,
): Pick<NotificationAdapter, 'getDevicePushToken' | 'subscribePushTokenRefresh'> {
  const { notifications, permissions, isSandbox } = device;
  const ruStore = device.findRuStorePush();
  const isRuStoreBuild = device.distributionChannel === 'rustore';

  const readPlatformToken = () =>
    attempt(async () => toPushToken('fcm', await notifications.getDevicePushToken()), null);
  const readRuStoreToken = () =>
    attempt(async () => toPushToken('rustore', await ruStore?.getToken?.()), null);

  return {
    getDevicePushToken: () =>
      attempt(async () => {
        if (isSandbox()) return null;
        await ensureChannels();
        if (!(await permissions.read('notifications')).granted) return null;
        return isRuStoreBuild
          ? ((await readRuStoreToken()) ?? readPlatformToken())
          : ((await readPlatformToken()) ?? readRuStoreToken());
      }, null),
    subscribePushTokenRefresh(listener) {
      if (isSandbox()) return () => {};
      let isActive = true;
      const report = (token: DevicePushToken | null) => {
        if (token && isActive) listener(token);
      };

      const stops = [
        start(() => notifications.onPushTokenChange((token) => report(toPushToken('fcm', token)))),
      ];
      if (ruStore) {
        stops.push(
          start(() =>
            device.onNativeEvent('KalvioRuStorePushToken', async (token) => {
              // In other builds it is for phones without the platform's push service.
              if (isRuStoreBuild || !(await readPlatformToken())) report(toPushToken('rustore', token));
            }),
          ),
          start(() => onNativeObject(device, 'KalvioRuStoreUpdatePush', onUpdatePush)),
        );
      }
      return () => {
        isActive = false;
        for (const stop of stops) stop();
      };
    },
  };
}

function toPushToken(provider: DevicePushToken['provider'], answer: unknown): DevicePushToken | null {
  const token = typeof answer === 'string' ? answer.trim() : '';
  return token ? { token, platform: provider === 'fcm' ? 'android' : 'rustore', provider } : null;
}

/** A device that cannot tell of changes is one without them. */
function start(listen: () => Unsubscribe): Unsubscribe {
  try {
    return listen();
  } catch {
    return () => {};
  }
}
