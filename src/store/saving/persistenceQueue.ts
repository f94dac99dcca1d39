import { generateClientUuid } from '@/core/ids';
import type { AccountState, LocalStorageAdapter } from '@/data/localDatabase/types';
import { createTaskQueue } from '@/data/taskQueue';
import type { NewOutboxMutation, OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { inBackground } from '../inBackground';
import { accountKeyFor } from '../storeHelpers';
import type { StoreGet, StoreSet, StoreState } from '../storeState';
import { afterNextPaint } from './afterNextPaint';
import { keepRetrying } from './saveRetry';

/*
 * How changes reach the disk.
 *
 * 1. Disk tasks run one after another in the order in which they were asked for.
 * 2. A save writes the family as it is at its turn, and with it all changes of the outbox that are not on the
 *    disk yet, in one transaction: no change without its outbox row, no row without its change. A row whose
 *    save failed thereby goes with the next one.
 * 3. A save writes the whole family, so it starts after the next paint, and all changes made until then share it.
 * 4. A task belongs to the session epoch in which it was asked for. Once that has changed it is skipped without a
 *    failure: signing in or out and changing the family drop what they find waiting.
 * 5. A save that failed is tried again until one succeeds, for as long as the store holds that account's family.
 */

/** Resolves false when the session epoch has changed meanwhile: then the caller ends without another word. */
export type DiskTaskResult = Promise<boolean>;

export interface PersistenceQueue {
  /** Shows the new state at once. Resolves when it is on the disk, and rejects when it could not be written. */
  persistAndQueue(snapshot: AppSnapshot, mutation?: NewOutboxMutation): DiskTaskResult;
  /** Saves the state as it is at its turn, with all changes added to the outbox; no alarms, no synchronisation. */
  persistLatestStateSerialized(epoch: number, accountKey: string): DiskTaskResult;
  /** Runs another disk task in its turn. It must not wait for a task behind it. */
  enqueueDiskPersist(epoch: number, task: () => Promise<void>): DiskTaskResult;
  /** Asks at once for the save that would be tried again later, if one has failed. */
  retryFailedSave(): void;
  /** Resolves when the changes made so far are on the disk. A failed save is tried once more; if in vain, it rejects. */
  ensureSaved(): Promise<void>;
  /** Tells that these rows came from the disk, so that the next save leaves them out. */
  rememberStoredOutbox(outbox: readonly OutboxMutation[]): void;
  /** Resolves when every task asked for so far has ended, however it ended. */
  diskQueueSettled(): Promise<void>;
}

interface Save {
  epoch: number;
  accountKey: string;
  /** At least one call changed the family: reminders and the server have to hear of it. */
  hasChanges: boolean;
  written: DiskTaskResult;
}

interface Surroundings {
  get: StoreGet;
  set: StoreSet;
  storage: LocalStorageAdapter;
  currentSessionEpoch(): number;
  syncLocalAlarmsForState(snapshot: AppSnapshot): void;
}

export function createPersistenceQueue({
  get,
  set,
  storage,
  currentSessionEpoch,
  syncLocalAlarmsForState,
}: Surroundings): PersistenceQueue {
  const disk = createTaskQueue();
  const stored = new WeakSet<OutboxMutation>();
  /** The last task in the queue, as long as it is a save that has not begun to write. */
  let openSave: Save | null = null;
  /** The store is ahead of the disk, and no action waits for that any more. */
  let failed: (Pick<Save, 'accountKey' | 'hasChanges'> & { stopRetrying(): void }) | null = null;

  function save(epoch: number, accountKey: string, hasChanges: boolean): DiskTaskResult {
    if (openSave?.epoch !== epoch || openSave.accountKey !== accountKey) {
      const next: Save = { epoch, accountKey, hasChanges, written: disk.add(() => write(next)) };
      openSave = next;
    }
    openSave.hasChanges ||= hasChanges;
    return openSave.written;
  }

  async function write(task: Save): DiskTaskResult {
    await afterNextPaint();
    if (openSave === task) openSave = null;
    const state = get();
    // A change may also have been made just before another account's data took the place of this one's.
    if (task.epoch !== currentSessionEpoch() || task.accountKey !== accountKeyFor(state)) return false;

    const news = state.outbox.filter((mutation) => !stored.has(mutation));
    const hasChanges = task.hasChanges || (failed?.accountKey === task.accountKey && failed.hasChanges);
    try {
      await storage.saveChanges(task.accountKey, news, accountStateOf(state));
    } catch (error) {
      const stopRetrying = failed?.stopRetrying ?? keepRetrying(retryFailedSave);
      failed = { accountKey: task.accountKey, hasChanges, stopRetrying };
      throw error;
    }
    forgetFailure();
    rememberStoredOutbox(news);

    if (task.epoch !== currentSessionEpoch()) return false;
    if (hasChanges) announce(state.snapshot);
    return true;
  }

  function retryFailedSave() {
    const accountKey = accountKeyFor(get());
    if (get().authMode === 'unauthenticated' || failed?.accountKey !== accountKey) return forgetFailure();
    // In the present epoch: a sign-in or an invitation that failed has raised it, and left the family where it was.
    inBackground(() => save(currentSessionEpoch(), accountKey, false));
  }

  function forgetFailure() {
    failed?.stopRetrying();
    failed = null;
  }

  function announce(snapshot: AppSnapshot) {
    syncLocalAlarmsForState(snapshot);
    const { authMode, session, syncNow } = get();
    // It reports through the store's synchronisation status.
    if (authMode === 'authenticated' && session) syncNow().catch(() => {});
  }

  function rememberStoredOutbox(outbox: readonly OutboxMutation[]) {
    for (const mutation of outbox) stored.add(mutation);
  }

  return {
    persistAndQueue(snapshot, mutation) {
      const accountKey = accountKeyFor(get());
      set(({ outbox }) => ({
        snapshot,
        outbox: mutation ? [...outbox, createOutboxMutation(mutation)] : outbox,
      }));
      return save(currentSessionEpoch(), accountKey, true);
    },

    persistLatestStateSerialized: (epoch, accountKey) => save(epoch, accountKey, false),

    enqueueDiskPersist(epoch, task) {
      // Changes made from now on come after this task.
      openSave = null;
      return disk.add(async () => {
        if (epoch !== currentSessionEpoch()) return false;
        await task();
        return epoch === currentSessionEpoch();
      });
    },

    async ensureSaved() {
      await disk.settled();
      if (failed?.accountKey === accountKeyFor(get()))
        await save(currentSessionEpoch(), failed.accountKey, false);
    },

    retryFailedSave,
    rememberStoredOutbox,
    diskQueueSettled: () => disk.settled(),
  };
}

export function createOutboxMutation(mutation: NewOutboxMutation): OutboxMutation {
  return {
    clientMutationId: generateClientUuid(),
    ...mutation,
    createdAtEpochMs: Date.now(),
    attempts: 0,
  };
}

/** The part of the state that is saved. The private vault's version never is: every load starts it at 0. */
export function accountStateOf({
  snapshot,
  serverVersion,
  lastSyncedMs,
  syncScopeId,
  deltaMeta,
}: StoreState): AccountState {
  return { snapshot, serverVersion, lastSyncedMs, syncScopeId, deltaMeta };
}
