/*
 * Keeps each account's data in one SQLite database: the whole family as JSON in a single row, with
 * waiting mutations and course drafts as rows of their own. Methods that need the database ask
 * `getDb` for the connection each time and do not hold on to it, since the same access object can
 * also close it or begin anew. Values reach SQL as bound parameters, in an order that the
 * statements and the functions building the values must share. A family and the mutations that
 * belong to it go through `saveChanges`, which writes both or neither.
 */
import { isDevSandboxHost } from '@/core/appConfig';
import { parseJson } from '@/core/parseJson';
import { normalizeDeltaSyncMeta } from '@/data/sync/deltaMeta';
import type { DeltaSyncMeta } from '@/data/sync/types';
import { perRecord } from '@/data/wire/perRecord';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot } from '@/domain/records/snapshot';
import type { DatabaseConnection, SqlValue } from '@/platform/database/types';
import { createDatabaseAccess } from './databaseAccess';
import { DEV_SANDBOX_DB_NAME, PROD_ENCRYPTED_DB_NAME } from './databaseFiles';
import { type DatabaseKeys, databaseKeys } from './databaseKey';
import { deleteLegacyDb, tryImportLegacyDb } from './legacyImport';
import { createSnapshotWriter } from './snapshotText';
import type { AccountState, CourseDraft, LocalStorageAdapter } from './types';
import { UnreadableDataError } from './unreadableData';

/**
 * One row for each account: the first save inserts it, later ones overwrite every column but the
 * key, so nothing of the older state is left. `excluded` is the row that could not be inserted.
 * The eight places are filled by `stateValues`, in this order.
 */
const SAVE_STATE = `
  INSERT INTO app_snapshots (account_id, schema_version, server_version, last_synced_ms, state_json, updated_at_ms, sync_scope_id, delta_meta_json)
  VALUES (?, ?, ?, ?, ?, ?, ?, ?)
  ON CONFLICT(account_id) DO UPDATE SET
    schema_version = excluded.schema_version,
    server_version = excluded.server_version,
    last_synced_ms = excluded.last_synced_ms,
    state_json = excluded.state_json,
    updated_at_ms = excluded.updated_at_ms,
    sync_scope_id = excluded.sync_scope_id,
    delta_meta_json = excluded.delta_meta_json`;

const LOAD_STATE = `
  SELECT server_version, last_synced_ms, sync_scope_id, delta_meta_json, state_json
  FROM app_snapshots WHERE account_id = ?`;

/**
 * Gives the time of the last save without reading or parsing the family's long JSON.
 */
const READ_SAVED_AT = 'SELECT updated_at_ms FROM app_snapshots WHERE account_id = ?';

/**
 * REPLACE deletes the row with the same id and inserts a new one, which gets a new rowid. A
 * mutation that is queued again with its old time therefore comes after others of that time.
 * `mutationValues` fills the places in this order.
 */
const ENQUEUE = `
  INSERT OR REPLACE INTO sync_outbox (client_mutation_id, account_id, entity_type, entity_id, operation, payload_json, created_at_ms, attempts, last_error)
  VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`;

/** Rows of one time stay in the order in which they were written. */
const LIST_OUTBOX = `
  SELECT client_mutation_id AS clientMutationId, entity_type AS entityType, entity_id AS entityId, operation,
    payload_json AS payloadJson, created_at_ms AS createdAtEpochMs, attempts, last_error AS lastError
  FROM sync_outbox WHERE account_id = ? ORDER BY created_at_ms, rowid`;

/**
 * The whole row is replaced, so a draft has to be passed complete each time, not just its changed
 * fields.
 */
const SAVE_DRAFT = `
  INSERT OR REPLACE INTO course_drafts (draft_id, account_id, title, payload_json, updated_at_ms)
  VALUES (?, ?, ?, ?, ?)`;

/**
 * The column aliases are the field names of `CourseDraft`, so the rows can be returned as they
 * are.
 */
const LIST_DRAFTS = `
  SELECT draft_id AS draftId, account_id AS accountId, title, payload_json AS payloadJson, updated_at_ms AS updatedAtMs
  FROM course_drafts WHERE account_id = ? ORDER BY updated_at_ms DESC`;

/**
 * Named like the columns, unlike the outbox and the drafts, because two of these are JSON that
 * must be parsed before a state can be built.
 */
interface StateRow {
  server_version: number;
  last_synced_ms: number | null;
  sync_scope_id: string | null;
  delta_meta_json: string | null;
  state_json: string;
}

/**
 * Each call makes its own database access and snapshot writer. Other keys can be passed in place
 * of the app's own.
 */
export function createLocalStorageAdapter(keys: DatabaseKeys = databaseKeys): LocalStorageAdapter {
  const { getDb, close, beginAnew, wipe } = createDatabaseAccess(keys);
  const writeSnapshot = createSnapshotWriter();

  // The order is that of the columns in `SAVE_STATE`. A missing scope or delta meta becomes null,
  // because undefined is no SQL value. `Date.now()` is the time of this save, which
  // `readSavedAtMs` gives back; it is separate from the time of the last synchronisation.
  function stateValues(accountId: string, state: AccountState): SqlValue[] {
    const { snapshot, serverVersion, lastSyncedMs, syncScopeId, deltaMeta } = state;
    return [
      accountId,
      // Families that were saved by the first versions have none.
      snapshot.schemaVersion ?? 1,
      serverVersion,
      lastSyncedMs,
      writeSnapshot(snapshot),
      Date.now(),
      syncScopeId ?? null,
      deltaMeta ? writeDeltaMeta(deltaMeta) : null,
    ];
  }

  return {
    engine: 'sqlite',

    // Only waits until the database is open and keeps the connection inside; a failure to open
    // reaches the caller.
    async open() {
      await getDb();
    },

    close,
    beginAnew,

    async getStorageSecurityStatus() {
      if (isDevSandboxHost())
        return {
          mode: 'sqlite-sandbox',
          encryptedAtRest: false,
          keyBackend: 'sandbox-none',
          cipherVersion: null,
          databaseName: DEV_SANDBOX_DB_NAME,
          isolatedSandbox: true,
        };
      // The question about the state of the storage is answered even if the database does not
      // open. There is then no cipher version, and encryption is reported only where the
      // connection names one.
      const connection = await getDb().catch(() => null);
      const cipherVersion = connection?.cipherVersion ?? null;
      return {
        mode: 'sqlite-sqlcipher',
        encryptedAtRest: cipherVersion !== null,
        keyBackend: 'android-keystore',
        cipherVersion,
        databaseName: PROD_ENCRYPTED_DB_NAME,
        isolatedSandbox: false,
      };
    },

    // Lists accounts with a saved family; one that has only drafts or mutations does not appear.
    async listAccountIds() {
      const db = await getDb();
      const rows = await db.all<{ account_id: string }>('SELECT account_id FROM app_snapshots');
      return rows.map(({ account_id }) => account_id);
    },

    async loadAccountState(accountId) {
      const db = await getDb();
      const row = await db.first<StateRow>(LOAD_STATE, [accountId]);
      // Null means just this: the account has no row. Every other trouble is an error.
      if (!row) return null;
      const snapshot = parseJson<AppSnapshot>(row.state_json);
      // Taken for absent, it would be overwritten by the next save.
      if (!snapshot) throw new UnreadableDataError('The saved family is damaged');
      // Damaged delta meta becomes null and the family still loads, since synchronisation can make
      // it anew.
      const deltaMeta = row.delta_meta_json ? parseJson(row.delta_meta_json) : null;
      return {
        snapshot,
        serverVersion: row.server_version,
        lastSyncedMs: row.last_synced_ms,
        syncScopeId: row.sync_scope_id,
        deltaMeta: deltaMeta ? normalizeDeltaSyncMeta(deltaMeta) : null,
      };
    },

    // Null if the account has no saved family.
    async readSavedAtMs(accountId) {
      const db = await getDb();
      const row = await db.first<{ updated_at_ms: number }>(READ_SAVED_AT, [accountId]);
      return row?.updated_at_ms ?? null;
    },

    async saveAccountState(accountId, state) {
      const db = await getDb();
      await db.run(SAVE_STATE, stateValues(accountId, state));
    },

    async listOutbox(accountId) {
      const db = await getDb();
      return db.all<OutboxMutation>(LIST_OUTBOX, [accountId]);
    },

    async enqueueOutbox(accountId, mutation) {
      const db = await getDb();
      await db.run(ENQUEUE, mutationValues(accountId, mutation));
    },

    async saveChanges(accountId, mutations, state) {
      const db = await getDb();
      // The mutations and the family they led to stand or fall together. Written separately, a
      // stop in between could leave a change that is never sent, or a mutation whose change is
      // missing from the saved family. If one statement fails, the earlier ones are undone too.
      await db.transaction((statements) => {
        for (const mutation of mutations) statements.run(ENQUEUE, mutationValues(accountId, mutation));
        statements.run(SAVE_STATE, stateValues(accountId, state));
      });
    },

    async removeOutboxIds(accountId, clientMutationIds) {
      // Leaves before the database is opened, as there is nothing to delete.
      if (clientMutationIds.length === 0) return;
      const db = await getDb();
      // One place for each id, so two ids give '?, ?'. The account comes first among the values,
      // as it does in the statement, and keeps the same ids of other accounts untouched.
      const places = clientMutationIds.map(() => '?').join(', ');
      await db.run(`DELETE FROM sync_outbox WHERE account_id = ? AND client_mutation_id IN (${places})`, [
        accountId,
        ...clientMutationIds,
      ]);
    },

    async listDrafts(accountId) {
      const db = await getDb();
      return db.all<CourseDraft>(LIST_DRAFTS, [accountId]);
    },

    // The account comes from the draft itself, not from a separate argument.
    async saveDraft({ draftId, accountId, title, payloadJson, updatedAtMs }) {
      const db = await getDb();
      await db.run(SAVE_DRAFT, [draftId, accountId, title, payloadJson, updatedAtMs]);
    },

    async deleteDraft(accountId, draftId) {
      const db = await getDb();
      await db.run('DELETE FROM course_drafts WHERE account_id = ? AND draft_id = ?', [accountId, draftId]);
    },

    async clearAccount(accountId) {
      await deleteAccountRows(await getDb(), accountId);
    },

    // The rows go first, so that they are overwritten before their file is given up.
    wipeAndRotateStorage: (accountId) => wipe((connection) => deleteAccountRows(connection, accountId)),

    tryImportLegacyDb,
    deleteLegacyDb,
  };
}

/**
 * The instance that the app shares. Creating it opens nothing; the first method that needs the
 * database does.
 */
export const localStorageAdapter = createLocalStorageAdapter();

/**
 * Serves both `clearAccount` and the wipe. The tables are named one by one, so a new table with
 * rows of an account has to be added here, or its rows would outlast the account.
 */
async function deleteAccountRows(connection: DatabaseConnection, accountId: string): Promise<void> {
  await connection.run('DELETE FROM app_snapshots WHERE account_id = ?', [accountId]);
  await connection.run('DELETE FROM sync_outbox WHERE account_id = ?', [accountId]);
  await connection.run('DELETE FROM course_drafts WHERE account_id = ?', [accountId]);
}

/** It changes only with a synchronisation, and is as long as the family's list of records. */
const writeDeltaMeta = perRecord((deltaMeta: DeltaSyncMeta) => JSON.stringify(deltaMeta));

/**
 * In the order of the columns in `ENQUEUE`, where the account comes second. A mutation without an
 * error is stored with null.
 */
function mutationValues(accountId: string, mutation: OutboxMutation): SqlValue[] {
  return [
    mutation.clientMutationId,
    accountId,
    mutation.entityType,
    mutation.entityId,
    mutation.operation,
    mutation.payloadJson,
    mutation.createdAtEpochMs,
    mutation.attempts,
    mutation.lastError ?? null,
  ];
}
