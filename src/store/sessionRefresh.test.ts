import { expect, it, vi } from 'vitest';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import type { ApiResult } from '@/data/server/types';
import { aSnapshot } from '../../tests/fixtures/smallFamily';
import type { StoreData } from './storeState';
import { aSession } from './testing/aSession';
import { createTestStore } from './testing/createTestStore';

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

  for (let tries = 0; tries < 3; tries++) await session.refreshAccessToken('access-1');

  const [first, second, third] = refreshToken.mock.calls.map(([, , attemptId]) => attemptId);
  expect(first).toMatch(/^ref_[0-9a-f]{32}$/);
  expect(second).toBe(first);
  expect(third).not.toBe(second);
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
