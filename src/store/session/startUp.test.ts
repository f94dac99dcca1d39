import { afterEach, expect, it, vi } from 'vitest';
import { getActiveLocale, syncI18nLocale } from '@/core/texts';
import { UnreadableDataError } from '@/data/localDatabase/unreadableData';
import { openDatabase } from '@/platform/database';
import { aCourse, aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { createKalvioStore } from '../createKalvioStore';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

vi.mock('@/platform/database', { spy: true });

afterEach(() => {
  syncI18nLocale('en');
  vi.restoreAllMocks();
});

const accountState = (snapshot = aSnapshot()) => ({ snapshot, serverVersion: 7, lastSyncedMs: 1000 });

/** A device that holds something, before the app is started on it. */
async function aDevice(options?: Parameters<typeof createTestStore>[1]) {
  const { services } = await createTestStore(aSnapshot(), options);
  const store = createKalvioStore(services);
  return { ...services, store, start: () => store.getState().bootstrap() };
}

it('greets a new user in the language of the device', async () => {
  const { store, start } = await aDevice();
  await start();
  expect(store.getState()).toMatchObject({
    initialized: true,
    authMode: 'unauthenticated',
    snapshot: { language: 'EN', medications: [] },
  });
});

it.each([
  ['the family speaks where nobody has chosen a language', null, 'RU', 'RU'],
  ['the language chosen on the device wins', 'EN', 'EN', 'EN'],
])('%s', async (_, chosen, spoken, remembered) => {
  const setNativeLocale = vi.fn(async () => {});
  const { store, storage, secureStorage, start } = await aDevice({ notifications: { setNativeLocale } });
  await storage.saveAccountState('local', accountState(aSnapshot({ language: 'RU' })));
  if (chosen) await secureStorage.savePreference('kalvio_language_v1', chosen);

  await start();

  expect(store.getState()).toMatchObject({ authMode: 'local-only', snapshot: { language: spoken } });
  expect(getActiveLocale()).toBe(spoken.toLowerCase());
  expect(setNativeLocale).toHaveBeenLastCalledWith(spoken.toLowerCase());
  expect(await secureStorage.readPreference('kalvio_language_v1')).toBe(remembered);
});

it("takes over the predecessor's family, and deletes its file only once that is saved", async () => {
  const { store, storage, start } = await aDevice();
  const mutation = {
    clientMutationId: 'old-1',
    entityType: 'medication' as const,
    entityId: 'course_paracetamol',
    operation: 'CREATE',
    payloadJson: '{}',
    createdAtEpochMs: 5,
    attempts: 2,
  };
  const family = aSnapshot({ medications: [aCourse({ status: 'PAUSED' })] });
  vi.spyOn(storage, 'tryImportLegacyDb').mockResolvedValue({ snapshot: family, outbox: [mutation] });
  const deleteLegacyDb = vi.spyOn(storage, 'deleteLegacyDb');
  vi.spyOn(storage, 'saveChanges').mockRejectedValueOnce(new Error('disk full'));

  await expect(start()).rejects.toThrow('disk full');
  expect(store.getState().initialized).toBe(false);
  expect(deleteLegacyDb).not.toHaveBeenCalled();

  await start();
  expect(store.getState()).toMatchObject({ authMode: 'local-only', snapshot: family, outbox: [mutation] });
  expect(await storage.listOutbox('local')).toMatchObject([mutation]);
  expect(deleteLegacyDb).toHaveBeenCalledOnce();
});

it("loads a signed-in user's family, and what the server knows of him afterwards", async () => {
  const { store, storage, secureStorage, start } = await aDevice({
    server: {
      getMe: async () => ({
        ok: true,
        status: 200,
        data: { user: { id: 'user_anna', email: 'anna@example.com', displayName: 'Anna K.' } },
      }),
    },
  });
  await secureStorage.saveSession(aSession());
  await secureStorage.savePreference('pending_invite_token_v1', 'fam-1234');
  const anna = aMember({ accountUserId: 'user_anna', avatarBase64: 'data:image/png;base64,AA' });
  await storage.saveAccountState('user_anna', accountState(aSnapshot({ members: [anna] })));

  await start();

  expect(store.getState()).toMatchObject({
    authMode: 'authenticated',
    serverVersion: 7,
    pendingInviteToken: 'FAM-1234',
    session: { avatarBase64: 'data:image/png;base64,AA' },
  });
  await vi.waitFor(() => expect(store.getState().me?.user.displayName).toBe('Anna K.'));
  expect(store.getState().session?.displayName).toBe('Anna K.');
});

it('keeps the invitation whose link opened the app, however late it arrives', async () => {
  const { store, storage, start } = await aDevice();
  const { listDrafts } = storage;
  vi.spyOn(storage, 'listDrafts').mockImplementation((account) => {
    store.getState().setPendingInviteToken('https://kalvio.example/join/fam-7');
    return listDrafts(account);
  });
  await start();
  expect(store.getState()).toMatchObject({ authMode: 'unauthenticated', pendingInviteToken: 'FAM-7' });
});

it('sets unreadable data aside only when asked to, and never data that can be read again', async () => {
  const { store, storage, start } = await aDevice();
  await storage.saveAccountState('local', accountState());
  const load = vi.spyOn(storage, 'loadAccountState');
  const beginAnew = vi.spyOn(storage, 'beginAnew');
  load.mockRejectedValueOnce(new UnreadableDataError('The key is missing'));
  await expect(start()).rejects.toThrow(UnreadableDataError);
  await store.getState().beginAnew();
  expect(beginAnew).not.toHaveBeenCalled();
  expect(store.getState().authMode).toBe('local-only');

  const later = createKalvioStore({ ...(await aDevice()), storage });
  load.mockRejectedValueOnce(new Error('SQLITE_CORRUPT: database disk image is malformed'));
  await later.getState().beginAnew();
  expect(beginAnew).toHaveBeenCalledOnce();
  expect(later.getState()).toMatchObject({ initialized: true, authMode: 'unauthenticated' });
});

it('tries again on a new connection: on a phone damage makes the old one useless', async () => {
  const { store, storage, start } = await aDevice();
  await storage.saveAccountState('local', accountState());
  const connection = await vi.mocked(openDatabase).mock.results.at(-1)?.value;
  vi.spyOn(connection, 'first').mockRejectedValueOnce(new Error('database disk image is malformed'));
  vi.spyOn(connection, 'all').mockRejectedValue(new Error('out of memory'));
  await expect(start()).rejects.toThrow('malformed');
  await start();
  expect(store.getState().authMode).toBe('local-only');
});

it('does nothing when the app has been started', async () => {
  const { store } = await createTestStore(aSnapshot());
  const before = store.getState();
  await before.bootstrap();
  expect(store.getState()).toBe(before);
});
