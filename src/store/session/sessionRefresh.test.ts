import { afterEach, expect, it, vi } from 'vitest';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import type { ApiResult } from '@/data/server/types';
import { aSnapshot } from '../../../tests/fixtures/smallFamily';
import type { StoreData } from '../storeState';
import { aSession } from '../testing/aSession';
import { createTestDevices } from '../testing/createTestDevices';
import { createTestStore } from '../testing/createTestStore';

type RefreshAnswer = Awaited<ReturnType<KalvioApiClient['refreshToken']>>;

const renewed: RefreshAnswer = {
  ok: true,
  status: 200,
  data: { accessToken: 'access-2', refreshToken: 'refresh-2', expiresAtEpochMs: Date.now() + 7_200_000 },
};
const unreachable: RefreshAnswer = { ok: false, kind: 'network', message: 'No connection' };
const refused = (status: number): ApiResult<never> => ({
  ok: false,
  kind: 'server',
  status,
  code: 'refused',
  message: 'Refused',
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** A signed-in store and the questions that the server client asks of its session. */
async function signedIn(answers: RefreshAnswer[], state: Partial<StoreData> = {}) {
  const refreshToken = vi.fn<KalvioApiClient['refreshToken']>(async () => answers.shift() ?? unreachable);
  const configureAuthInterceptor = vi.fn<KalvioApiClient['configureAuthInterceptor']>();
  const test = await createTestStore(aSnapshot(), {
    server: { refreshToken, configureAuthInterceptor },
    state: { authMode: 'authenticated', session: aSession(), ...state },
  });
  return { ...test, refreshToken, session: configureAuthInterceptor.mock.calls[0][0] };
}

it('renews the token once for two requests that it failed at the same time', async () => {
  const { store, services, refreshToken, session } = await signedIn([renewed], {
    syncStatus: 'auth_expired',
    syncError: 'Session expired',
  });

  const tokens = await Promise.all([
    session.refreshAccessToken('access-1'),
    session.refreshAccessToken('access-1'),
  ]);

  expect(tokens).toEqual(['access-2', 'access-2']);
  expect(refreshToken).toHaveBeenCalledTimes(1);
  expect(store.getState()).toMatchObject({
    syncStatus: 'idle',
    syncError: null,
    session: { accessToken: 'access-2', refreshToken: 'refresh-2' },
  });
  expect(await services.secureStorage.readSession()).toMatchObject({ refreshToken: 'refresh-2' });

  // A third request that failed with the old token, but whose answer came late.
  expect(await session.refreshAccessToken('access-1')).toBe('access-2');
  expect(refreshToken).toHaveBeenCalledTimes(1);
});

it('asks again in the same name after a lost answer, and in a new one after any other', async () => {
  const { session, refreshToken } = await signedIn([unreachable, refused(500), renewed]);

  for (let tries = 0; tries < 3; tries++) await session.refreshAccessToken('access-1').catch(() => {});

  const [first, second, third] = refreshToken.mock.calls.map(([, , attemptId]) => attemptId);
  expect(first).toMatch(/^ref_[0-9a-f]{32}$/);
  expect(second).toBe(first);
  expect(third).not.toBe(second);
});

it('stays signed in when the answer to a renewal is lost and the app is started again', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { startDevice } = await createTestDevices();
  const phone = await startDevice('anna@example.org');
  await phone.synchronise();
  const { expiresAtEpochMs = 0, refreshToken } = phone.state().session ?? {};
  vi.setSystemTime(expiresAtEpochMs);
  phone.network.state = 'loses answers';
  await phone.synchronise();

  phone.network.state = 'works';
  await phone.restart();
  await phone.synchronise();

  expect(phone.state().syncStatus).toBe('synced');
  expect(phone.state().session?.refreshToken).not.toBe(refreshToken);
});

it.each([
  ['a gateway lost the answer', refused(504)],
  ['the new tokens could not be stored', renewed],
])('asks in the same name after a restart when %s', async (_, answer) => {
  const expiring = aSession({ expiresAtEpochMs: Date.now() });
  const { services, session, refreshToken, restart } = await signedIn([answer], { session: expiring });
  await services.secureStorage.saveSession(expiring);
  vi.spyOn(services.secureStorage, 'saveSession').mockRejectedValueOnce(new Error('keystore'));
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await session.refreshAccessToken().catch(() => {});

  await restart();

  await vi.waitFor(() => expect(refreshToken.mock.calls[1]).toEqual(refreshToken.mock.calls[0]));
});

it('leaves no token of an unanswered renewal on the device at sign-out', async () => {
  const { store, services, session } = await signedIn([unreachable]);
  const savePreference = vi.spyOn(services.secureStorage, 'savePreference');
  await session.refreshAccessToken('access-1').catch(() => {});
  await store.getState().logout();
  expect([...new Map(savePreference.mock.calls).values()].join('')).toBe('');
});

it('does not hold the end of the former session against the one that is just beginning', async () => {
  const { store, services, session, refreshToken } = await signedIn([]);
  let answer = (_: RefreshAnswer) => {};
  refreshToken.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const signedInAgain = aSession({ accessToken: 'again', refreshToken: 'refresh-again' });

  const signIn = store.getState().setAuthenticatedSession(signedInAgain);
  const formerToken = session.refreshAccessToken('access-1');
  await signIn;
  answer(refused(401));

  expect(await formerToken).toBeNull();
  expect(refreshToken.mock.calls[0][0]).toBe('refresh-1');
  expect(store.getState().syncStatus).not.toBe('auth_expired');
  expect(await services.secureStorage.readSession()).toMatchObject({ refreshToken: 'refresh-again' });
});

it('reports a session that the server no longer accepts', async () => {
  const { store, session } = await signedIn([refused(401)]);

  expect(await session.refreshAccessToken('access-1')).toBeNull();

  expect(store.getState()).toMatchObject({
    authMode: 'authenticated',
    syncStatus: 'auth_expired',
    syncError: 'Session expired. Please sign in again to sync.',
  });
});

const page = { headers: { 'Content-Type': 'text/html' } };

it.each([
  ['is busy', () => new Response('', { status: 429 }), 'offline'],
  ['is broken', () => Response.json({ error: 'Oops' }, { status: 500 }), 'offline'],
  ['is being replaced', () => new Response('<html>', { status: 404, ...page }), 'offline'],
  ['is hidden by a page to sign in to the network', () => new Response('<html>', page), 'offline'],
  ['answers nothing that was asked for', () => Response.json({ status: 'ok' }), 'offline'],
  ['refuses', () => Response.json({}, { status: 401 }), 'auth_expired'],
  ['forbids', () => Response.json({}, { status: 403 }), 'auth_expired'],
])(
  'a token that has run out asks for a new sign-in only when refused: the server %s',
  async (_, answer, status) => {
    const { store } = await createTestStore(aSnapshot(), {
      server: new KalvioApiClient('http://server.test', async (url) =>
        url.endsWith('/token/refresh') ? answer() : Response.json({}, { status: 401 }),
      ),
      state: { authMode: 'authenticated', session: aSession() },
    });

    // Known to have run out or not: the renewal comes before the synchronisation, or after its first request.
    for (const expiresAtEpochMs of [1, 0]) {
      store.setState({ session: aSession({ expiresAtEpochMs }) });
      await store.getState().syncNow();
      expect(store.getState().syncStatus).toBe(status);
    }
  },
);

it('keeps renewed tokens that the device could not store, since the old ones are void', async () => {
  const { store, services, session } = await signedIn([renewed]);
  vi.spyOn(services.secureStorage, 'saveSession').mockRejectedValue(new Error('keystore'));
  vi.spyOn(console, 'warn').mockImplementation(() => {});

  expect(await session.refreshAccessToken('access-1')).toBe('access-2');
  expect(store.getState().session?.refreshToken).toBe('refresh-2');
});

it('never repeats a request of the former user in the name of the next one', async () => {
  const { store, session, refreshToken } = await signedIn([renewed]);
  await store.getState().setAuthenticatedSession(aSession({ userId: 'user_ben', accessToken: 'ben-1' }));

  expect(await session.refreshAccessToken('access-1')).toBeNull();
  expect(refreshToken).not.toHaveBeenCalled();

  // Nor is the next one's token renewed for it.
  store.setState({ session: aSession({ userId: 'user_ben', accessToken: 'ben-1', expiresAtEpochMs: 1 }) });
  expect(['access-1', 'ben-1'].map(session.isAccessTokenExpiringSoon)).toEqual([false, true]);
});

it('still renews the session of the user who stays when another sign-in fails', async () => {
  const { store, services, session } = await signedIn([renewed]);
  vi.spyOn(services.secureStorage, 'saveSession').mockRejectedValueOnce(new Error('keystore'));
  await expect(store.getState().setAuthenticatedSession(aSession())).rejects.toThrow('keystore');

  expect(await session.refreshAccessToken('access-1')).toBe('access-2');
});

it('drops an answer that arrives after the user has signed out', async () => {
  let answer = (_: RefreshAnswer) => {};
  const { store, services, session, refreshToken } = await signedIn([]);
  refreshToken.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );

  const token = session.refreshAccessToken('access-1');
  await vi.waitFor(() => expect(refreshToken).toHaveBeenCalled());
  await store.getState().logout();
  answer(renewed);

  expect(await token).toBeNull();
  expect(store.getState().session).toBeNull();
  expect(await services.secureStorage.readSession()).toBeNull();
});

it.each([
  ['an hour left', () => Date.now() + 3_600_000, false],
  ['half a minute left', () => Date.now() + 30_000, true],
  ['no end that is known', () => 0, false],
])('says whether the token is about to expire: %s', async (_, endsAt, isExpiring) => {
  const { session } = await signedIn([], { session: aSession({ expiresAtEpochMs: endsAt() }) });
  expect(session.isAccessTokenExpiringSoon()).toBe(isExpiring);
});
