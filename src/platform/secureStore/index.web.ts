import { createEncryptedStore } from './encryptedStore';
import type { SecureStore } from './types';

/** The key lies in the browser, beside what it protects. */
export const hasKeystore: boolean = false;

/** Encrypted in the browser's own storage; in memory where there is none, as in tests. */
export const secureStore: SecureStore =
  typeof indexedDB === 'undefined' ? createMemoryStore() : createEncryptedStore();

function createMemoryStore(): SecureStore {
  const items = new Map<string, string>();
  return {
    get: async (name) => items.get(name) ?? null,
    set: async (name, value) => void items.set(name, value),
    delete: async (name) => void items.delete(name),
  };
}
