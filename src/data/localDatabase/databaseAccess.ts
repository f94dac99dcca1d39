import { isDevSandboxHost } from '@/core/appConfig';
import { createTaskQueue } from '@/data/taskQueue';
import { withRetries } from '@/data/withRetries';
import { databaseExists, deleteDatabaseFiles, openDatabase } from '@/platform/database';
import type { DatabaseConnection } from '@/platform/database/types';
import {
  DEV_SANDBOX_DB_NAME,
  LEGACY_APP_DB_NAME,
  LEGACY_PLAINTEXT_DB_NAME,
  listEncryptedDatabases,
  PROD_ENCRYPTED_DB_NAME,
  successorOf,
} from './databaseFiles';
import type { DatabaseKeys } from './databaseKey';
import { isSqlCipherDecryptionError } from './decryptionError';
import { migratePlaintextDbToEncrypted } from './plaintextMigration';
import { initializeSchema } from './schema';
import { UnreadableDataError } from './unreadableData';

const NO_CIPHER = 'SQLCipher runtime unavailable in native build (PRAGMA cipher_version empty)';

export interface DatabaseAccess {
  /** The one open connection. After a failure the next call opens anew. */
  getDb(): Promise<DatabaseConnection>;
  /** The next call opens anew. */
  close(): Promise<void>;
  /** Sets a file aside that cannot be read, and opens an empty one in its place. */
  beginAnew(): Promise<void>;
  /** Deletes all data of all accounts, and the key. `beforeClosing` runs on the connection that is open, if any. */
  wipe(beforeClosing: (connection: DatabaseConnection) => Promise<unknown>): Promise<void>;
}

export function createDatabaseAccess(keys: DatabaseKeys): DatabaseAccess {
  const wipes = createTaskQueue();
  let pendingWipes = 0;
  /** Open, or being opened. */
  let current: Promise<DatabaseConnection> | null = null;

  function hold(opening: Promise<DatabaseConnection>): Promise<DatabaseConnection> {
    current = opening.catch((error) => {
      current = null;
      throw error;
    });
    return current;
  }

  async function close(): Promise<void> {
    const connection = await current?.catch(() => null);
    current = null;
    await connection?.close().catch(() => {});
  }

  return {
    async getDb() {
      while (pendingWipes > 0) await wipes.settled();
      return current ?? hold(open(keys));
    },

    close,

    async beginAnew() {
      await close();
      await hold(open(keys, true));
    },

    async wipe(beforeClosing) {
      pendingWipes += 1;
      await wipes.add(async () => {
        const connection = await current?.catch(() => null);
        current = null;
        if (connection) {
          await beforeClosing(connection).catch(() => {});
          await connection.close().catch(() => {});
        }
        await deleteEverything(keys).catch(() => {});
        pendingWipes -= 1;
      });
    },
  };
}

async function deleteEverything(keys: DatabaseKeys): Promise<void> {
  if (isDevSandboxHost()) return deleteDatabaseFiles(DEV_SANDBOX_DB_NAME);
  const encrypted = await listEncryptedDatabases().catch(() => [PROD_ENCRYPTED_DB_NAME]);
  const names = [...encrypted, successorOf(encrypted), LEGACY_PLAINTEXT_DB_NAME, LEGACY_APP_DB_NAME];
  await Promise.allSettled(names.map(deleteForGood));
  // Last: a file that is left without its key would pass for lost data.
  await keys.wipeDatabaseKey();
}

async function deleteForGood(name: string): Promise<void> {
  await withRetries(async () => {
    await deleteDatabaseFiles(name);
    if (await databaseExists(name)) throw new Error(`${name} could not be deleted`);
  });
}

async function open(keys: DatabaseKeys, isAnew = false): Promise<DatabaseConnection> {
  const isSandbox = isDevSandboxHost();
  const connection = isSandbox ? await openDatabase(DEV_SANDBOX_DB_NAME) : await openEncrypted(keys, isAnew);
  try {
    await initializeSchema(connection);
    if (!isSandbox) await migratePlaintextDbToEncrypted(connection);
    return connection;
  } catch (error) {
    // Left open, it would lock the file against the next try.
    await connection.close().catch(() => {});
    throw error;
  }
}

async function openEncrypted(keys: DatabaseKeys, isAnew: boolean): Promise<DatabaseConnection> {
  // In a browser this fails while another tab holds the files: before a second key could replace the first one's.
  const names = await listEncryptedDatabases();
  const name = isAnew ? successorOf(names) : names[names.length - 1];
  const hasData = !isAnew && (await databaseExists(name));
  const keyHex = await keys.getOrCreateDatabaseKey(!hasData);
  try {
    return await openAndVerifyEncryptedDb(name, keyHex);
  } catch (error) {
    const isCipherMissing = error instanceof Error && error.message === NO_CIPHER;
    if (isCipherMissing || !isSqlCipherDecryptionError(error)) throw error;
    throw new UnreadableDataError('The key does not open the database', { cause: error });
  }
}

async function openAndVerifyEncryptedDb(name: string, keyHex: string): Promise<DatabaseConnection> {
  const connection = await openDatabase(name, { keyHex });
  try {
    if (!connection.cipherVersion) throw new Error(NO_CIPHER);
    // Fails when the key does not decrypt the file.
    await connection.first('SELECT count(*) AS cnt FROM sqlite_master');
    return connection;
  } catch (error) {
    await connection.close().catch(() => {});
    throw error;
  }
}
