import { inBackground } from '../inBackground';
import type { StoreContext } from '../storeContext';
import { isFamilyToCome, storeText } from '../storeHelpers';
import type { SessionActions } from '../storeState';
import { pushDelta } from './syncDeltaPush';
import { pushWhole } from './syncFullPush';
import { createSyncPass, SessionChanged, SyncFailure, type SyncPass, sessionExpired } from './syncPass';
import { pullChanges, pullIfChanged } from './syncPull';

/*
 * How the family agrees with the account server.
 *
 * 1. A pass either sends the changes that wait in the outbox, or, when none does, fetches those of others.
 * 2. There is one pass at a time. Whoever asks meanwhile gets another one after it.
 * 3. Changes made during a pass stay in the outbox and are merged with what arrives.
 * 4. A pass that fails changes nothing of the family. The next change or the next look at the app tries again.
 * 5. A device that has never had its family does not wait for that: until it arrives, it reminds nobody.
 * 6. When the user signs out or changes his family, the pass under way ends without an effect.
 */

const FIRST_WAIT_MS = 10_000;
const MOST_DOUBLINGS = 5;

export function createSyncActions(store: StoreContext): Pick<SessionActions, 'syncNow'> {
  const { get, set, memory, currentSessionEpoch } = store;
  /** The session epoch of the pass under way: one that was left behind by a sign-out holds nobody up. */
  let runningEpoch: number | null = null;
  let nextTry: ReturnType<typeof setTimeout> | undefined;
  let waits = 0;

  /** Gives whether another pass has to follow. */
  async function run(pass: SyncPass): Promise<boolean> {
    memory.isSyncRerunRequested = false;
    set({ syncStatus: 'syncing', syncError: null });
    try {
      await renewSession(pass);
      const isPush = get().outbox.length > 0 && !memory.isPullDue;
      const needsRerun = isPush ? await pushChanges(pass) : await pullChanges(pass);
      return needsRerun || memory.isSyncRerunRequested;
    } catch (error) {
      if (error instanceof SessionChanged) return false;
      const message = error instanceof Error ? error.message : '';
      const status = error instanceof SyncFailure ? error.status : 'error';
      set({ syncStatus: status, syncError: message || storeText('main.syncErrorFallback') });
      // It would take the place of each mark's "Undo", and Today's banner says the same.
      if (status === 'auth_expired' && !get().toastMessage)
        get().showToast(storeText('main.sessionExpiredToast'));
      return false;
    }
  }

  /** Waits twice as long each time. */
  function fetchUntilThere(epoch: number): void {
    const isCurrent = () => epoch === currentSessionEpoch();
    clearTimeout(nextTry);
    if (!isCurrent() || !isFamilyToCome(get()) || get().syncStatus === 'auth_expired') {
      waits = 0;
      return;
    }
    const wait = FIRST_WAIT_MS * 2 ** Math.min(waits++, MOST_DOUBLINGS);
    nextTry = setTimeout(() => isCurrent() && inBackground(get().syncNow), wait);
  }

  async function renewSession(pass: SyncPass): Promise<void> {
    if (!get().session?.expiresAtEpochMs) return;
    const renewed = await pass.inSession(store.refreshSessionSingleFlight());
    if (renewed.ok || renewed.kind === 'other') return;
    throw renewed.kind === 'network' ? new SyncFailure('offline', renewed.message) : sessionExpired();
  }

  return {
    async syncNow() {
      const { authMode, session } = get();
      if (authMode !== 'authenticated' || !session || memory.isFamilyTransition) return;
      const epoch = currentSessionEpoch();
      if (runningEpoch === epoch) {
        memory.isSyncRerunRequested = true;
        return;
      }
      runningEpoch = epoch;
      try {
        const pass = createSyncPass(store, session.userId);
        let needsRerun = true;
        while (needsRerun) needsRerun = await run(pass);
        fetchUntilThere(epoch);
      } finally {
        if (runningEpoch === epoch) runningEpoch = null;
      }
    },
  };
}

async function pushChanges(pass: SyncPass): Promise<boolean> {
  const { deltaMeta, outbox, lastSyncedMs } = pass.store.get();
  // A vault that has not arrived yet must not be replaced by this device's empty one.
  if (lastSyncedMs === null) return pullChanges(pass);
  if (deltaMeta.sharedCursor > 0) return pushDelta(pass, outbox);

  // The whole vault takes the place of the server's, and no conflict says that another device has changed that.
  const news = await pullIfChanged(pass);
  if (news !== 'unchanged') return news;
  const hasMoreToSend = await pushWhole(pass);
  // After one more pull, records travel one by one.
  return hasMoreToSend || pass.store.get().outbox.length === 0;
}
