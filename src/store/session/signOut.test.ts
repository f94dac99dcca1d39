import { expect, it, vi } from 'vitest';
import type { NotificationLogEntry } from '@/notifications/types';
import { aCourse, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';
import { holdNextSave } from '../testing/holdNextSave';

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

const aReminder = (id: string): NotificationLogEntry => ({
  id,
  category: 'INTAKE',
  severity: 'info',
  title: 'Dose time: Warfarin',
  body: 'Anna',
  createdAtMs: Date.now(),
});

it('erases the inbox, read marks and focus of everybody who has used the device', async () => {
  const { store, services } = await createTestStore(aSnapshot());
  const savePreference = vi.spyOn(services.secureStorage, 'savePreference');
  const actions = store.getState();
  for (const userId of [null, 'user_anna', 'user_ben']) {
    if (userId) await actions.setAuthenticatedSession(aSession({ userId }));
    await actions.setThemeMode('DARK');
    await actions.recordReceivedNotification(aReminder('dose'));
    await actions.markNotificationRead('dose');
    await actions.setTodayFocusConfig({ preset: 'ONLY_ME', customMemberIds: [] });
  }
  const kept = () => [...new Map(savePreference.mock.calls)].filter(([, value]) => value);
  expect(kept()).toHaveLength(9);

  await actions.logout();

  expect(kept()).toEqual([]);
});

it('does not let the next person read what had rung or was still shown', async () => {
  const fired = [aReminder('fired')];
  let shown = [aReminder('shown')];
  const { store } = await createTestStore(aSnapshot(), {
    notifications: {
      drainFiredNativeAlarms: async () => fired.splice(0),
      getPresentedNotificationEntries: async () => shown,
      async dismissAllNotifications() {
        shown = [];
      },
    },
  });

  await store.getState().logout();
  await store.getState().continueLocally();
  await store.getState().refreshNotificationInbox();

  expect(store.getState().notificationLog).toEqual([]);
});

it('lets a save that is being written end before the device is erased', async () => {
  const { store, services, saved } = await createTestStore(aSnapshot({ medications: [aCourse()] }));
  const disk = holdNextSave(services.storage);
  const change = store.getState().setThemeMode('DARK');
  await disk.begun;

  const leaving = store.getState().logout();
  // Long enough for a sign-out that does not wait to be over.
  await Promise.race([leaving, new Promise((resolve) => setTimeout(resolve, 200))]);
  disk.release();
  await Promise.all([change, leaving]);

  expect(await saved()).toEqual({ snapshot: null, outbox: [] });
});
