import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { databaseExists } from '@/platform/database';
import {
  deleteAllFiles,
  mutationOf,
  PLAINTEXT,
  startApp,
  savedState as state,
  writePlainFile,
} from '../../../tests/fixtures/localDatabase';

vi.mock('@/platform/secureStore', () => import('../../../tests/fixtures/memorySecureStore'));

/** As the first version of the app made it: without the columns that came later, and without drafts. */
const OLD_FILE = [
  'CREATE TABLE app_snapshots (account_id TEXT PRIMARY KEY, state_json TEXT NOT NULL)',
  `INSERT INTO app_snapshots VALUES ('anna', '${JSON.stringify(state.snapshot)}'), ('local', '{}')`,
  'CREATE TABLE sync_outbox (client_mutation_id, account_id, entity_type, entity_id, operation, payload_json, created_at_ms)',
  "INSERT INTO sync_outbox VALUES ('first', 'anna', 'intake_slot', 'slot', 'SKIP', '{}', 1)",
];

beforeEach(async () => {
  await deleteAllFiles();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => void vi.restoreAllMocks());

it('takes over what was kept without encryption, and deletes that file', async () => {
  await writePlainFile(PLAINTEXT, OLD_FILE);
  const storage = startApp();
  expect(await storage.loadAccountState('anna')).toEqual({
    snapshot: state.snapshot,
    serverVersion: 0,
    lastSyncedMs: null,
    syncScopeId: null,
    deltaMeta: null,
  });
  expect(await storage.listOutbox('anna')).toEqual([mutationOf('first')]);
  expect(await databaseExists(PLAINTEXT)).toBe(false);
});

it('can save a family whose version nobody noted', async () => {
  await writePlainFile(PLAINTEXT, [
    ...OLD_FILE,
    "UPDATE app_snapshots SET state_json = json_remove(state_json, '$.schemaVersion')",
  ]);
  const storage = startApp();
  const old = await storage.loadAccountState('anna');
  expect(old?.snapshot.schemaVersion).toBeUndefined();
  if (old) await storage.saveChanges('anna', [], { ...old, serverVersion: 4 });
  expect(await storage.loadAccountState('anna')).toMatchObject({ serverVersion: 4 });
});

it('leaves alone what the encrypted database has already', async () => {
  await startApp().saveAccountState('anna', state);
  await writePlainFile(PLAINTEXT, OLD_FILE);
  expect(await startApp().loadAccountState('anna')).toEqual(state);
  expect(await startApp().listOutbox('anna')).toHaveLength(1);
});

it('deletes a file that holds no family', async () => {
  await writePlainFile(PLAINTEXT, ['CREATE TABLE notes (id)']);
  await startApp().listOutbox('anna');
  expect(await databaseExists(PLAINTEXT)).toBe(false);
  expect(console.warn).not.toHaveBeenCalled();
});

it('keeps the file for the next start when the families cannot be read', async () => {
  await writePlainFile(PLAINTEXT, [
    ...OLD_FILE,
    // Reading this column fails.
    "ALTER TABLE app_snapshots ADD COLUMN damage AS (json('{'))",
  ]);
  expect(await startApp().loadAccountState('anna')).toBeNull();
  expect(console.warn).toHaveBeenCalledWith(expect.stringContaining('skipped or deferred'));

  await writePlainFile(PLAINTEXT, ['ALTER TABLE app_snapshots DROP COLUMN damage']);
  expect(await startApp().loadAccountState('anna')).toMatchObject({ snapshot: state.snapshot });
});
