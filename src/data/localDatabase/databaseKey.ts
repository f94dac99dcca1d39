import { isDevSandboxHost } from '@/core/appConfig';
import { createTaskQueue } from '@/data/taskQueue';
import { withRetries } from '@/data/withRetries';
import { isValidRaw256BitHexKey } from '@/platform/database/keyPragma';
import { getRandomBytes } from '@/platform/random';
import { secureStore } from '@/platform/secureStore';

/** Both hold the same key: it is made on this device, and without it everything stored is lost. */
const PRIMARY_SLOT = 'kalvio_db_key_v1';
const BACKUP_SLOT = 'kalvio_db_key_v1_bak';

const KEY_BYTES = 32;

export interface DatabaseKeys {
  /** `created` tells that there was no key, so that no file can be open to this one. */
  getOrCreateDatabaseKey(): Promise<{ keyHex: string; created: boolean }>;
  /** Replaces a key that no longer opens the database. */
  rotateDatabaseKey(): Promise<string>;
  wipeDatabaseKey(): Promise<void>;
}

export function createDatabaseKeys(): DatabaseKeys {
  const queue = createTaskQueue();
  let held: string | null = null;

  async function storeNewKey(failureMessage: string): Promise<string> {
    const key = generateRaw256BitHexKey();
    const isInPrimary = await writeKeySlot(PRIMARY_SLOT, key);
    const isInBackup = await writeKeySlot(BACKUP_SLOT, key);
    // One slot is enough: the next start repairs the other.
    if (!isInPrimary && !isInBackup) throw new Error(failureMessage);
    held = key;
    return key;
  }

  return {
    getOrCreateDatabaseKey: () =>
      queue.add(async () => {
        refuseInSandbox();
        if (held) return { keyHex: held, created: false };

        const [primary, backup] = await Promise.all([readKeySlot(PRIMARY_SLOT), readKeySlot(BACKUP_SLOT)]);
        const key = primary.key ?? backup.key;
        if (key) {
          held = key;
          if (!primary.key) await writeKeySlot(PRIMARY_SLOT, key);
          if (!backup.key) await writeKeySlot(BACKUP_SLOT, key);
          return { keyHex: key, created: false };
        }
        // An unreadable slot may still hold the key. A new one would give up everything stored.
        if (primary.error || backup.error)
          throw new Error('Transient hardware Keystore/Keychain error while reading SQLCipher DEK', {
            cause: primary.error ?? backup.error,
          });
        const keyHex = await storeNewKey('Failed to store SQLCipher key in hardware Keystore/Keychain');
        return { keyHex, created: true };
      }),

    rotateDatabaseKey: () =>
      queue.add(async () => {
        refuseInSandbox();
        held = null;
        await deleteSlots();
        return storeNewKey('Failed to persist rotated SQLCipher key to hardware Keystore/Keychain');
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

/** With neither key nor error the slot does not exist. */
async function readKeySlot(name: string): Promise<{ key?: string; error?: unknown }> {
  try {
    return await withRetries(async () => {
      const text = await secureStore.get(name);
      if (text === null) return {};
      const key = text.trim().toLowerCase();
      if (!isValidRaw256BitHexKey(key)) throw new Error('Malformed hardware key slot');
      return { key };
    });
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
