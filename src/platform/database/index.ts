import { File } from 'expo-file-system';
import * as SQLite from 'expo-sqlite';
import { formatSqlCipherRawKeyPragma } from './keyPragma';
import { inTurn } from './turns';
import type { DatabaseConnection, DatabaseOptions, SqlValue, TransactionStatements } from './types';

const COMPANION_SUFFIXES = ['', '-wal', '-shm', '-journal'];

export async function openDatabase(name: string, options: DatabaseOptions = {}): Promise<DatabaseConnection> {
  const database = await SQLite.openDatabaseAsync(name);
  try {
    let cipherVersion: string | null = null;
    if (options.keyHex !== undefined) {
      await database.execAsync(formatSqlCipherRawKeyPragma(options.keyHex));
      const answer = await database.getFirstAsync<{ cipher_version?: string }>('PRAGMA cipher_version;');
      cipherVersion = answer?.cipher_version?.trim() || null;
      // Without the cipher the file would look damaged. The caller learns the reason from `cipherVersion` instead.
      if (cipherVersion === null) return createConnection(database, null);
    }
    // The first read, which fails when the key does not fit the file.
    await database.execAsync('PRAGMA journal_mode = WAL;');
    return createConnection(database, cipherVersion);
  } catch (error) {
    await database.closeAsync().catch(() => {});
    throw error;
  }
}

/** True for a file that holds something. */
export async function databaseExists(name: string): Promise<boolean> {
  const file = databaseFile(name);
  return file.exists && file.size > 0;
}

/** Deletes the file with its companions. Never fails: what cannot be deleted stays. */
export async function deleteDatabaseFiles(name: string): Promise<void> {
  await SQLite.deleteDatabaseAsync(name).catch(() => {});
  for (const suffix of COMPANION_SUFFIXES) {
    try {
      const file = databaseFile(name + suffix);
      if (file.exists) file.delete();
    } catch {
      // The others are still to go.
    }
  }
}

function databaseFile(name: string): File {
  const directory = String(SQLite.defaultDatabaseDirectory);
  return new File(directory.includes('://') ? directory : `file://${directory}`, name);
}

function createConnection(database: SQLite.SQLiteDatabase, cipherVersion: string | null): DatabaseConnection {
  return {
    cipherVersion,
    exec: (sql) => inTurn(() => database.execAsync(sql)),
    run: (sql, params = []) => inTurn(async () => (await database.runAsync(sql, [...params])).changes),
    all: <Row>(sql: string, params: readonly SqlValue[] = []) =>
      inTurn(() => database.getAllAsync<Row>(sql, [...params])),
    first: <Row>(sql: string, params: readonly SqlValue[] = []) =>
      inTurn(() => database.getFirstAsync<Row>(sql, [...params])),
    async transaction(task: (statements: TransactionStatements) => void) {
      const statements: { sql: string; params: SqlValue[] }[] = [];
      task({ run: (sql, params = []) => void statements.push({ sql, params: [...params] }) });
      await inTurn(async () => {
        await database.execAsync('BEGIN');
        try {
          for (const { sql, params } of statements) await database.runAsync(sql, params);
          await database.execAsync('COMMIT');
        } catch (error) {
          // A full disk, for one, has ended the transaction already. What counts is the first reason.
          await database.execAsync('ROLLBACK').catch(() => {});
          throw error;
        }
      });
    },
    close: () => inTurn(() => database.closeAsync()),
  };
}
