import type { SecureSessionStorage } from '@/data/session/types';

/** Like the phone's, but new for each test. */
export function createMemorySecureStorage(): SecureSessionStorage {
  const preferences = new Map<string, string>();
  let session: string | null = null;
  return {
    readSession: async () => session && JSON.parse(session),
    async saveSession(saved) {
      session = JSON.stringify({ ...saved, avatarBase64: '' });
    },
    async clearSession() {
      session = null;
    },
    readPreference: async (key) => preferences.get(key) || null,
    async savePreference(key, value) {
      preferences.set(key, value);
    },
  };
}
