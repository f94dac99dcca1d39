import { isDevSandboxHost } from '@/core/appConfig';
import { createTaskQueue } from '@/data/taskQueue';
import { withRetries } from '@/data/withRetries';
import { isValidRaw256BitHexKey } from '@/platform/database/keyPragma';
import { getRandomBytes } from '@/platform/random';
import { secureStore } from '@/platform/secureStore';
import { UnreadableDataError } from './unreadableData';

/** Both hold the same key: it is made on this device, and without it everything stored is lost. */
const PRIMARY_SLOT = 'kalvio_db_key_v1';
const BACKUP_SLOT = 'kalvio_db_key_v1_bak';

const KEY_BYTES = 32;

export interface DatabaseKeys {
  /** A key may be made only when no file waits for the one that is missing: it may come back. */
  getOrCreateDatabaseKey(mayCreate: boolean): Promise<string>;
  wipeDatabaseKey(): Promise<void>;
}

export function createDatabaseKeys(): DatabaseKeys {
  const queue = createTaskQueue();
  let held: string | null = null;

  async function storeNewKey(): Promise<string> {
    const key = generateRaw256BitHexKey();
    const isInPrimary = await writeKeySlot(PRIMARY_SLOT, key);
    const isInBackup = await writeKeySlot(BACKUP_SLOT, key);
    // One slot is enough: the next start repairs the other.
    if (!isInPrimary && !isInBackup)
      throw new Error('Failed to store SQLCipher key in hardware Keystore/Keychain');
    held = key;
    return key;
  }

  return {
    getOrCreateDatabaseKey: (mayCreate) =>
      queue.add(async () => {
        refuseInSandbox();
        if (held) return held;

        const [primary, backup] = await Promise.all([readKeySlot(PRIMARY_SLOT), readKeySlot(BACKUP_SLOT)]);
        const key = primary.key ?? backup.key;
        if (key) {
          held = key;
          if (!primary.key) await writeKeySlot(PRIMARY_SLOT, key);
          if (!backup.key) await writeKeySlot(BACKUP_SLOT, key);
          return key;
        }
        // An unreadable slot may still hold the key. A new one would give up everything stored.
        if (primary.error || backup.error)
          throw new Error('Transient hardware Keystore/Keychain error while reading SQLCipher DEK', {
            cause: primary.error ?? backup.error,
          });
        if (!mayCreate) throw new UnreadableDataError('The key of the database is missing');
        return storeNewKey();
      }),

    wipeDatabaseKey: () =>
      queue.add(async () => {
        if (isDevSandboxHost()) return;
        held = null;
        await deleteSlots();
      }),
  };
}

export const databaseKeys = createDatabaseKeys();

export function bytesToHexLower(bytes: Uint8Array): string {
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}

function generateRaw256BitHexKey(): string {
  const key = bytesToHexLower(getRandomBytes(KEY_BYTES));
  if (!isValidRaw256BitHexKey(key)) throw new Error('CSPRNG produced invalid 256-bit key');
  return key;
}

/** With neither key nor error there is none to be had: the slot does not exist, or holds something else. */
async function readKeySlot(name: string): Promise<{ key?: string; error?: unknown }> {
  try {
    const key = (await withRetries(() => secureStore.get(name)))?.trim().toLowerCase();
    return isValidRaw256BitHexKey(key) ? { key } : {};
  } catch (error) {
    return { error };
  }
}

function writeKeySlot(name: string, key: string): Promise<boolean> {
  return withRetries(() => secureStore.set(name, key)).then(
    () => true,
    () => false,
  );
}

async function deleteSlots(): Promise<void> {
  await Promise.allSettled([secureStore.delete(PRIMARY_SLOT), secureStore.delete(BACKUP_SLOT)]);
}

function refuseInSandbox(): void {
  if (isDevSandboxHost()) throw new Error('The development sandbox has no database key');
}
