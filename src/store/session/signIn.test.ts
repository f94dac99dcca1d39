import { afterEach, expect, it, vi } from 'vitest';
import { aCourse, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';
import { holdNextSave } from '../testing/holdNextSave';

afterEach(() => {
  vi.restoreAllMocks();
});

const localFamily = () => aSnapshot({ medications: [aCourse({ status: 'PAUSED' })] });

it('shows nobody what the former user left behind', async () => {
  const formerReminder = {
    id: 'nudge',
    fromDisplayName: 'Ben',
    targetMemberName: 'Anna',
    medicationName: 'Paracetamol',
    createdAtEpochMs: 1,
  };
  const { store } = await createTestStore(localFamily(), {
    state: {
      authMode: 'authenticated',
      session: aSession(),
      me: { user: { id: 'user_anna', email: 'anna@example.com', displayName: 'Anna' } },
      notificationReadIds: ['read'],
      familyReminders: [formerReminder],
      selectedMemberFilterId: 'member_anna',
    },
  });

  const email = 'x@local.invalid';
  await store.getState().setAuthenticatedSession(aSession({ userId: 'user_ben', displayName: '', email }));

  expect(store.getState()).toMatchObject({
    authMode: 'authenticated',
    me: null,
    notificationReadIds: [],
    familyReminders: [],
    selectedMemberFilterId: null,
    snapshot: { medications: [], members: [{ name: 'Organizer', accountUserId: 'user_ben', contact: '' }] },
  });
});

it('changes nothing when the session cannot be stored', async () => {
  const { store, services } = await createTestStore(localFamily());
  vi.spyOn(services.secureStorage, 'saveSession').mockRejectedValue(new Error('keystore'));
  const before = store.getState();

  await expect(before.setAuthenticatedSession(aSession())).rejects.toThrow('keystore');
  expect(store.getState()).toBe(before);
});

it('keeps what is done while the sign-in waits with the family it was done in', async () => {
  const { store, services, saved } = await createTestStore(localFamily());
  let finishSaving = () => {};
  vi.spyOn(services.secureStorage, 'saveSession').mockReturnValue(
    new Promise((resolve) => {
      finishSaving = resolve;
    }),
  );

  const signIn = store.getState().setAuthenticatedSession(aSession());
  const change = store.getState().deleteCourse('course_paracetamol');
  finishSaving();
  await Promise.all([signIn, change]);

  expect((await saved('local')).outbox).toMatchObject([{ operation: 'DELETE' }]);
  expect((await saved('user_anna')).outbox).toEqual([]);
  expect(store.getState()).toMatchObject({ authMode: 'authenticated', outbox: [] });
});

it("never saves the account's family in the place of the one that was changed just before", async () => {
  const { store, services, saved } = await createTestStore(localFamily());
  const { listDrafts } = services.storage;
  const disk = holdNextSave(services.storage);
  const changes: Promise<void>[] = [];
  // While the account is loaded one change is being written, and another one waits behind it.
  vi.spyOn(services.storage, 'listDrafts').mockImplementationOnce(async (accountId) => {
    changes.push(store.getState().setThemeMode('DARK'));
    await disk.begun;
    changes.push(store.getState().setMemberNameDisplayMode('FULL'));
    return listDrafts(accountId);
  });

  const signIn = store
    .getState()
    .setAuthenticatedSession(aSession({ userId: 'user_ben', displayName: 'Ben' }));
  await vi.waitFor(() => expect(store.getState().authMode).toBe('authenticated'));
  disk.release();
  await Promise.all([signIn, ...changes]);

  expect((await saved('local')).snapshot).toEqual({ ...localFamily(), themeMode: 'DARK' });
});

it('drops a profile that arrives after the user has signed out', async () => {
  let answer = () => {};
  const { store } = await createTestStore(localFamily(), {
    state: { authMode: 'authenticated', session: aSession() },
    server: {
      getMe: () =>
        new Promise((resolve) => {
          const user = { id: 'user_anna', email: 'anna@example.com', displayName: 'Late' };
          answer = () => resolve({ ok: true, status: 200, data: { user } });
        }),
    },
  });

  const refresh = store.getState().refreshProfileMe();
  await store.getState().logout();
  answer();
  await refresh;

  expect(store.getState()).toMatchObject({ authMode: 'unauthenticated', me: null, session: null });
});

it('goes on without an account, with a family that is there after a restart', async () => {
  const { store, restart } = await createTestStore(aSnapshot(), { state: { authMode: 'unauthenticated' } });

  await store.getState().continueLocally('Vera', 'Our home');

  const restarted = await restart();
  expect(restarted.getState()).toMatchObject({
    authMode: 'local-only',
    snapshot: { spaceName: 'Our home', members: [{ name: 'Vera' }] },
  });
});
