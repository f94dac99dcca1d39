import { appConfig } from '@/core/appConfig';
import type { ReminderSettings } from '@/domain/records/settings';
import {
  evaluatePermissionHealth,
  mergePermissionBaseline,
  type PermissionBaseline,
  parsePermissionBaseline,
} from '@/notifications/permissionHealth';
import {
  getAppPermissionsSnapshot,
  getReminderPermissionsSnapshot,
  PERMISSIONS_BASELINE_PREF_KEY,
} from '@/notifications/permissions';
import type { PermissionsSnapshot } from '@/notifications/types';
import { inBackground } from '../inBackground';
import type { StoreContext } from '../storeContext';
import type { PermissionActions, StoreState } from '../storeState';

const RENEW_PUSH_TOKEN_AFTER_MS = 600_000;

export function createPermissionsActions({ get, set, secureStorage }: StoreContext): PermissionActions {
  return {
    async refreshPermissionsHealth() {
      try {
        const [permissionsSnapshot, storedText] = await Promise.all([
          getAppPermissionsSnapshot(),
          readBaselineText(secureStorage),
        ]);
        const baseline = parsePermissionBaseline(storedText);
        const permissionHealth = healthOf(permissionsSnapshot, baseline, get().snapshot.reminderSettings);
        const { buildNumber } = appConfig;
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

/**
 * Looks at what reminders need while the family is loaded, so that Today's first picture has the banner of a missing
 * permission. Gives a function for what is known by then: the start does not wait for it. The baseline stays as it is,
 * for the refresh that follows.
 */
export function probePermissionsAhead(secureStorage: StoreContext['secureStorage']) {
  let found: [PermissionsSnapshot, string | null] | undefined;
  inBackground(async () => {
    found = await Promise.all([getReminderPermissionsSnapshot(), readBaselineText(secureStorage)]);
  });
  return (settings: ReminderSettings): Partial<StoreState> => {
    if (!found) return {};
    const [permissionsSnapshot, storedText] = found;
    const permissionHealth = healthOf(permissionsSnapshot, parsePermissionBaseline(storedText), settings);
    return { permissionsSnapshot, permissionHealth };
  };
}

function readBaselineText(secureStorage: StoreContext['secureStorage']): Promise<string | null> {
  return secureStorage.readPreference(PERMISSIONS_BASELINE_PREF_KEY).catch(() => null);
}

function healthOf(
  snapshot: PermissionsSnapshot,
  baseline: PermissionBaseline | null,
  settings: ReminderSettings,
) {
  return evaluatePermissionHealth(snapshot, {
    remindersEnabled: settings.enabled,
    showFullScreenBanner: settings.showFullScreenBanner !== false,
    baseline,
    currentBuildNumber: appConfig.buildNumber,
    platformOS: 'android',
  });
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
