import type { DatabaseConnection } from '@/platform/database/types';

// Deleted rows are overwritten: they hold a family's health.
const CONNECTION_SETTINGS = `
  PRAGMA foreign_keys = ON;
  PRAGMA secure_delete = ON;
`;

const TABLES = `
  CREATE TABLE IF NOT EXISTS schema_migrations (
    version INTEGER PRIMARY KEY,
    applied_at_ms INTEGER NOT NULL
  );
  CREATE TABLE IF NOT EXISTS app_snapshots (
    account_id TEXT PRIMARY KEY,
    schema_version INTEGER NOT NULL,
    server_version INTEGER NOT NULL DEFAULT 0,
    last_synced_ms INTEGER,
    sync_scope_id TEXT,
    delta_meta_json TEXT,
    state_json TEXT NOT NULL,
    updated_at_ms INTEGER NOT NULL
  );
  CREATE TABLE IF NOT EXISTS sync_outbox (
    client_mutation_id TEXT PRIMARY KEY,
    account_id TEXT NOT NULL,
    entity_type TEXT NOT NULL,
    entity_id TEXT NOT NULL,
    operation TEXT NOT NULL,
    payload_json TEXT NOT NULL,
    created_at_ms INTEGER NOT NULL,
    attempts INTEGER NOT NULL DEFAULT 0,
    last_error TEXT
  );
  CREATE TABLE IF NOT EXISTS course_drafts (
    draft_id TEXT PRIMARY KEY,
    account_id TEXT NOT NULL,
    title TEXT NOT NULL,
    payload_json TEXT NOT NULL,
    updated_at_ms INTEGER NOT NULL
  );
`;

/** Columns that a database of an earlier version lacks. */
const COLUMNS_ADDED_LATER = ['sync_scope_id', 'delta_meta_json'];

/** The versions that a database of today has been through; the third changed no table. */
const SCHEMA_VERSIONS = [1, 2, 3, 4];

/** Brings the database into its present form, whatever version made it. The versions are a record, not a guard. */
export async function initializeSchema(connection: DatabaseConnection): Promise<void> {
  // Sent together: the database answers in this order, and each answer would wait for a busy page.
  const [, columns, applied] = await Promise.all([
    connection.exec(CONNECTION_SETTINGS + TABLES),
    connection.all<{ name: string }>('PRAGMA table_info(app_snapshots)'),
    connection.all<{ version: number }>('SELECT version FROM schema_migrations'),
  ]);
  const missing = COLUMNS_ADDED_LATER.filter((added) => !columns.some(({ name }) => name === added));
  const newVersions = SCHEMA_VERSIONS.filter((known) => !applied.some(({ version }) => version === known));
  if (missing.length + newVersions.length === 0) return;
  const now = Date.now();
  await connection.transaction((statements) => {
    for (const column of missing) statements.run(`ALTER TABLE app_snapshots ADD COLUMN ${column} TEXT`);
    for (const version of newVersions)
      statements.run('INSERT OR IGNORE INTO schema_migrations (version, applied_at_ms) VALUES (?, ?)', [
        version,
        now,
      ]);
  });
}
