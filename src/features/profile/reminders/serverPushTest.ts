import { appConfig } from '@/core/appConfig';
import { logger } from '@/core/logger';
import type { TextKey } from '@/core/textKeys';
import { type TextOptions, tCore } from '@/core/texts';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import type { DevicePushToken, NotificationAdapter } from '@/notifications/types';
import { DEVICE_NAME } from '@/store/session/sessionRefresh';
import type { StoreGet } from '@/store/storeState';

interface PushTestServices {
  getState: StoreGet;
  server: Pick<KalvioApiClient, 'sendTestPush'>;
  notifications: Pick<NotificationAdapter, 'configurePushChannels' | 'getDevicePushToken'>;
}

/** What came of the test: at length for the screen, and in short for the toast. */
export interface PushTestReport {
  result: string;
  toast: string;
}

type PushTestAnswer = Awaited<ReturnType<KalvioApiClient['sendTestPush']>>;

const text = (key: TextKey<'profile'>, values?: Omit<TextOptions<'profile'>, 'ns'>) =>
  tCore(key, { ...values, ns: 'profile' });

/** Has the server send a push to this account's devices. The registration is brought up to date before. */
export async function testServerPush(
  { getState, server, notifications }: PushTestServices,
  accessToken: string,
): Promise<PushTestReport> {
  try {
    const { sound, systemSoundUri, vibrationEnabled } = getState().snapshot.reminderSettings;
    const channels = await notifications
      .configurePushChannels({ sound, systemSoundUri, vibrationEnabled })
      .catch(() => null);
    const device = await notifications.getDevicePushToken();
    await getState().registerDevicePushToken(device ?? undefined);
    const answer = await server.sendTestPush(accessToken, {
      ...(device && { token: device.token, platform: device.platform }),
      appVersion: appConfig.appVersion,
      buildNumber: appConfig.buildNumber,
      deviceName: DEVICE_NAME,
      soundKey: sound,
      ...(channels?.familyChannelId && { familyChannelId: channels.familyChannelId }),
      ...(channels?.updatesChannelId && { updatesChannelId: channels.updatesChannelId }),
    });
    return judgePushTest(answer, device);
  } catch (error) {
    logger.warn('Reminders', String(error));
    return {
      result: text('reminders.testPushNetworkSummary'),
      toast: text('reminders.testPushNetworkToast'),
    };
  }
}

/**
 * Says what the server's answer means. The first that holds:
 *
 * 1. The request failed.
 * 2. The server has no push service, whatever else it says.
 * 3. A push went out.
 * 4. No device of the account is registered.
 * 5. The push service refused.
 */
export function judgePushTest(answer: PushTestAnswer, device: DevicePushToken | null): PushTestReport {
  if (!answer.ok) return inBoth(answer.message || text('reminders.testPushServerRejected'));
  const { fcmConfigured, fcmSent = 0, deviceTokenCount = 0, lastError } = answer.data;
  if (!fcmConfigured) return inBoth(text('reminders.testPushNotConfigured'));
  if (fcmSent > 0) {
    const provider = device?.provider === 'rustore' ? 'RuStore Push' : 'FCM';
    return {
      result: text('reminders.testPushSentSummary', { provider, sent: fcmSent, total: deviceTokenCount }),
      toast: text('reminders.testPushSentToast', { provider }),
    };
  }
  if (deviceTokenCount === 0) return inBoth(text('reminders.testPushNoToken'));
  const { fcmFailed: failed = 0, fcmPruned: pruned = 0 } = answer.data;
  return {
    result: lastError
      ? text('reminders.testPushErrorWithDetail', { error: lastError })
      : text('reminders.testPushDeliveryFailedSummary', { failed, pruned }),
    toast: text('reminders.testPushDeliveryFailedToast'),
  };
}

function inBoth(message: string): PushTestReport {
  return { result: message, toast: message };
}
