import { localStorageAdapter } from '@/data/localDatabase/localStorageAdapter';
import { getOnlineState } from '@/platform/network';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { UnsyncedInspectInput } from '@/updates/reinstallGuard';

const store = useKalvioStore.getState;

/** What the reinstall guard needs to know of the app as it is now. */
export function getInspectInput(): UnsyncedInspectInput {
  const { session, authMode, syncStatus, syncError, lastSyncedMs, snapshot, outbox, drafts } = store();
  return {
    accountId: session?.userId ?? null,
    authMode,
    isOnline: getOnlineState() ?? syncStatus !== 'offline',
    syncStatus,
    syncError,
    lastSyncedMs,
    snapshot,
    inMemoryOutboxCount: outbox.length,
    inMemoryDraftsCount: drafts.length,
    readOutbox: localStorageAdapter.listOutbox,
    readDrafts: localStorageAdapter.listDrafts,
  };
}

export async function attemptSync(): Promise<{ ok: boolean; error?: string }> {
  await store().syncNow();
  const { syncStatus, syncError } = store();
  const ok = syncStatus !== 'error' && syncStatus !== 'offline' && !syncError;
  return { ok, error: syncError ?? undefined };
}
