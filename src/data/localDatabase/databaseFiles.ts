import { databaseExists } from '@/platform/database';

// Names of the app's database files, all in the platform's database folder.

export const PROD_ENCRYPTED_DB_NAME = 'kalvio_v2_enc.db';

/**
 * The encrypted files in the order in which they were begun. The last one is in use. Those before it could not be read
 * and were set aside: they stay until the device is cleared.
 */
export async function listEncryptedDatabases(): Promise<string[]> {
  const names = [PROD_ENCRYPTED_DB_NAME];
  while (await databaseExists(successorOf(names))) names.push(successorOf(names));
  return names;
}

export function successorOf(names: readonly string[]): string {
  return PROD_ENCRYPTED_DB_NAME.replace('.db', `_${names.length + 1}.db`);
}

/** What this app kept before it encrypted its data. Taken over at the next start, then deleted. */
export const LEGACY_PLAINTEXT_DB_NAME = 'kalvio_v2.db';

/** The predecessor app's data, imported into the local account. */
export const LEGACY_APP_DB_NAME = 'velmora_tisk.db';

/** Without a key, for the development host only. */
export const DEV_SANDBOX_DB_NAME = 'kalvio_sandbox.db';

/** A file that cannot be looked at counts as absent. */
export function databaseFileExists(name: string): Promise<boolean> {
  return databaseExists(name).catch(() => false);
}
