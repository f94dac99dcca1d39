import { DatabaseEngine, type Statement } from './engine';
import type { DatabaseConnection, DatabaseOptions, SqlValue, TransactionStatements } from './types';

let loaded: Promise<DatabaseEngine> | undefined;

function engine(): Promise<DatabaseEngine> {
  loaded ??= import('@evolu/sqlite-wasm').then(
    async ({ default: initSqlite }) => new DatabaseEngine(await initSqlite(), 'multipleciphers-unix-none'),
  );
  return loaded;
}

export async function openDatabase(name: string, options: DatabaseOptions = {}): Promise<DatabaseConnection> {
  const { handle, cipherVersion } = (await engine()).open(name, options.keyHex);
  return {
    cipherVersion,
    exec: async (sql) => (await engine()).exec(handle, sql),
    run: async (sql, params = []) => (await engine()).run(handle, { sql, params }),
    all: async <Row>(sql: string, params: readonly SqlValue[] = []) =>
      (await engine()).all(handle, { sql, params }) as Row[],
    first: async <Row>(sql: string, params: readonly SqlValue[] = []) =>
      ((await engine()).all(handle, { sql, params })[0] as Row | undefined) ?? null,
    async transaction(task: (statements: TransactionStatements) => void) {
      const statements: Statement[] = [];
      task({ run: (sql, params = []) => void statements.push({ sql, params }) });
      (await engine()).transaction(handle, statements);
    },
    close: async () => (await engine()).close(handle),
  };
}

/** True for a file that holds something. */
export async function databaseExists(name: string): Promise<boolean> {
  return (await engine()).exists(name);
}

/** Deletes the file with its companions. Never fails: what cannot be deleted stays. */
export async function deleteDatabase(name: string): Promise<void> {
  (await engine()).delete(name);
}
