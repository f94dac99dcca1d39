import { isDevSandboxHost } from '@/core/appConfig';
import { logger } from '@/core/logger';
import { createTaskQueue } from '@/data/taskQueue';
import { databaseExists, deleteDatabaseFiles, openDatabase } from '@/platform/database';
import type { DatabaseConnection } from '@/platform/database/types';
import {
  DEV_SANDBOX_DB_NAME,
  LEGACY_APP_DB_NAME,
  LEGACY_PLAINTEXT_DB_NAME,
  PROD_ENCRYPTED_DB_NAME,
} from './databaseFiles';
import type { DatabaseKeys } from './databaseKey';
import { isSqlCipherDecryptionError } from './decryptionError';
import { migratePlaintextDbToEncrypted } from './plaintextMigration';
import { initializeSchema } from './schema';

const NO_CIPHER = 'SQLCipher runtime unavailable in native build (PRAGMA cipher_version empty)';

export interface DatabaseAccess {
  /** The one open connection. After a failure the next call opens anew. */
  getDb(): Promise<DatabaseConnection>;
  /** Deletes all data of all accounts, and the key. `beforeClosing` runs on the connection that is open, if any. */
  wipe(beforeClosing: (connection: DatabaseConnection) => Promise<unknown>): Promise<void>;
}

export function createDatabaseAccess(keys: DatabaseKeys): DatabaseAccess {
  const wipes = createTaskQueue();
  let pendingWipes = 0;
  /** Open, or being opened. */
  let current: Promise<DatabaseConnection> | null = null;

  return {
    async getDb() {
      while (pendingWipes > 0) await wipes.settled();
      current ??= open(keys).catch((error) => {
        current = null;
        throw error;
      });
      return current;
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
        await Promise.allSettled(deleteEverything(keys));
        pendingWipes -= 1;
      });
    },
  };
}

function deleteEverything(keys: DatabaseKeys): Promise<void>[] {
  if (isDevSandboxHost()) return [deleteDatabaseFiles(DEV_SANDBOX_DB_NAME)];
  return [
    deleteDatabaseFiles(PROD_ENCRYPTED_DB_NAME),
    deleteDatabaseFiles(LEGACY_PLAINTEXT_DB_NAME),
    deleteDatabaseFiles(LEGACY_APP_DB_NAME),
    keys.wipeDatabaseKey(),
  ];
}

async function open(keys: DatabaseKeys): Promise<DatabaseConnection> {
  const isSandbox = isDevSandboxHost();
  const connection = isSandbox ? await openDatabase(DEV_SANDBOX_DB_NAME) : await openEncrypted(keys);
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

async function openEncrypted(keys: DatabaseKeys): Promise<DatabaseConnection> {
  // In a browser this fails while another tab holds the files: before a second key could replace the first one's.
  await databaseExists(PROD_ENCRYPTED_DB_NAME);
  const { keyHex, created } = await keys.getOrCreateDatabaseKey();
  try {
    return await openAndVerifyEncryptedDb(keyHex);
  } catch (error) {
    const isCipherMissing = error instanceof Error && error.message === NO_CIPHER;
    if (isCipherMissing || (!created && !isSqlCipherDecryptionError(error))) throw error;
    logger.warn(
      'Storage',
      'Encrypted SQLite could not be decrypted with current hardware key; rotating DEK and rebuilding cache',
    );
    await deleteDatabaseFiles(PROD_ENCRYPTED_DB_NAME);
    return openAndVerifyEncryptedDb(await keys.rotateDatabaseKey());
  }
}

async function openAndVerifyEncryptedDb(keyHex: string): Promise<DatabaseConnection> {
  const connection = await openDatabase(PROD_ENCRYPTED_DB_NAME, { keyHex });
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
