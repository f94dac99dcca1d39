import { afterEach, expect, it, vi } from 'vitest';
import { getActiveLocale, syncI18nLocale } from '@/core/texts';
import type { ReminderSettings } from '@/domain/records/settings';
import { aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

afterEach(() => {
  syncI18nLocale('en');
});

it('saves each setting under its name', async () => {
  const { store, saved } = await createTestStore(aSnapshot());
  const actions = store.getState();

  await actions.updateReminderSettings({ advanceMinutes: 5 });
  await actions.updateCalendarSettings({ privacyTitleMode: 'FULL' });
  await actions.setMemberNameDisplayMode('INITIALS');
  await actions.setThemeMode('DARK');

  expect(store.getState().toastMessage).toBeNull();
  const { snapshot, outbox } = await saved();
  expect(snapshot).toMatchObject({
    reminderSettings: { advanceMinutes: 5, preReminderMinutes: 15 },
    calendarSettings: { privacyTitleMode: 'FULL', oneWayEnabled: true },
    memberNameDisplayMode: 'INITIALS',
    themeMode: 'DARK',
  });
  expect(outbox.map(({ entityId, operation }) => `${entityId} ${operation}`)).toEqual([
    'reminders UPDATE',
    'calendar UPDATE',
    'display_mode UPDATE',
    'theme UPDATE',
  ]);
});

it.each<[string, Partial<ReminderSettings>, number, number]>([
  ['the sound, even the same one', { sound: 'SOFT_CHIME' }, 1, 0],
  ['the vibration', { vibrationEnabled: false }, 1, 0],
  ['whether reminders ring at all', { enabled: false }, 0, 1],
  ['the quiet hours', { quietStartHour: 21 }, 0, 0],
])('tells those whom it concerns about %s', async (_, patch, registrations, healthChecks) => {
  const { store } = await createTestStore(aSnapshot(), {
    notifications: { configurePushChannels: vi.fn().mockRejectedValue(new Error('no channels here')) },
  });
  const registerDevicePushToken = vi.fn(async () => true);
  const refreshPermissionsHealth = vi.fn(async () => null);
  store.setState({ registerDevicePushToken, refreshPermissionsHealth });

  await store.getState().updateReminderSettings(patch);

  expect(registerDevicePushToken).toHaveBeenCalledTimes(registrations);
  expect(refreshPermissionsHealth).toHaveBeenCalledTimes(healthChecks);
});

const untouched = () =>
  aSnapshot({
    spaceName: 'My space',
    members: [aMember({ name: ' you ' }), aMember({ id: 'you_2', name: 'You', isCurrentUser: false })],
  });

it('speaks another language, and takes the names it gave with it', async () => {
  const updateUserLocale = vi.fn(async () => ({ ok: true as const, status: 200, data: {} }));
  const setNativeLocale = vi.fn(async () => {});
  const { store, services, saved } = await createTestStore(untouched(), {
    state: { authMode: 'authenticated', session: aSession() },
    server: { updateUserLocale },
    notifications: { setNativeLocale },
  });
  const { setLanguage } = store.getState();

  await setLanguage('ru-RU');

  expect(getActiveLocale()).toBe('ru');
  expect(setNativeLocale).toHaveBeenCalledWith('ru');
  expect(updateUserLocale).toHaveBeenCalledWith('access-1', 'ru');
  expect(await services.secureStorage.readPreference('kalvio_language_v1')).toBe('RU');
  const { snapshot, outbox } = await saved('user_anna');
  expect(snapshot).toMatchObject({ language: 'RU', spaceName: 'Моё пространство' });
  expect(snapshot?.members.map(({ name }) => name)).toEqual(['Вы', 'You']);
  expect(outbox).toMatchObject([{ entityType: 'settings', entityId: 'language', operation: 'UPDATE' }]);

  await setLanguage('nonsense');
  expect(store.getState().snapshot).toMatchObject({ language: 'EN', spaceName: 'My space' });
});

it('leaves chosen names alone, and saves nothing before anyone has entered', async () => {
  const family = aSnapshot();
  const { store, saved } = await createTestStore(family, { state: { authMode: 'unauthenticated' } });
  await store.getState().setLanguage('KK');
  expect(store.getState()).toMatchObject({ snapshot: { ...family, language: 'KK' }, outbox: [] });
  expect((await saved()).snapshot).toBeNull();
});
