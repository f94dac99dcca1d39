import { expect, it, vi } from 'vitest';
import type { FamilyOverview } from '@/data/server/types';
import type { NotificationLogEntry } from '@/notifications/types';
import { aSnapshot } from '../../../tests/fixtures/smallFamily';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

const LOG_KEY = 'kalvio_notif_log_v1_local';

const entry = (id: string, minutesAgo = 0): NotificationLogEntry => ({
  id,
  category: 'INTAKE',
  severity: 'info',
  title: `Dose ${id}`,
  body: '',
  createdAtMs: Date.now() - minutesAgo * 60_000,
});

const overview: FamilyOverview = {
  group: { id: 'group', name: 'Home', ownerUserId: 'user_anna' },
  members: [],
  recentReminders: [],
  unreadReminders: ['a', 'b'].map((id) => ({
    id,
    fromDisplayName: 'Ben',
    targetMemberName: 'Anna',
    medicationName: 'Paracetamol',
    createdAtEpochMs: 1,
  })),
};

it('keeps the stored log when a notification arrives before anyone has looked at the inbox', async () => {
  const { store, services } = await createTestStore(aSnapshot(), {
    notifications: {
      getPresentedNotificationEntries: async () => [entry('presented', 1)],
      drainFiredNativeAlarms: async () => [entry('fired', 2)],
    },
  });
  const { secureStorage } = services;
  await secureStorage.savePreference(LOG_KEY, JSON.stringify([entry('stored', 10)]));

  await store.getState().recordReceivedNotification(entry('received'));
  const stored = await secureStorage.readPreference(LOG_KEY);
  expect(JSON.parse(stored ?? '')).toMatchObject([{ id: 'received' }, { id: 'stored' }]);

  await store.getState().refreshNotificationInbox();
  expect(store.getState().notificationLog.map(({ id }) => id)).toEqual([
    'received',
    'presented',
    'fired',
    'stored',
  ]);

  await store.getState().clearNotificationLog();
  expect(await secureStorage.readPreference(LOG_KEY)).toBe('[]');
});

it('remembers the latest 250 entries that were read, also after a restart without an account', async () => {
  const { store, restart } = await createTestStore(aSnapshot(), { state: { authMode: 'unauthenticated' } });
  await store.getState().continueLocally();
  const ids = Array.from({ length: 250 }, (_, index) => `entry_${index}`);
  await store.getState().markAllNotificationsRead(['', ...ids]);
  await store.getState().markNotificationRead('entry_7');
  await store.getState().markNotificationRead('newest');
  expect(store.getState().notificationReadIds).toEqual([...ids.slice(1), 'newest']);

  const restarted = await restart();
  await vi.waitFor(() => expect(restarted.getState().notificationReadIds).toHaveLength(250));
});

it('acknowledges family nudges, on the server when somebody is signed in', async () => {
  const ackFamilyReminder = vi.fn(async () => ({ ok: true as const, status: 204, data: null }));
  const { store } = await createTestStore(aSnapshot(), {
    state: { authMode: 'authenticated', session: aSession() },
    server: {
      ackFamilyReminder,
      getFamilyOverview: async () => ({ ok: true, status: 200, data: overview }),
    },
  });
  const actions = store.getState();
  await actions.refreshNotificationInbox();
  expect(store.getState().familyReminders).toHaveLength(2);

  expect(await actions.ackFamilyReminderInInbox('a')).toBe(true);
  await actions.markAllNotificationsRead(['fam:b']);
  expect(ackFamilyReminder.mock.calls).toEqual([
    ['access-1', 'a'],
    ['access-1', 'b'],
  ]);
  expect(store.getState().notificationReadIds).toEqual(['fam:a', 'fam:b']);

  store.setState({ authMode: 'local-only', session: null });
  expect(await actions.ackFamilyReminderInInbox('a')).toBe(true);
  expect(ackFamilyReminder).toHaveBeenCalledTimes(2);
});

it("does not bring one person's nudges to the next one", async () => {
  let answer = () => {};
  const { store } = await createTestStore(aSnapshot(), {
    state: { authMode: 'authenticated', session: aSession() },
    server: {
      getFamilyOverview: () =>
        new Promise((resolve) => {
          answer = () => resolve({ ok: true, status: 200, data: overview });
        }),
    },
  });
  const refresh = store.getState().refreshNotificationInbox();
  await vi.waitFor(() => expect(answer).not.toThrow());
  await store.getState().logout();
  answer();
  await refresh;
  expect(store.getState().familyReminders).toEqual([]);
});
