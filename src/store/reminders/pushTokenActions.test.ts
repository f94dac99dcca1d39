import { expect, it, vi } from 'vitest';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import { aSnapshot } from '../../../tests/fixtures/smallFamily';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

const device = { token: 'push', platform: 'rustore', provider: 'rustore' } as const;

async function signedIn(isAccepted: boolean) {
  const registerPushToken = vi.fn<KalvioApiClient['registerPushToken']>(async () =>
    isAccepted ? { ok: true, status: 200, data: null } : { ok: false, kind: 'network', message: '' },
  );
  const test = await createTestStore(aSnapshot(), {
    state: { authMode: 'authenticated', session: aSession() },
    server: { registerPushToken },
    notifications: {
      configurePushChannels: async () => ({
        familyChannelId: 'family_bell',
        updatesChannelId: 'updates_bell',
        soundKey: 'BELL',
      }),
    },
  });
  return { ...test, registerPushToken };
}

it('registers the device for pushes in its language, with its channels', async () => {
  const { store, registerPushToken } = await signedIn(true);

  expect(await store.getState().registerDevicePushToken(device)).toBe(true);

  expect(registerPushToken).toHaveBeenCalledWith(
    expect.objectContaining({
      token: 'push',
      platform: 'rustore',
      deviceName: 'Kalvio android',
      soundKey: 'SOFT_CHIME',
      locale: 'en',
      familyChannelId: 'family_bell',
    }),
    'access-1',
  );
  expect(store.getState()).toMatchObject({
    lastPushTokenRegistered: true,
    lastPushTokenLinkedUserId: 'user_anna',
    lastPushTokenError: null,
  });
});

it('says why it could not', async () => {
  const { store, registerPushToken } = await signedIn(false);
  const { registerDevicePushToken } = store.getState();

  expect(await registerDevicePushToken(device)).toBe(false);
  expect(store.getState().lastPushTokenError).toBe('Failed to register this device on the server');

  expect(await registerDevicePushToken()).toBe(false);
  expect(store.getState().lastPushTokenError).toMatch(/^Push token unavailable/);

  await store.getState().logout();
  expect(await registerDevicePushToken(device)).toBe(false);
  expect(registerPushToken).toHaveBeenCalledTimes(1);
});
