import type { Statement } from './engine';
import type { CallEngine } from './engineCalls';
import { startMemoryEngine } from './memoryEngine';
import type { DatabaseConnection, DatabaseOptions, SqlValue, TransactionStatements } from './types';
import { startWorkerEngine } from './workerEngine';

// The worker starts with the page, so that the database is ready when the first call comes. Tests have no workers.
const call: CallEngine = typeof Worker === 'undefined' ? startMemoryEngine() : startWorkerEngine();

/** Fails with `DatabaseInUseError` while another tab holds the files. */
export async function openDatabase(name: string, options: DatabaseOptions = {}): Promise<DatabaseConnection> {
  const { handle, cipherVersion } = await call('open', name, options.keyHex);

  function all<Row>(sql: string, params: readonly SqlValue[] = []): Promise<Row[]> {
    return call('all', handle, { sql, params }) as Promise<Row[]>;
  }

  return {
    cipherVersion,
    exec: (sql) => call('exec', handle, sql),
    run: (sql, params = []) => call('run', handle, { sql, params }),
    all,
    first: async <Row>(sql: string, params?: readonly SqlValue[]) => (await all<Row>(sql, params))[0] ?? null,
    async transaction(task: (statements: TransactionStatements) => void) {
      const statements: Statement[] = [];
      task({ run: (sql, params = []) => void statements.push({ sql, params }) });
      await call('transaction', handle, statements);
    },
    close: () => call('close', handle),
  };
}

/** True for a file that holds something. */
export function databaseExists(name: string): Promise<boolean> {
  return call('exists', name);
}

/** Deletes the file with its companions. Never fails: what cannot be deleted stays. */
export async function deleteDatabaseFiles(name: string): Promise<void> {
  await call('delete', name).catch(() => {});
}
