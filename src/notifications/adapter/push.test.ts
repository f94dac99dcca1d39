import { afterEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { createNotificationAdapter } from '../notificationAdapter';
import { createScriptedDevice } from '../testing/scriptedDevice';

afterEach(() => void syncI18nLocale('en'));

it('makes a pair of channels for each choice of sound and vibration', async () => {
  const { device, channels } = createScriptedDevice();
  const adapter = createNotificationAdapter(device);
  const choose = (sound: 'SYSTEM' | 'SILENT' | 'BELL', vibrationEnabled: boolean) =>
    adapter.configurePushChannels({ sound, vibrationEnabled });

  expect(await choose('SYSTEM', false)).toEqual({
    familyChannelId: 'kalvio_family_system_0_novib_v1',
    updatesChannelId: 'kalvio_updates_system_0_novib_v1',
    soundKey: 'SYSTEM',
  });
  await choose('SILENT', true);
  await choose('BELL', true);
  expect([...channels.values()]).toMatchObject([
    { importance: 'high', sound: 'default', vibrationPattern: null, showOnLockScreen: true },
    { importance: 'default', sound: 'default', vibrationPattern: null, showOnLockScreen: false },
    { id: 'kalvio_family_silent_vib_v1', sound: null, vibrationPattern: [0, 250, 150, 250] },
    { id: 'kalvio_updates_silent_vib_v1', sound: null, vibrationPattern: [0, 180] },
    { name: 'Family reminders', sound: 'kalvio_bell.wav' },
    { name: 'App updates', sound: 'kalvio_bell.wav' },
  ]);
});

it('posts on the channels of the module, and keeps them when it fails later', async () => {
  const configurePushChannels = vi
    .fn()
    .mockResolvedValueOnce({ familyChannelId: 'f', updatesChannelId: 'u' });
  const { device, scheduled, channels } = createScriptedDevice({ configurePushChannels });
  const adapter = createNotificationAdapter(device);
  const choice = { sound: 'KALIMBA', systemSoundUri: 'content://x', vibrationEnabled: true } as const;
  expect(await adapter.configurePushChannels(choice)).toEqual({
    familyChannelId: 'f',
    updatesChannelId: 'u',
    soundKey: 'KALIMBA',
  });
  configurePushChannels.mockRejectedValueOnce(new Error('full'));
  expect(await adapter.configurePushChannels({ ...choice, sound: 'SILENT' })).toBeNull();

  await adapter.sendTestNotification('Test', 'It works');
  expect(scheduled).toMatchObject([{ identifier: 'kalvio_push_test', channelId: 'f', sound: null }]);
  expect([...channels.keys()]).toEqual(['kalvio_app_updates', 'kalvio_family_reminders']);

  configurePushChannels.mockResolvedValueOnce({ familyChannelId: 'only one' });
  expect(await adapter.configurePushChannels(choice)).toMatchObject({
    familyChannelId: 'kalvio_family_kalimba_vib_v1',
  });
});

it('names the channels anew after a language change that the module does not take', async () => {
  const { device, channels } = createScriptedDevice();
  const adapter = createNotificationAdapter(device);
  await adapter.setNativeLocale('en');
  expect(channels.get('kalvio_app_updates')?.name).toBe('App updates');
  syncI18nLocale('ru');
  await adapter.setNativeLocale('ru');
  expect(channels.get('kalvio_app_updates')?.name).toBe('Обновления приложения');
});

it('tells of an update only in the background, and takes that away on the updates screen', async () => {
  const { device, scheduled, receive, presentedIdentifiers } = createScriptedDevice();
  const adapter = createNotificationAdapter(device);
  const update = { title: 'Kalvio 3', body: 'Ready', kind: 'apk-ready' } as const;
  expect(await adapter.sendUpdateNotification(update)).toBe(false);
  device.appState.current = () => 'background';
  expect(await adapter.sendUpdateNotification(update)).toBe(true);
  expect(scheduled).toMatchObject([
    {
      identifier: 'kalvio_update_apk_ready',
      data: { type: 'app_update', kind: 'apk-ready', downloadUrl: '' },
    },
  ]);

  const shown = { title: 'x', body: '', dateMs: null, data: null };
  receive({ ...shown, identifier: 'pushed', channelId: 'kalvio_updates_bell_vib_v1' });
  receive({ ...shown, identifier: 'intake', channelId: null });
  adapter.setForegroundNotificationContext({ pathname: '/today' });
  await vi.waitFor(() => expect(presentedIdentifiers()).toHaveLength(2));
  adapter.setForegroundNotificationContext({ pathname: '/profile/updates' });
  await vi.waitFor(() => expect(presentedIdentifiers()).toEqual(['intake']));
});

const fcm = { token: 'F', platform: 'android', provider: 'fcm' };
const ruStore = { token: 'R', platform: 'rustore', provider: 'rustore' };

it.each([
  ['direct-apk', ' F ', 'R', fcm, []],
  ['rustore', 'F', ' R', ruStore, [ruStore]],
  ['direct-apk', null, 'R', ruStore, [ruStore]],
  ['rustore', 'F', ' ', fcm, [ruStore]],
  ['rustore', null, '', null, [ruStore]],
])(
  'finds the push token of a %s build: %j, %j',
  async (shop, platformToken, ruStoreToken, token, renewed) => {
    const phone = createScriptedDevice();
    phone.device.distributionChannel = shop;
    phone.device.notifications.getDevicePushToken = async () => platformToken;
    phone.device.findRuStorePush = () => ({ getToken: async () => ruStoreToken });
    const adapter = createNotificationAdapter(phone.device);
    expect(await adapter.getDevicePushToken()).toEqual(token);

    const onToken = vi.fn();
    const stop = adapter.subscribePushTokenRefresh(onToken);
    phone.emitNative('KalvioRuStorePushToken', 'R');
    await new Promise((resolve) => setTimeout(resolve));
    expect(onToken.mock.calls.flat()).toEqual(renewed);
    phone.renewToken('F');
    expect(onToken).toHaveBeenLastCalledWith(fcm);
    stop();
    phone.emitNative('KalvioRuStorePushToken', 'R');
    await new Promise((resolve) => setTimeout(resolve));
    expect(onToken).toHaveBeenCalledTimes(renewed.length + 1);
  },
);

it('has no token without the permission, and hands RuStore updates to the app', async () => {
  const phone = createScriptedDevice();
  phone.device.findRuStorePush = () => ({ getToken: async () => 'R' });
  const adapter = createNotificationAdapter(phone.device);
  phone.device.permissions.read = async () => ({ granted: false, status: 'denied', canAskAgain: false });
  expect(await adapter.getDevicePushToken()).toBeNull();

  const onUpdate = vi.fn();
  adapter.subscribeForegroundUpdatePush(onUpdate);
  adapter.subscribePushTokenRefresh(() => {});
  phone.emitNative('KalvioRuStoreUpdatePush', '{"versionCode":"40"}');
  phone.emitNative('KalvioRuStoreUpdatePush', 'no JSON');
  expect(onUpdate.mock.calls).toEqual([[{ versionCode: '40' }]]);
});
