/*
 * Measures what one marked intake costs: saving it to the local storage adapter, with and without
 * delta metadata, and computing the digests of the whole family. The runs of a case build on each
 * other, as each changes one slot of the snapshot that the run before left behind.
 */
import { createLocalStorageAdapter } from '@/data/localDatabase/localStorageAdapter';
import type { AccountState } from '@/data/localDatabase/types';
import { buildDigestsFromSplit } from '@/data/sync/deltaMeta';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { splitSnapshotForDualSync } from '@/domain/records/vaultSplit';
import { createLargeFamily } from '../fixtures/largeFamily';
import { mutationOf } from '../fixtures/localDatabase';
import { bench } from './measure';

const KEY = 'ab'.repeat(32);

const family = createLargeFamily();

/** The family after one more intake was marked; every other record stays the object that it was. */
function markOne(snapshot: AppSnapshot, count: number): AppSnapshot {
  // The count wraps around: with 4000 slots, count 4001 marks index 1 again. The count is also the
  // new time, so the slot differs from its earlier form.
  const marked = count % snapshot.intakeSlots.length;
  const intakeSlots = snapshot.intakeSlots.map((slot, index) =>
    index === marked ? { ...slot, updatedAtEpochMs: count } : slot,
  );
  return { ...snapshot, intakeSlots };
}

function digestsOf(snapshot: AppSnapshot) {
  const { sharedSnapshot, privateVault } = splitSnapshotForDualSync(snapshot, snapshot.members[0]);
  return buildDigestsFromSplit(sharedSnapshot, privateVault);
}

/** Saves with the browser's engine, which runs here in the same thread; in the app it has one of its own. */
async function saveOneAfterAnother(rest: Pick<AccountState, 'deltaMeta'>) {
  const storage = createLocalStorageAdapter({
    getOrCreateDatabaseKey: async () => KEY,
    wipeDatabaseKey: async () => {},
  });
  // Must be awaited before the first save, so that the runs begin on wiped storage.
  await storage.wipeAndRotateStorage('anna');
  let snapshot = family;
  let count = 0;
  return async () => {
    count += 1;
    snapshot = markOne(snapshot, count);
    const state = { snapshot, serverVersion: 0, lastSyncedMs: null, ...rest };
    await storage.saveChanges('anna', [mutationOf(`mutation-${count}`)], state);
  };
}

bench('data', [
  { name: 'a save', prepare: () => saveOneAfterAnother({}) },
  { name: 'a save, signed in', prepare: () => saveOneAfterAnother({ deltaMeta: digestsOf(family) }) },
  {
    name: 'a delta digest pass',
    prepare: () => {
      let snapshot = family;
      let count = 0;
      return () => {
        count += 1;
        snapshot = markOne(snapshot, count);
        // Apart from the one marked slot, the records are the same objects as in the run before.
        return digestsOf(snapshot);
      };
    },
  },
  {
    name: 'a delta digest pass after a start',
    prepare: () => {
      const text = JSON.stringify(family);
      // Parsing gives each copy objects of its own, so nothing remembered by object from an
      // earlier pass can help. The copies are made beforehand to keep the parsing out of the run.
      const copies = Array.from({ length: 30 }, (): AppSnapshot => JSON.parse(text));
      return () => digestsOf(copies.pop() ?? family);
    },
  },
]);
