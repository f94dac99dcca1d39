import { decodeSnapshotFromWire, encodeSnapshotForWire } from '@/data/wire/snapshotWire';
import { rebindSnapshotToCurrentUser } from '@/domain/memberIdentity';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { accountIdentityOf } from './accountIdentity';
import { settled } from './inBackground';
import { completeRestoredFamily } from './restoredFamily';
import { extendSnapshotRollingSlots } from './rollingSlots';
import type { StoreContext } from './storeContext';
import { mutationOf, storeText } from './storeHelpers';
import type { SettingsActions } from './storeState';

export function createBackupActions({
  get,
  set,
  persistAndQueue,
}: StoreContext): Pick<SettingsActions, 'exportLocalJson' | 'importLocalJson'> {
  /** Gives null for a text that is no backup. */
  function readBackup(text: string): AppSnapshot | null {
    try {
      const decoded = decodeSnapshotFromWire(JSON.parse(text));
      if (!decoded) return null;
      const family = completeRestoredFamily(decoded);
      const { authMode } = get();
      const bound =
        authMode === 'authenticated' ? rebindSnapshotToCurrentUser(family, accountIdentityOf(get())) : family;
      // A family whose days cannot be planned would stop every later start of the app.
      return extendSnapshotRollingSlots(bound).snapshot;
    } catch {
      return null;
    }
  }

  return {
    exportLocalJson: () => JSON.stringify(encodeSnapshotForWire(get().snapshot), null, 2),

    async importLocalJson(text) {
      const { snapshot: former, outbox, showToast } = get();
      const restored = readBackup(text);
      if (!restored) return false;

      try {
        const isCurrent = await persistAndQueue(restored, mutationOf('settings', 'import_restore', 'UPSERT'));
        if (!isCurrent) return false;
      } catch {
        // The user is told that nothing was restored, so the family he had must still be there.
        if (get().snapshot === restored) set({ snapshot: former, outbox });
        return false;
      }

      get().setSelectedMemberFilter(null);
      get().ensureSlotsForDate(get().selectedDateIso);
      if (restored.language !== former.language) await settled(() => get().setLanguage(restored.language));
      showToast(storeText('care.backupRestored'));
      return true;
    },
  };
}
