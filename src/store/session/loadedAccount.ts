import type { AccountState, LocalStorageAdapter } from '@/data/localDatabase/types';
import { normalizeDeltaSyncMeta } from '@/data/sync/deltaMeta';
import type { PersistenceQueue } from '../saving/persistenceQueue';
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
}

export async function loadAccount(
  storage: LocalStorageAdapter,
  { rememberStoredOutbox }: Pick<PersistenceQueue, 'rememberStoredOutbox'>,
  accountKey: string,
): Promise<LoadedAccount> {
  const [stored, outbox, drafts] = await Promise.all([
    storage.loadAccountState(accountKey),
    storage.listOutbox(accountKey),
    storage.listDrafts(accountKey),
  ]);
  rememberStoredOutbox(outbox);
  return {
    stored,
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
