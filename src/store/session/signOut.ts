import { clearCacheAtSignOut } from '@/data/export/exportFiles';
import { notificationLogPrefKey, notificationReadIdsPrefKey } from '@/notifications/notificationLog';
import { apkUpdater } from '@/updates/apkUpdater';
import { abortActiveApkDownload } from '@/updates/updateActions';
import { inBackground, settled } from '../inBackground';
import { createSignedOutData } from '../initialData';
import { REMIND_AGAIN_PREF_KEY } from '../reminders/remindersAgain';
import type { StoreContext } from '../storeContext';
import {
  ACHIEVEMENTS_PREF_KEY,
  acceptedInvitePrefKey,
  accessTokenOf,
  accountKeyFor,
  LOCAL_ACCOUNT_KEY,
  PENDING_INVITE_PREF_KEY,
  todayFocusPrefKey,
} from '../storeHelpers';
import type { SessionActions } from '../storeState';

const PREFERENCES_OF_USER = [
  ACHIEVEMENTS_PREF_KEY,
  'last_notified_update_key',
  PENDING_INVITE_PREF_KEY,
  REMIND_AGAIN_PREF_KEY,
];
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

  const erasePreferences = (keys: string[]) =>
    Promise.all(keys.map((key) => settled(() => secureStorage.savePreference(key, ''))));

  async function eraseAccounts(accountKey: string): Promise<void> {
    // The secure store cannot list its entries: only the database knows who else has used the device.
    const others = await storage.listAccountIds().catch(() => []);
    const accountKeys = [...new Set([accountKey, LOCAL_ACCOUNT_KEY, ...others])];
    await Promise.all([
      erasePreferences(accountKeys.flatMap(preferencesOfAccount)),
      settled(() => storage.wipeAndRotateStorage(accountKey)),
    ]);
  }

  /** What has rung, and what the system still shows, would be taken into the next person's inbox. */
  async function eraseReminders(): Promise<void> {
    await settled(() => notifications.cancelAllAlarms());
    await settled(() => notifications.drainFiredNativeAlarms());
    await settled(() => notifications.dismissAllNotifications());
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
      await Promise.all([
        settled(() => secureStorage.clearSession()),
        store.eraseRefreshAttempt(),
        erasePreferences(PREFERENCES_OF_USER),
        eraseAccounts(accountKey),
        settled(clearCacheAtSignOut),
        eraseReminders(),
        settled(() => notifications.clearPendingIntakeActions()),
      ]);
      inBackground(() => leaveServer(accessToken, session?.refreshToken));
    },
  };
}

function preferencesOfAccount(accountKey: string): string[] {
  return [acceptedInvitePrefKey, todayFocusPrefKey, notificationLogPrefKey, notificationReadIdsPrefKey].map(
    (keyOf) => keyOf(accountKey),
  );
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
