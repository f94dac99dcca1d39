import type { DeltaSyncMeta } from '@/data/sync/types';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot } from '@/domain/records/snapshot';

/** What is saved for each account key (the user id, or "local"). */
export interface AccountState {
  snapshot: AppSnapshot;
  serverVersion: number;
  lastSyncedMs: number | null;
  syncScopeId?: string | null;
  deltaMeta?: DeltaSyncMeta | null;
}

/** An unfinished course form; it never leaves the device. */
export interface CourseDraft {
  draftId: string;
  accountId: string;
  title: string;
  payloadJson: string;
  updatedAtMs: number;
}

export interface StorageSecurityStatus {
  mode: string;
  encryptedAtRest: boolean;
  keyBackend: string;
  cipherVersion: string | null;
  databaseName: string;
  isolatedSandbox: boolean;
}

/** The encrypted database. Every operation but the security status rejects when the database does. */
export interface LocalStorageAdapter {
  readonly engine: 'sqlite';
  /** Opens the database ahead of the first call that needs it. */
  open(): Promise<void>;
  /** Gives up the connection; the next call opens anew. On a phone one that has met damage is of no more use. */
  close(): Promise<void>;
  /** After an `UnreadableDataError`: sets aside what cannot be read, and opens an empty database in its place. */
  beginAnew(): Promise<void>;
  getStorageSecurityStatus(): Promise<StorageSecurityStatus>;
  /** The accounts that have a family on this device. */
  listAccountIds(): Promise<string[]>;
  loadAccountState(accountId: string): Promise<AccountState | null>;
  /** When the account's state was last saved. */
  readSavedAtMs(accountId: string): Promise<number | null>;
  saveAccountState(accountId: string, state: AccountState): Promise<void>;
  /** Oldest first. */
  listOutbox(accountId: string): Promise<OutboxMutation[]>;
  enqueueOutbox(accountId: string, mutation: OutboxMutation): Promise<void>;
  /** Writes the waiting outbox rows and the account state in one transaction: all of it stands, or nothing. */
  saveChanges(accountId: string, mutations: readonly OutboxMutation[], state: AccountState): Promise<void>;
  removeOutboxIds(accountId: string, clientMutationIds: readonly string[]): Promise<void>;
  /** Newest first. */
  listDrafts(accountId: string): Promise<CourseDraft[]>;
  saveDraft(draft: CourseDraft): Promise<void>;
  deleteDraft(accountId: string, draftId: string): Promise<void>;
  clearAccount(accountId: string): Promise<void>;
  wipeAndRotateStorage(accountId: string): Promise<void>;
  /** The predecessor app's family, or null. Its file stays until `deleteLegacyDb`. */
  tryImportLegacyDb(): Promise<{ snapshot: AppSnapshot; outbox: OutboxMutation[] } | null>;
  /** To be called once the imported family is saved. Never fails. */
  deleteLegacyDb(): Promise<void>;
}
