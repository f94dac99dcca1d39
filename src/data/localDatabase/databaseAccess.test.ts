/*
 * Checks how the encrypted database is opened, kept, set aside and wiped, through the storage that
 * `startApp()` returns. The key slots live in the map `secureItems`, which tests empty or
 * overwrite to lose a key. The database functions keep their real behaviour under spies, so a
 * single call can be made to fail while the others do their work. Calling `startApp()` again shows
 * what a later start finds in the files and slots that are left.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { isDevSandboxHost } from '@/core/appConfig';
import { databaseExists, deleteDatabaseFiles, openDatabase } from '@/platform/database';
import { DatabaseInUseError } from '@/platform/database/types';
import { getRandomBytes } from '@/platform/random';
import {
  deleteAllFiles,
  ENCRYPTED,
  KEY_SLOT,
  mutationOf,
  openEncryptedFile,
  PLAINTEXT,
  PREDECESSOR,
  SUCCESSORS,
  startApp,
  savedState as state,
  writePlainFile,
} from '../../../tests/fixtures/localDatabase';
import { secureItems, secureStore } from '../../../tests/fixtures/memorySecureStore';
import { bytesToHexLower } from './databaseKey';
import { UnreadableDataError } from './unreadableData';

vi.mock('@/platform/secureStore', () => import('../../../tests/fixtures/memorySecureStore'));
// With `spy: true` the real functions run and their calls are recorded, until a test overrides
// one.
vi.mock('@/platform/database', { spy: true });
vi.mock('@/core/appConfig', { spy: true });

beforeEach(async () => {
  await deleteAllFiles();
  // Comes after the deletion, so that `toHaveBeenCalledTimes` counts only what the test itself
  // causes.
  vi.clearAllMocks();
  // Without this the sandbox file would be opened, which has no key.
  vi.mocked(isDevSandboxHost).mockReturnValue(false);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => void vi.restoreAllMocks());

describe('the encrypted file', () => {
  it('is opened once for all callers, and with its key alone', async () => {
    const storage = startApp();
    // Neither call waits for the other. The second must get the promise that the first left in
    // `current`, or the file would be opened twice.
    await Promise.all([storage.listOutbox('anna'), storage.listDrafts('anna')]);
    expect(openDatabase).toHaveBeenCalledTimes(1);
    expect(await storage.getStorageSecurityStatus()).toEqual({
      mode: 'sqlite-sqlcipher',
      encryptedAtRest: true,
      keyBackend: 'android-keystore',
      cipherVersion: expect.stringMatching(/\d/),
      databaseName: ENCRYPTED,
      isolatedSandbox: false,
    });
    // Neither no key nor a wrong one may open the file: this shows that it is really encrypted,
    // whatever the status says.
    await expect(openDatabase(ENCRYPTED)).rejects.toThrow('file is not a database');
    await expect(openDatabase(ENCRYPTED, { keyHex: 'ab'.repeat(32) })).rejects.toThrow(
      'file is not a database',
    );
  });

  it('notes each schema version once, and gains the columns that an older one lacks', async () => {
    await startApp().listOutbox('anna');
    const file = await openEncryptedFile();
    expect(await file.all('SELECT version FROM schema_migrations')).toHaveLength(4);
    // Makes the file look like one from an older schema. The time 1 marks the rows, so a version
    // that was noted again would show up with another time.
    await file.exec('ALTER TABLE app_snapshots DROP COLUMN delta_meta_json');
    await file.run('UPDATE schema_migrations SET applied_at_ms = 1');

    await startApp().saveAccountState('anna', state);
    expect(await startApp().loadAccountState('anna')).toEqual(state);
    expect(await file.all('SELECT DISTINCT applied_at_ms FROM schema_migrations')).toEqual([
      { applied_at_ms: 1 },
    ]);
  });

  it.each([
    ['its key is lost', () => secureItems.clear()],
    [
      'another key stands in its place',
      () => {
        // A well-formed key of 64 digits passes the check of the slots. So the failure comes from
        // the first query on the file, while an empty slot already fails when the key is fetched.
        for (const slot of secureItems.keys()) secureItems.set(slot, bytesToHexLower(getRandomBytes(32)));
      },
    ],
  ])('waits for the user when %s, and is set aside when he begins anew, again and again', async (_, lose) => {
    const formerKeys = [];
    for (const accountId of ['anna', 'boris']) {
      await startApp().saveAccountState(accountId, state);
      // A copy, because `lose` changes the map in place.
      formerKeys.push(new Map(secureItems));
      lose();
      const storage = startApp();
      // The second try shows that the first has not quietly made a new key or an empty file.
      for (let tries = 0; tries < 2; tries++) {
        await expect(storage.loadAccountState(accountId)).rejects.toThrow(UnreadableDataError);
      }
      // The new file gets the number of known files plus one: `kalvio_v2_enc_2.db` in the first
      // round, `kalvio_v2_enc_3.db` in the second.
      await storage.beginAnew();
      expect(await storage.listAccountIds()).toEqual([]);
      expect(await startApp().listAccountIds()).toEqual([]);
    }

    const [firstKey, secondKey] = formerKeys.map((slots) => slots.get(KEY_SLOT));
    // The files set aside are untouched and still open with their former keys, should those come
    // back.
    const first = await openDatabase(ENCRYPTED, { keyHex: firstKey });
    expect(await first.all('SELECT account_id FROM app_snapshots')).toEqual([{ account_id: 'anna' }]);
    const second = await openDatabase(SUCCESSORS[0], { keyHex: secondKey });
    expect(await second.all('SELECT account_id FROM app_snapshots')).toEqual([{ account_id: 'boris' }]);

    // Wiping takes the whole row of files, not just the one in use.
    await startApp().wipeAndRotateStorage('anna');
    for (const name of [ENCRYPTED, ...SUCCESSORS]) expect(await databaseExists(name)).toBe(false);
  });

  // Some of these messages mention the cipher, but the causes are a lock, a full disk or a failed
  // read. They must come through unchanged: as `UnreadableDataError` they would invite the user to
  // set aside a file that is intact.
  it.each([
    'SQLITE_BUSY: database is locked (PRAGMA cipher_version)',
    'SQLITE_FULL: database or disk is full',
    'SQLITE_IOERR: disk I/O error while decrypting',
    'SQLITE_CANTOPEN: unable to open database file (sqlcipher)',
  ])('outlives "%s"', async (message) => {
    await startApp().saveAccountState('anna', state);
    vi.mocked(openDatabase).mockRejectedValueOnce(new Error(message));
    const storage = startApp();
    await expect(storage.loadAccountState('anna')).rejects.toThrow(message);
    // The same storage recovers, because a failed opening resets `current` to null.
    expect(await storage.loadAccountState('anna')).toEqual(state);
  });

  it('is let go when its tables cannot be prepared, so that the next try finds it free', async () => {
    await startApp().saveAccountState('anna', state);
    const connection = await openEncryptedFile();
    const close = vi.spyOn(connection, 'close');
    const exec = vi.fn().mockRejectedValue(new Error('SQLITE_FULL: database or disk is full'));
    // The connection is real except for `exec`, so the key check passes and the failure comes only
    // while the tables are prepared.
    vi.mocked(openDatabase).mockResolvedValueOnce({ ...connection, exec, close });
    const storage = startApp();
    await expect(storage.loadAccountState('anna')).rejects.toThrow('disk is full');
    expect(close).toHaveBeenCalledOnce();
    expect(await storage.loadAccountState('anna')).toEqual(state);
  });

  it('stays as it is without the cipher, or while its key cannot be read', async () => {
    await startApp().saveAccountState('anna', state);
    // A missing cipher says nothing about the key, so this error is passed on and not turned into
    // unreadable data.
    vi.mocked(openDatabase).mockResolvedValueOnce({ ...(await openEncryptedFile()), cipherVersion: null });
    await expect(startApp().listOutbox('anna')).rejects.toThrow('SQLCipher runtime unavailable');

    // Each read fails until `mockRestore`. The status must still answer, and no new key may
    // replace the one that is there.
    const read = vi.spyOn(secureStore, 'get').mockRejectedValue(new Error('busy'));
    const storage = startApp();
    expect(await storage.getStorageSecurityStatus()).toMatchObject({
      mode: 'sqlite-sqlcipher',
      encryptedAtRest: false,
      cipherVersion: null,
    });
    read.mockRestore();
    expect(await storage.loadAccountState('anna')).toEqual(state);
  });

  it('gets no second key from a tab that finds it in use', async () => {
    // The files are listed before a key is fetched, so this failure comes early enough to leave
    // the slots empty.
    vi.mocked(databaseExists).mockRejectedValueOnce(new DatabaseInUseError());
    await expect(startApp().listOutbox('anna')).rejects.toThrow(DatabaseInUseError);
    expect(secureItems.size).toBe(0);
  });
});

it('has a file of its own inside the development host, without a key', async () => {
  vi.mocked(isDevSandboxHost).mockReturnValue(true);
  const storage = startApp();
  await storage.saveAccountState('anna', state);
  expect(await storage.getStorageSecurityStatus()).toMatchObject({
    encryptedAtRest: false,
    isolatedSandbox: true,
  });
  expect(await startApp().loadAccountState('anna')).toEqual(state);
  // Inside the host a wipe deletes the sandbox file alone and leaves the key slots out of it.
  await storage.wipeAndRotateStorage('anna');
  expect(await storage.loadAccountState('anna')).toBeNull();
  expect(secureItems.size).toBe(0);
  expect(await databaseExists(ENCRYPTED)).toBe(false);
});

describe('signing out', () => {
  it('deletes the data of every account, all files and the key', async () => {
    const storage = startApp();
    await storage.saveChanges('anna', [mutationOf('first')], state);
    await storage.saveAccountState('local', state);
    const formerKey = secureItems.get(KEY_SLOT);
    // Written once the database is open, so the takeover of older files has already run and only
    // the wipe can remove them.
    for (const name of [PLAINTEXT, PREDECESSOR]) await writePlainFile(name, ['CREATE TABLE notes (id)']);

    await storage.wipeAndRotateStorage('anna');
    for (const name of [ENCRYPTED, PLAINTEXT, PREDECESSOR]) expect(await databaseExists(name)).toBe(false);
    expect(secureItems.size).toBe(0);

    // The same storage goes on with an empty file and a fresh key.
    expect(await storage.loadAccountState('local')).toBeNull();
    expect(await storage.listOutbox('anna')).toEqual([]);
    expect(secureItems.get(KEY_SLOT)).not.toBe(formerKey);
  });

  it('holds back whoever asks for the database meanwhile', async () => {
    const storage = startApp();
    await storage.saveAccountState('anna', state);
    const order: string[] = [];
    // `getDb` waits as long as `pendingWipes` is above zero. Waiting for one wipe only would let
    // the load open a file that the second is about to delete.
    await Promise.all([
      storage.wipeAndRotateStorage('anna').then(() => order.push('first wipe')),
      storage.wipeAndRotateStorage('anna').then(() => order.push('second wipe')),
      storage.loadAccountState('anna').then((loaded) => order.push(`loaded ${loaded}`)),
    ]);
    expect(order).toEqual(['first wipe', 'second wipe', 'loaded null']);
  });

  it('goes through when the database is failing', async () => {
    const storage = startApp();
    // Not awaited on purpose: the wipe has to cope with a connection that is still being opened.
    const opening = storage.listOutbox('anna');
    vi.mocked(deleteDatabaseFiles).mockRejectedValueOnce(new Error('SQLITE_IOERR'));
    await storage.wipeAndRotateStorage('anna');
    // The interrupted call may fail or succeed. Either is fine, but a rejection must not go
    // unhandled.
    await opening.catch(() => {});
    expect(secureItems.size).toBe(0);
    expect(await storage.loadAccountState('anna')).toBeNull();
  });
});
