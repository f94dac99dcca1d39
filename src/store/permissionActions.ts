import { appConfig } from '@/core/appConfig';
import {
  evaluatePermissionHealth,
  mergePermissionBaseline,
  parsePermissionBaseline,
} from '@/notifications/permissionHealth';
import { getAppPermissionsSnapshot, PERMISSIONS_BASELINE_PREF_KEY } from '@/notifications/permissions';
import { inBackground } from './inBackground';
import type { StoreContext } from './storeContext';
import type { PermissionActions, StoreState } from './storeState';

const RENEW_PUSH_TOKEN_AFTER_MS = 600_000;

export function createPermissionsActions({ get, set, secureStorage }: StoreContext): PermissionActions {
  return {
    async refreshPermissionsHealth() {
      try {
        const [permissionsSnapshot, storedText] = await Promise.all([
          getAppPermissionsSnapshot(),
          secureStorage.readPreference(PERMISSIONS_BASELINE_PREF_KEY).catch(() => null),
        ]);
        const baseline = parsePermissionBaseline(storedText);
        const { reminderSettings } = get().snapshot;
        const { buildNumber } = appConfig;
        const permissionHealth = evaluatePermissionHealth(permissionsSnapshot, {
          remindersEnabled: reminderSettings.enabled,
          showFullScreenBanner: reminderSettings.showFullScreenBanner !== false,
          baseline,
          currentBuildNumber: buildNumber,
          platformOS: 'android',
        });
        const text = JSON.stringify(mergePermissionBaseline(baseline, permissionsSnapshot, buildNumber));
        if (text !== storedText) {
          inBackground(() => secureStorage.savePreference(PERMISSIONS_BASELINE_PREF_KEY, text));
        }

        const { bannerAlertKey } = permissionHealth;
        set(({ dismissedPermissionAlertKey: dismissed }) => ({
          permissionsSnapshot,
          permissionHealth,
          // Another problem shows its banner although the last one was dismissed.
          dismissedPermissionAlertKey: bannerAlertKey && bannerAlertKey !== dismissed ? null : dismissed,
        }));
        if (permissionsSnapshot.notifications.status === 'granted' && !isPushTokenFresh(get())) {
          inBackground(() => get().registerDevicePushToken());
        }
        return permissionHealth;
      } catch {
        return null;
      }
    },

    dismissPermissionAlert: (bannerKey) => set({ dismissedPermissionAlertKey: bannerKey }),
  };
}

function isPushTokenFresh(state: StoreState): boolean {
  const { lastPushTokenRegistered, lastPushTokenLinkedUserId, lastPushTokenSyncMs, session } = state;
  return (
    lastPushTokenRegistered &&
    lastPushTokenLinkedUserId === (session?.userId ?? null) &&
    lastPushTokenSyncMs !== null &&
    Date.now() - lastPushTokenSyncMs <= RENEW_PUSH_TOKEN_AFTER_MS
  );
}
