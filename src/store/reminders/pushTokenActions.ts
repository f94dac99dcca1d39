import { appConfig } from '@/core/appConfig';
import { getActiveLocale } from '@/core/texts';
import { DEVICE_NAME } from '../session/sessionRefresh';
import type { StoreContext } from '../storeContext';
import { accessTokenOf, storeText } from '../storeHelpers';
import type { InboxActions } from '../storeState';

export function createPushTokenActions({
  get,
  set,
  server,
  notifications,
  currentSessionEpoch,
}: StoreContext): Pick<InboxActions, 'registerDevicePushToken'> {
  function refuse(lastPushTokenError: string): false {
    set({ lastPushTokenRegistered: false, lastPushTokenError });
    return false;
  }

  return {
    async registerDevicePushToken(tokenRecord) {
      if (!accessTokenOf(get())) return false;
      const epoch = currentSessionEpoch();
      const { sound, systemSoundUri, vibrationEnabled } = get().snapshot.reminderSettings;
      const channels = await notifications
        .configurePushChannels({ sound, systemSoundUri, vibrationEnabled })
        .catch(() => null);
      const device = tokenRecord ?? (await notifications.getDevicePushToken().catch(() => null));
      const accessToken = accessTokenOf(get());
      if (!accessToken || epoch !== currentSessionEpoch()) return false;
      if (!device) return refuse(storeText('main.pushTokenUnavailable'));

      const answer = await server.registerPushToken(
        {
          token: device.token,
          platform: device.platform,
          appVersion: appConfig.appVersion,
          buildNumber: appConfig.buildNumber,
          deviceName: DEVICE_NAME,
          soundKey: sound,
          locale: getActiveLocale(),
          ...(channels?.familyChannelId && { familyChannelId: channels.familyChannelId }),
          ...(channels?.updatesChannelId && { updatesChannelId: channels.updatesChannelId }),
        },
        accessToken,
      );
      if (epoch !== currentSessionEpoch()) return false;
      if (!answer.ok) return refuse(answer.message || storeText('main.pushTokenRegisterFailed'));
      set({
        lastPushTokenRegistered: true,
        lastPushTokenLinkedUserId: get().session?.userId ?? null,
        lastPushTokenSyncMs: Date.now(),
        lastPushTokenError: null,
      });
      return true;
    },
  };
}
