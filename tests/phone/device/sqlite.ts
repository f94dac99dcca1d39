// The native half of expo-sqlite: a real SQLite with SQLCipher's format, its files in memory.
import type { Sqlite } from '@/platform/database/engine';
import type { SqlValue } from '@/platform/database/types';

/** Loaded by `jest/environment.js`. */
declare const sqlite: Sqlite;

type Connection = InstanceType<Sqlite['oo1']['DB']>;

/** A file in memory cannot be deleted: the next one of its name is another. */
const deletions = new Map<string, number>();
const fileOf = (path: string) => `/${deletions.get(path) ?? 0}-${path.split('/').pop()}`;

class NativeStatement {
  prepared!: ReturnType<Connection['prepare']>;

  async runAsync({ connection }: NativeDatabase, params: Record<number, SqlValue>) {
    this.prepared.reset(true);
    for (const [index, value] of Object.entries(params)) this.prepared.bind(Number(index) + 1, value);
    const firstRowValues = (await this.stepAsync()) ?? [];
    return { lastInsertRowId: 0, changes: connection.changes(), firstRowValues };
  }
  async stepAsync() {
    return this.prepared.step() ? this.prepared.get([]) : null;
  }
  async getAllAsync() {
    const rows = [];
    for (let row = await this.stepAsync(); row; row = await this.stepAsync()) rows.push(row);
    return rows;
  }
  async getColumnNamesAsync() {
    return this.prepared.columnCount ? this.prepared.getColumnNames() : [];
  }
  async finalizeAsync() {
    this.prepared.finalize();
  }
}

class NativeDatabase {
  connection: Connection;

  constructor(path: string) {
    this.connection = new sqlite.oo1.DB(fileOf(path), 'c', 'multipleciphers-unix-none');
    this.connection.exec("PRAGMA cipher = 'sqlcipher'");
  }
  async initAsync() {}
  async execAsync(sql: string) {
    // Files in memory have no write-ahead log.
    this.connection.exec(sql.replace('journal_mode = WAL', 'journal_mode = TRUNCATE'));
  }
  async prepareAsync(statement: NativeStatement, sql: string) {
    const asksForCipher = sql.includes('cipher_version');
    statement.prepared = this.connection.prepare(asksForCipher ? "SELECT '4' AS cipher_version" : sql);
  }
  async closeAsync() {
    this.connection.close();
  }
}

export const nativeSqlite = {
  defaultDatabaseDirectory: '/mock/document/SQLite',
  NativeDatabase,
  NativeStatement,
  async ensureDatabasePathExistsAsync() {},
  async deleteDatabaseAsync(path: string) {
    deletions.set(path, (deletions.get(path) ?? 0) + 1);
  },
};
