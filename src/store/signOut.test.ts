import { expect, it, vi } from 'vitest';
import { aCourse, aSnapshot } from '../../tests/fixtures/smallFamily';
import { aSession } from './testing/aSession';
import { createTestStore } from './testing/createTestStore';

it('leaves nothing of any account on the device, and tells the server', async () => {
  const unregisterPushToken = vi.fn(async () => ({ ok: true as const, status: 204, data: null }));
  const logout = vi.fn(async () => ({ ok: true as const, status: 204, data: null }));
  const cancelAllAlarms = vi.fn(async () => {});
  const { store, services, saved, restart } = await createTestStore(
    aSnapshot({ language: 'RU', medications: [aCourse({ status: 'PAUSED' })] }),
    {
      state: { authMode: 'authenticated', session: aSession(), selectedDateIso: '2025-03-01' },
      server: { unregisterPushToken, logout },
      notifications: {
        cancelAllAlarms,
        getDevicePushToken: async () => ({ token: 'push', platform: 'android', provider: 'fcm' }),
      },
    },
  );
  const { secureStorage, storage } = services;
  await storage.saveAccountState('local', { snapshot: aSnapshot(), serverVersion: 0, lastSyncedMs: null });
  await secureStorage.saveSession(aSession());
  await secureStorage.savePreference('kalvio_language_v1', 'RU');
  await store.getState().setTodayFocusConfig({ preset: 'ONLY_ME', customMemberIds: [] });
  await store.getState().deleteCourse('course_paracetamol');

  await store.getState().logout();

  expect(store.getState()).toMatchObject({
    initialized: true,
    authMode: 'unauthenticated',
    session: null,
    selectedDateIso: '2025-03-01',
    snapshot: { language: 'RU', medications: [] },
  });
  for (const account of ['local', 'user_anna']) {
    expect(await saved(account)).toEqual({ snapshot: null, outbox: [] });
  }
  expect(await secureStorage.readSession()).toBeNull();
  expect(await secureStorage.readPreference('today_focus_user_anna')).toBeNull();
  expect(cancelAllAlarms).toHaveBeenCalled();
  await vi.waitFor(() => expect(logout).toHaveBeenCalledWith('refresh-1'));
  expect(unregisterPushToken).toHaveBeenCalledWith('push', 'access-1');
  expect((await restart()).getState()).toMatchObject({
    authMode: 'unauthenticated',
    snapshot: { language: 'RU' },
  });
});
