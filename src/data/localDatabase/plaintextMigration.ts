import { logger } from '@/core/logger';
import { deleteDatabaseFiles, openDatabase } from '@/platform/database';
import type { DatabaseConnection, SqlValue } from '@/platform/database/types';
import { databaseFileExists, LEGACY_PLAINTEXT_DB_NAME } from './databaseFiles';
import { hasTable, readRows, type TableRow } from './tableRows';

/** Each table's columns with the value that a row gets where its own is missing. */
type Columns = Record<string, SqlValue>;

/**
 * Takes over what the app kept before it encrypted its data, and deletes that file. Rows that the encrypted
 * database has already are left alone. After a failure the file stays for the next start.
 */
export async function migratePlaintextDbToEncrypted(encrypted: DatabaseConnection): Promise<void> {
  if (!(await databaseFileExists(LEGACY_PLAINTEXT_DB_NAME))) return;
  let plaintext: DatabaseConnection | undefined;
  try {
    plaintext = await openDatabase(LEGACY_PLAINTEXT_DB_NAME);
    if (await hasTable(plaintext, 'app_snapshots')) await copyRows(plaintext, encrypted);
  } catch {
    logger.warn('Storage', 'Plaintext-to-SQLCipher migration skipped or deferred due to read error');
    await plaintext?.close().catch(() => {});
    return;
  }
  await plaintext.close().catch(() => {});
  await deleteDatabaseFiles(LEGACY_PLAINTEXT_DB_NAME);
}

async function copyRows(plaintext: DatabaseConnection, encrypted: DatabaseConnection): Promise<void> {
  // The families themselves: without them the file must stay. The others may be missing from an old file.
  const snapshots = await plaintext.all<TableRow>('SELECT * FROM app_snapshots');
  const outbox = await readRows(plaintext, 'sync_outbox');
  const drafts = await readRows(plaintext, 'course_drafts');

  await encrypted.transaction((statements) => {
    function insert(table: string, columns: Columns, rows: TableRow[]) {
      const names = Object.keys(columns);
      const sql = `INSERT OR IGNORE INTO ${table} (${names.join(', ')}) VALUES (${names.map(() => '?').join(', ')})`;
      for (const row of rows)
        statements.run(
          sql,
          names.map((name) => row[name] ?? columns[name]),
        );
    }
    insert(
      'app_snapshots',
      {
        account_id: null,
        schema_version: 1,
        server_version: 0,
        last_synced_ms: null,
        sync_scope_id: null,
        state_json: null,
        updated_at_ms: Date.now(),
      },
      snapshots,
    );
    insert(
      'sync_outbox',
      {
        client_mutation_id: null,
        account_id: null,
        entity_type: null,
        entity_id: null,
        operation: null,
        payload_json: null,
        created_at_ms: null,
        attempts: 0,
        last_error: null,
      },
      outbox,
    );
    insert(
      'course_drafts',
      { draft_id: null, account_id: null, title: null, payload_json: null, updated_at_ms: null },
      drafts,
    );
  });
}
