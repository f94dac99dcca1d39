import { isDevSandboxHost } from '@/core/appConfig';
import { createTaskQueue } from '@/data/taskQueue';
import { withRetries } from '@/data/withRetries';
import { secureStore } from '@/platform/secureStore';
import { mergeSessionMonotonic, parseStoredSessionEnvelope, pickNewestEnvelope } from './sessionEnvelope';
import type { SecureSessionStorage, StoredSessionEnvelope } from './types';

/** Both hold the same text: either one alone brings the session back. */
const SESSION_ENTRIES = ['auth_session_v2', 'auth_session_v2_bak'];

export function createSecureSessionStorage(): SecureSessionStorage {
  const queue = createTaskQueue();
  /** The newest envelope known to this process. */
  let held: StoredSessionEnvelope | null = null;
  let clearings = 0;
  let repairs: Promise<unknown> = Promise.resolve();

  return {
    async readSession() {
      await queue.settled();
      const clearingsBefore = clearings;
      const stored = await readEnvelopes();
      // Signed out while the entries were read: the session must not come back by this read.
      if (clearings !== clearingsBefore) return null;
      held = newestOf(stored);
      if (!held) return null;
      repairs = repairEntries(stored, held);
      return held.session;
    },

    saveSession: (session) =>
      queue.add(async () => {
        held = mergeSessionMonotonic(held ?? newestOf(await readEnvelopes()), session);
        const text = JSON.stringify(held);
        const written = [];
        for (const entry of SESSION_ENTRIES) written.push(await writeItem(entry, text));
        if (!written.includes(true))
          throw new Error('Failed to persist encrypted session to hardware keystore');
      }),

    clearSession() {
      clearings += 1;
      return queue.add(async () => {
        held = null;
        await repairs;
        await Promise.all(SESSION_ENTRIES.map(eraseItem));
      });
    },

    readPreference: (key) => readItem(preferenceEntry(key)),
    async savePreference(key, value) {
      await writeItem(preferenceEntry(key), value);
    },
  };
}

export const secureSessionStorage = createSecureSessionStorage();

async function readEnvelopes(): Promise<(StoredSessionEnvelope | null)[]> {
  const texts = await Promise.all(SESSION_ENTRIES.map(readItem));
  return texts.map(parseStoredSessionEnvelope);
}

function newestOf(envelopes: (StoredSessionEnvelope | null)[]): StoredSessionEnvelope | null {
  return envelopes.reduce(pickNewestEnvelope, null);
}

/** Writes the newest envelope where another or none stands. */
function repairEntries(
  stored: (StoredSessionEnvelope | null)[],
  newest: StoredSessionEnvelope,
): Promise<unknown> {
  const text = JSON.stringify(newest);
  const stale = SESSION_ENTRIES.filter(
    (_, index) => stored[index]?.session.refreshToken !== newest.session.refreshToken,
  );
  return Promise.all(stale.map((entry) => writeItem(entry, text)));
}

function preferenceEntry(key: string): string {
  return `pref_${key.replace(/[^A-Za-z0-9._-]/g, '_')}`;
}

/** Inside the development host the app's own entries stay apart from those of an installed app. */
function itemName(entry: string): string {
  return `${isDevSandboxHost() ? 'sandbox_' : 'kalvio_'}${entry}`;
}

function readItem(entry: string): Promise<string | null> {
  return withRetries(() => secureStore.get(itemName(entry))).catch(() => null);
}

function writeItem(entry: string, text: string): Promise<boolean> {
  return withRetries(() => secureStore.set(itemName(entry), text)).then(
    () => true,
    () => false,
  );
}

/** An entry that cannot be deleted is emptied: left as it is, it would sign the user in again. */
async function eraseItem(entry: string): Promise<void> {
  await withRetries(() => secureStore.delete(itemName(entry))).catch(() => writeItem(entry, ''));
}
