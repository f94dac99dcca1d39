/*
 * What browser tests need and people cannot do. It exists only in a test build: elsewhere the condition below is
 * false when the app is built, and the minifier drops what it guards.
 */
import { parseJson } from '@/core/parseJson';
import { localStorageAdapter } from '@/data/localDatabase/localStorageAdapter';
import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { PERMISSIONS_SETUP_PREF_KEY } from '@/notifications/permissionDefaults';
import { PAGE_ALARMS_ITEM } from '@/platform/nativeModules/browserAlarm/alarmStore';
import { findShown } from '@/platform/nativeModules/browserAlarm/systemNotifications';
import { emitNativeEvent } from '@/platform/nativeModules/browserEvents';
import { secureStore } from '@/platform/secureStore';
import { LOCAL_ACCOUNT_KEY } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

function createTestHook() {
  return {
    store: useKalvioStore,

    /**
     * Saves a whole family as the one of this device, whose owner has been asked for the permissions. The next
     * start opens on it.
     */
    async saveFamily(snapshot: AppSnapshot): Promise<void> {
      const state = { snapshot, serverVersion: 0, lastSyncedMs: null };
      await localStorageAdapter.saveAccountState(LOCAL_ACCOUNT_KEY, state);
      await secureSessionStorage.savePreference(PERMISSIONS_SETUP_PREF_KEY, 'done');
    },

    /** Tells whether the page has been handed alarms. Until then a clock that leaps ahead leaves them silent. */
    async hasAlarms(): Promise<boolean> {
      const state = parseJson<{ alarms?: unknown[] }>(await secureStore.get(PAGE_ALARMS_ITEM));
      return Boolean(state?.alarms?.length);
    },

    /** Gives the alarms that the system shows. Asked past the app, the browser may forget one. */
    shownAlarms: async () => (await findShown()).map(({ title, silent }) => ({ title, silent })),

    /** Sends an event as the phone's modules do: `emit('KalvioIntakeDue', { slotId, … })`. */
    emit: (name: Parameters<typeof emitNativeEvent>[0], payload: object) =>
      emitNativeEvent(name, JSON.stringify(payload)),
  };
}

declare global {
  interface Window {
    kalvioTest?: ReturnType<typeof createTestHook>;
  }
}

if (process.env.EXPO_PUBLIC_KALVIO_TEST_HOOK === '1') window.kalvioTest = createTestHook();
