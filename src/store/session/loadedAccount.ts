import { todayIso } from '@/core/dates';
import type { AccountState, LocalStorageAdapter } from '@/data/localDatabase/types';
import { normalizeDeltaSyncMeta } from '@/data/sync/deltaMeta';
import type { PersistenceQueue } from '../saving/persistenceQueue';
import { LOCAL_ACCOUNT_KEY } from '../storeHelpers';
import type { StoreData } from '../storeState';

type AccountData = Pick<
  StoreData,
  | 'serverVersion'
  | 'privateServerVersion'
  | 'syncScopeId'
  | 'deltaMeta'
  | 'lastSyncedMs'
  | 'outbox'
  | 'drafts'
  | 'todayQuickFilter'
>;

/** What is saved for an account: its state, if any, and the members of the store that follow from it. */
export interface LoadedAccount {
  stored: AccountState | null;
  data: AccountData;
  /** See `StoreMemory`. */
  plannedOn: string | null;
}

export async function loadAccount(
  storage: LocalStorageAdapter,
  { rememberStoredOutbox }: Pick<PersistenceQueue, 'rememberStoredOutbox'>,
  accountKey: string,
): Promise<LoadedAccount> {
  const [stored, savedAtMs, outbox, drafts] = await Promise.all([
    storage.loadAccountState(accountKey),
    storage.readSavedAtMs(accountKey),
    storage.listOutbox(accountKey),
    storage.listDrafts(accountKey),
  ]);
  rememberStoredOutbox(outbox);
  const plannedAtMs = accountKey === LOCAL_ACCOUNT_KEY ? savedAtMs : stored?.lastSyncedMs;
  return {
    stored,
    plannedOn: plannedAtMs ? todayIso(plannedAtMs) : null,
    data: {
      serverVersion: stored?.serverVersion ?? 0,
      privateServerVersion: 0,
      syncScopeId: stored?.syncScopeId ?? null,
      deltaMeta: normalizeDeltaSyncMeta(stored?.deltaMeta),
      lastSyncedMs: stored?.lastSyncedMs ?? null,
      outbox,
      drafts,
      todayQuickFilter: 'FOCUS',
    },
  };
}
