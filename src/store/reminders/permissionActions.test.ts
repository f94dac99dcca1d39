import { expect, it, vi } from 'vitest';
import { createInitialPermissionsSnapshot, getAppPermissionsSnapshot } from '@/notifications/permissions';
import type { PermissionsSnapshot } from '@/notifications/types';
import { aSnapshot } from '../../../tests/fixtures/smallFamily';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

vi.mock('@/notifications/permissions', async (importOriginal) => ({
  ...(await importOriginal<typeof import('@/notifications/permissions')>()),
  getAppPermissionsSnapshot: vi.fn(),
}));

const MINUTE_MS = 60_000;
const granted = { status: 'granted', canAskAgain: true } as const;
const denied = { status: 'denied', canAskAgain: true } as const;

function phoneWith(permissions: Partial<PermissionsSnapshot>): PermissionsSnapshot {
  return {
    ...createInitialPermissionsSnapshot(),
    notifications: granted,
    exactAlarms: granted,
    ...permissions,
  };
}

it('keeps a dismissed banner away until another problem comes up', async () => {
  const { store, services } = await createTestStore(aSnapshot());
  const { refreshPermissionsHealth, dismissPermissionAlert } = store.getState();

  vi.mocked(getAppPermissionsSnapshot).mockResolvedValue(phoneWith({ notifications: denied }));
  const first = (await refreshPermissionsHealth())?.bannerAlertKey ?? '';
  expect(first).not.toBe('');
  dismissPermissionAlert(first);
  await refreshPermissionsHealth();
  expect(store.getState().dismissedPermissionAlertKey).toBe(first);

  vi.mocked(getAppPermissionsSnapshot).mockResolvedValue(phoneWith({ exactAlarms: denied }));
  const second = await refreshPermissionsHealth();
  expect(second?.bannerAlertKey).not.toBe(first);
  expect(store.getState()).toMatchObject({ dismissedPermissionAlertKey: null, permissionHealth: second });

  // Once granted, it is remembered: its withdrawal will be told apart from a permission never given.
  const baseline = await services.secureStorage.readPreference('kalvio_permissions_baseline_v1');
  expect(baseline).toContain('notifications');
});

it.each([
  ['a fresh registration', {}, 9, 0],
  ['an old one', {}, 11, 1],
  ["the former user's", { lastPushTokenLinkedUserId: 'user_ben' }, 1, 1],
  ['a failed one', { lastPushTokenRegistered: false }, 1, 1],
])('renews %s for pushes as needed', async (_, state, minutesAgo, registrations) => {
  vi.mocked(getAppPermissionsSnapshot).mockResolvedValue(phoneWith({}));
  const getDevicePushToken = vi.fn(async () => null);
  const { store } = await createTestStore(aSnapshot(), {
    state: {
      authMode: 'authenticated',
      session: aSession(),
      lastPushTokenRegistered: true,
      lastPushTokenLinkedUserId: 'user_anna',
      lastPushTokenSyncMs: Date.now() - minutesAgo * MINUTE_MS,
      ...state,
    },
    notifications: { getDevicePushToken },
  });
  await store.getState().refreshPermissionsHealth();
  await new Promise((resolve) => setTimeout(resolve, 0));
  expect(getDevicePushToken).toHaveBeenCalledTimes(registrations);
});

it('answers null when the probe fails', async () => {
  vi.mocked(getAppPermissionsSnapshot).mockRejectedValue(new Error('no module'));
  const { store } = await createTestStore(aSnapshot());
  expect(await store.getState().refreshPermissionsHealth()).toBeNull();
  expect(store.getState().permissionHealth).toBeNull();
});
