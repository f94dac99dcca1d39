import type { SessionActions } from './storeState';

/** Accounts are not part of the app yet, and without one there is nothing to synchronise. */
export function createSyncActions(): Pick<SessionActions, 'syncNow'> {
  return { syncNow: async () => {} };
}
