/*
 * Runs the storage against a database file, saving and loading through the adapter and starting a
 * second one where a restart matters. Some tests go behind the adapter's back, through a
 * connection of their own or the adapter's, to damage a column or to limit the file's size. The
 * file and the recorded calls of the database module are shared by all tests, so both are cleared
 * before each.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { openDatabase } from '@/platform/database';
import {
  deleteAllFiles,
  mutationOf,
  openEncryptedFile,
  startApp,
  savedState as state,
} from '../../../tests/fixtures/localDatabase';
import type { AccountState, CourseDraft } from './types';
import { UnreadableDataError } from './unreadableData';

vi.mock('@/platform/secureStore', () => import('../../../tests/fixtures/memorySecureStore'));
// With `spy` the module keeps its real behaviour and its calls are recorded. That lets a test get
// hold of the adapter's own connection, or see that none was opened.
vi.mock('@/platform/database', { spy: true });

// The calls are cleared after the files, so that none made while deleting is left: the first
// recorded opening is then the test's own.
beforeEach(async () => {
  await deleteAllFiles();
  vi.clearAllMocks();
});

describe('what was saved', () => {
  it('is there after a restart, whole and by account', async () => {
    const before = startApp();
    await before.saveAccountState('anna', state);
    // SQLite has no undefined: both fields are stored as NULL and come back as null.
    await before.saveAccountState('local', { ...state, syncScopeId: undefined, deltaMeta: undefined });

    const after = startApp();
    expect(await after.loadAccountState('anna')).toEqual(state);
    expect(await after.loadAccountState('local')).toEqual({ ...state, syncScopeId: null, deltaMeta: null });
    expect(await after.loadAccountState('boris')).toBeNull();
  });

  it('is replaced whole by the next save', async () => {
    const storage = startApp();
    await storage.saveAccountState('anna', state);
    // Pasted into the SQL, this name would end the statement and drop the table. As a bound value
    // it is stored like any other text.
    const snapshot = { ...state.snapshot, spaceName: "Robert'); DROP TABLE app_snapshots;--" };
    // This state leaves out the scope and the delta meta that the first save filled in. They must
    // come back as null, not with their old values.
    await storage.saveAccountState('anna', { snapshot, serverVersion: 0, lastSyncedMs: null });
    expect(await storage.loadAccountState('anna')).toEqual({
      snapshot,
      serverVersion: 0,
      lastSyncedMs: null,
      syncScopeId: null,
      deltaMeta: null,
    });
  });

  it('is never taken for absent where it is damaged, unlike what synchronisation can make anew', async () => {
    const storage = startApp();
    await storage.saveAccountState('anna', state);
    const file = await openEncryptedFile();
    // '{' is JSON that breaks off. Here it costs only the delta meta, while in the family itself
    // it must raise an error: null would say that nothing was ever saved.
    await file.run("UPDATE app_snapshots SET delta_meta_json = '{'");
    expect((await storage.loadAccountState('anna'))?.deltaMeta).toBeNull();
    await file.run("UPDATE app_snapshots SET state_json = '{'");
    await expect(storage.loadAccountState('anna')).rejects.toThrow(UnreadableDataError);
  });

  it('stands when the disk is full at the next save, which works once there is room', async () => {
    const storage = startApp();
    await storage.saveAccountState('anna', state);
    const connection = await vi.mocked(openDatabase).mock.results[0].value;
    // The limit holds for one connection, so it is set on the adapter's own. SQLite does not go
    // below the present size, so 1 means that the file cannot grow.
    await connection.exec('PRAGMA max_page_count = 1');
    const larger = { ...state, snapshot: { ...state.snapshot, spaceName: 'x'.repeat(500_000) } };
    const save = () => storage.saveChanges('anna', [mutationOf('first')], larger);
    await expect(save()).rejects.toThrow();
    expect(await storage.loadAccountState('anna')).toEqual(state);
    // The mutation is written before the family that does not fit, so an empty outbox shows that
    // it was rolled back.
    expect(await storage.listOutbox('anna')).toEqual([]);

    // At SQLite's usual 4096 bytes a page, the 500,000 characters need some 123 pages, well within
    // 1000.
    await connection.exec('PRAGMA max_page_count = 1000');
    await save();
    expect(await storage.loadAccountState('anna')).toEqual(larger);
  });
});

describe('the outbox', () => {
  it('gives the oldest first, replaces what has the same id, and removes by account', async () => {
    const storage = startApp();
    await storage.enqueueOutbox('anna', mutationOf('late', 2));
    await storage.enqueueOutbox('anna', mutationOf('early', 1));
    await storage.enqueueOutbox('boris', mutationOf('other', 1));
    // The same id again, now with time 3: one row must remain, with the new operation.
    await storage.enqueueOutbox('anna', { ...mutationOf('late', 3), operation: 'MARK_TAKEN' });
    expect(await storage.listOutbox('anna')).toEqual([
      mutationOf('early', 1),
      { ...mutationOf('late', 3), operation: 'MARK_TAKEN' },
    ]);
    // 'other' belongs to boris, so naming it for anna must leave it alone.
    await storage.removeOutboxIds('anna', ['early', 'late', 'other']);
    expect(await storage.listOutbox('anna')).toEqual([]);
    expect(await storage.listOutbox('boris')).toHaveLength(1);
  });

  it('is saved with the family, all of it or nothing', async () => {
    const storage = startApp();
    // Neither mutation is given a time, and the order expected is that of writing, not of the ids.
    await storage.saveChanges('anna', [mutationOf('second'), mutationOf('first')], state);
    expect(await storage.listOutbox('anna')).toEqual([mutationOf('second'), mutationOf('first')]);

    // The way through JSON gets a null past the type checker. The family's row then fails after
    // 'third' was written, which must disappear with it.
    const unversioned: AccountState = JSON.parse(JSON.stringify({ ...state, serverVersion: null }));
    await expect(storage.saveChanges('anna', [mutationOf('third')], unversioned)).rejects.toThrow('NOT NULL');
    expect(await storage.listOutbox('anna')).toHaveLength(2);
    expect((await storage.loadAccountState('anna'))?.serverVersion).toBe(3);
  });

  it('does not open the database to remove nothing', async () => {
    await startApp().removeOutboxIds('anna', []);
    expect(openDatabase).not.toHaveBeenCalled();
  });
});

it('keeps course drafts, the newest first, until their account is cleared', async () => {
  const storage = startApp();
  const draft = (draftId: string, updatedAtMs: number): CourseDraft => ({
    draftId,
    accountId: 'anna',
    title: 'Iron',
    payloadJson: '{}',
    updatedAtMs,
  });
  // The second 'a' replaces the first, and so moves from the oldest place to the newest.
  for (const saved of [draft('a', 1), draft('b', 2), draft('c', 3), draft('a', 4)])
    await storage.saveDraft(saved);
  await storage.deleteDraft('anna', 'b');
  expect(await storage.listDrafts('anna')).toEqual([draft('a', 4), draft('c', 3)]);

  // A family is saved as well, to show that clearing empties more than the drafts.
  await storage.saveAccountState('anna', state);
  await storage.clearAccount('anna');
  expect(await storage.listDrafts('anna')).toEqual([]);
  expect(await storage.loadAccountState('anna')).toBeNull();
});
