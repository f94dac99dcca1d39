import { purgeTemporaryExportFiles } from '@/data/export/exportFiles';
import { notificationLogPrefKey, notificationReadIdsPrefKey } from '@/notifications/notificationLog';
import { apkUpdater } from '@/updates/apkUpdater';
import { abortActiveApkDownload } from '@/updates/updateActions';
import { inBackground, settled } from './inBackground';
import { createSignedOutData } from './initialData';
import type { StoreContext } from './storeContext';
import {
  ACHIEVEMENTS_PREF_KEY,
  accessTokenOf,
  accountKeyFor,
  PENDING_INVITE_PREF_KEY,
  todayFocusPrefKey,
} from './storeHelpers';
import type { SessionActions } from './storeState';

const LAST_NOTIFIED_UPDATE_PREF_KEY = 'last_notified_update_key';
/** The server forgets the phone at the latest when a push to it fails. */
const LONGEST_UNREGISTRATION_MS = 1500;

/** Signing out leaves nothing of any account on the device. */
export function createSignOut(store: StoreContext): Pick<SessionActions, 'logout'> {
  const { get, set, storage, secureStorage, server, notifications } = store;

  async function leaveServer(accessToken: string | null, refreshToken: string | undefined): Promise<void> {
    if (accessToken) await withinTime(unregisterDevice(accessToken), LONGEST_UNREGISTRATION_MS);
    if (refreshToken) await server.logout(refreshToken);
  }

  async function unregisterDevice(accessToken: string): Promise<void> {
    const device = await notifications.getDevicePushToken();
    if (device) await server.unregisterPushToken(device.token, accessToken);
  }

  return {
    async logout() {
      store.bumpSyncSessionEpoch();
      store.forgetFormerSession();
      store.memory.nudgeTimes.clear();
      abortActiveApkDownload();
      get().showToast(null);

      const { session, snapshot, apkDownload } = get();
      const accountKey = accountKeyFor(get());
      const accessToken = accessTokenOf(get());
      const { localUri } = apkDownload;
      if (localUri) inBackground(() => apkUpdater.deleteCachedApk(localUri));
      set(createSignedOutData(snapshot.language));

      // Nothing that was still being written may arrive after the deletion.
      await store.diskQueueSettled();
      set({ storageSecurityStatus: null });
      const preferences = [
        ACHIEVEMENTS_PREF_KEY,
        todayFocusPrefKey(accountKey),
        LAST_NOTIFIED_UPDATE_PREF_KEY,
        PENDING_INVITE_PREF_KEY,
        notificationLogPrefKey(accountKey),
        notificationReadIdsPrefKey(accountKey),
      ];
      await Promise.all([
        settled(() => secureStorage.clearSession()),
        ...preferences.map((key) => settled(() => secureStorage.savePreference(key, ''))),
        settled(() => storage.wipeAndRotateStorage(accountKey)),
        settled(purgeTemporaryExportFiles),
        settled(() => notifications.cancelAllAlarms()),
        settled(() => notifications.clearPendingIntakeActions()),
      ]);
      inBackground(() => leaveServer(accessToken, session?.refreshToken));
    },
  };
}

/** Ends with the work or, when that takes too long, without it. */
async function withinTime(work: Promise<unknown>, limitMs: number): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise((resolve) => {
    timer = setTimeout(resolve, limitMs);
  });
  await settled(() => Promise.race([work, limit]));
  clearTimeout(timer);
}
