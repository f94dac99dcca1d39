/*
 * Runs the app's real store and client against an account server on a real port, through signing
 * in, joining and leaving a family, and synchronising. `startApp` builds a fresh pair for each
 * test and leaves the server in a shared variable, where `afterEach` finds it. The tests reach
 * into the server for what a user would get by other ways, such as the code from an e-mail, and to
 * look at what it stored.
 */
import { afterEach, expect, it } from 'vitest';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import { mapSessionResponse } from '@/data/session/mapSessionResponse';
import { encodeSnapshotForWire } from '@/data/wire/snapshotWire';
import { sendUnsentChanges } from '@/store/sync/sendUnsentChanges';
import { createTestStore } from '@/store/testing/createTestStore';
import { aCourse, aMember, aSnapshot } from '../../tests/fixtures/smallFamily';
import { type RunningAccountServer, startAccountServer } from './startAccountServer';

/**
 * Kept outside the tests, so that the server is closed even when one of them fails halfway.
 */
let server: RunningAccountServer | undefined;
afterEach(() => server?.close());

/** The app's own store, on a server that listens, and the requests that it sends. */
async function startApp() {
  server = await startAccountServer();
  const requests: string[] = [];
  // Notes method and path of each request before passing it on, so that a test can count them.
  const client = new KalvioApiClient(server.url, (url, init) => {
    requests.push(`${init.method} ${new URL(url).pathname}`);
    return fetch(url, init);
  });
  const { store } = await createTestStore(aSnapshot(), { server: client });
  return { server, client, requests, store };
}

it('signs in by e-mail code, stays signed in and signs out', async () => {
  const { server, client, requests, store } = await startApp();
  await client.startEmailOtp('anna@example.org');
  const answer = await client.verifyEmailOtp('anna@example.org', server.codeFor('anna@example.org') ?? '');
  if (!answer.ok) throw new Error(answer.message);
  await store.getState().setAuthenticatedSession(mapSessionResponse(answer.data));
  expect(store.getState()).toMatchObject({
    authMode: 'authenticated',
    me: { user: { email: 'anna@example.org' } },
    snapshot: { members: [{ name: 'anna', accountUserId: answer.data.user.id }] },
  });

  server.expireAccessTokens();
  // Forgets the requests of signing in: only those after the tokens expired are counted.
  requests.length = 0;
  const oldToken = answer.data.accessToken ?? '';
  // All three start at once with the same expired token. They must share one refresh, which the
  // count below proves, and still succeed.
  const answers = await Promise.all([
    client.getMe(oldToken),
    client.getFamilyOverview(oldToken),
    client.listSessions(oldToken),
  ]);
  expect(answers.map(({ ok }) => ok)).toEqual([true, true, true]);
  expect(requests.filter((request) => request.endsWith('/token/refresh'))).toHaveLength(1);

  await store.getState().logout();
  // The server may end the session only after `logout` has returned, so its list is polled.
  await expect.poll(() => server.data.sessions).toEqual([]);
  expect(store.getState()).toMatchObject({ authMode: 'unauthenticated', session: null });
});

it('joins a family by its code, and finds the own one again after leaving', async () => {
  const { server, client, store } = await startApp();
  const anna = server.signIn('anna@example.org');
  // Ben is in the family already but has no account; the invitation below names his record,
  // `member_ben`, as the one to link.
  const family = aSnapshot({
    members: [
      aMember({ accountUserId: anna.user.id }),
      aMember({ id: 'member_ben', name: 'Ben', role: 'MEMBER_WITH_DEVICE' }),
    ],
    medications: [aCourse()],
  });
  // Anna's family must be on the server before Ben joins, or there would be no record for him to
  // take over.
  await client.pushSync(anna.accessToken ?? '', {
    baseVersion: 0,
    mutations: [],
    fullState: encodeSnapshotForWire(family),
    privateState: {},
  });
  const invite = await client.createFamilyInvite(anna.accessToken ?? '', 'MEMBER', 'member_ben');
  if (!invite.ok) throw new Error(invite.message);

  const ben = server.signIn('ben@example.org');
  await store.getState().setAuthenticatedSession(mapSessionResponse(ben));
  // Hands over the whole link, not the bare code, so the app has to find the code in it.
  const joined = await store.getState().acceptFamilyInvite(invite.data.inviteUrl);
  expect(joined).toMatchObject({ ok: true, groupName: 'Home', member: { id: 'member_ben' } });
  expect(store.getState().snapshot).toMatchObject({
    members: [
      { id: 'member_anna', isCurrentUser: false },
      { accountUserId: ben.user.id, isCurrentUser: true },
    ],
    medications: [{ name: 'Paracetamol' }],
  });

  expect(await store.getState().leaveFamilyGroup()).toEqual({ ok: true });
  // After leaving, Ben is back in his own scope and the family's medicine is gone from his phone.
  expect(store.getState()).toMatchObject({
    syncScopeId: `solo:${ben.user.id}`,
    snapshot: { members: [{ accountUserId: ben.user.id }], medications: [] },
  });
});

it('sends all that is unsent, also what changed while a synchronisation was under way', async () => {
  const { server, store } = await startApp();
  const { getState } = store;
  await getState().setAuthenticatedSession(mapSessionResponse(server.signIn('anna@example.org')));
  const rename = (name: string) => getState().updateMember({ ...getState().snapshot.members[0], name });
  await rename('Anna');
  // Not awaited on purpose: the next change has to fall into the running synchronisation.
  const underWay = getState().syncNow();
  await rename('Anna Maria');
  expect(await sendUnsentChanges(getState)).toBe(true);
  // Looks at the server's own data, since a result of `true` alone would not show that the second
  // name arrived.
  expect(JSON.stringify(server.data.spaces)).toContain('Anna Maria');
  await underWay;

  // With the server gone the change cannot be sent, and the answer must be `false`, not an
  // exception.
  await server.close();
  await rename('Nobody');
  expect(await sendUnsentChanges(getState)).toBe(false);
});
