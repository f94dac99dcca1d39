import { afterEach, expect, it, vi } from 'vitest';
import { describePermissions, requestNotificationsAccess } from './permissions';
import type { AlarmCapabilities } from './types';

const granted = { status: 'granted', canAskAgain: true };
const denied = { status: 'denied', canAskAgain: false };
const unsupported = { status: 'unsupported', canAskAgain: false };

const phone: AlarmCapabilities = {
  canScheduleExactAlarms: false,
  canUseFullScreenIntent: false,
  sdkInt: 35,
  supportsSystemSoundPicker: true,
  supportedBuiltInSounds: [],
  notificationsEnabled: true,
  isIgnoringBatteryOptimizations: false,
  canRequestPackageInstalls: true,
  dndActive: true,
  manufacturer: 'Acme',
  disabledChannels: ['kalvio_app_updates'],
};

type Probe = Parameters<typeof describePermissions>[0];

const probe: Probe = {
  notifications: { granted: true, status: 'granted', canAskAgain: true },
  camera: null,
  capabilities: phone,
  isSandbox: false,
  installsPackages: true,
};
const withPhone = (changes: Partial<AlarmCapabilities>) => ({ capabilities: { ...phone, ...changes } });
const withoutModule = {
  notifications: granted,
  fullScreenIntent: unsupported,
  exactAlarms: unsupported,
  batteryOptimization: unsupported,
  installPackages: unsupported,
  disabledChannels: [],
  manufacturer: '',
  dndActive: false,
};

const cases: [string, Partial<Probe>, object][] = [
  [
    'a new phone',
    {},
    {
      notifications: granted,
      camera: { status: 'undetermined', canAskAgain: true },
      fullScreenIntent: denied,
      exactAlarms: denied,
      batteryOptimization: denied,
      installPackages: { status: 'granted', canAskAgain: false },
      disabledChannels: ['kalvio_app_updates'],
      manufacturer: 'Acme',
      sdkInt: 35,
      dndActive: true,
    },
  ],
  ['no alarm module', withPhone({ sdkInt: 0 }), { ...withoutModule, sdkInt: 0 }],
  ['the development host', { isSandbox: true }, withoutModule],
  ['a failed probe', { capabilities: null }, { ...withoutModule, sdkInt: 0 }],
  ['Android 11', withPhone({ sdkInt: 30 }), { fullScreenIntent: granted, exactAlarms: granted }],
  [
    'Android 12, switched off',
    withPhone({ sdkInt: 32, notificationsEnabled: false }),
    { notifications: denied },
  ],
  [
    'Android 13, switched off',
    withPhone({ sdkInt: 33, notificationsEnabled: false }),
    { notifications: { status: 'denied', canAskAgain: true } },
  ],
  [
    'an older module',
    withPhone({ isIgnoringBatteryOptimizations: undefined, canRequestPackageInstalls: undefined }),
    { batteryOptimization: unsupported, installPackages: unsupported },
  ],
  ['a build of the shop', { installsPackages: false }, { installPackages: unsupported }],
];

it.each(cases)('describes the permissions of %s', (_, changes, expected) => {
  expect(describePermissions({ ...probe, ...changes })).toMatchObject(expected);
});

afterEach(() => {
  vi.unstubAllGlobals();
});

it.each([
  ['granted', 'granted', 0, granted],
  ['denied', 'denied', 0, denied],
  ['default', 'granted', 1, granted],
  ['default', 'denied', 1, denied],
  ['default', 'default', 1, { status: 'undetermined', canAskAgain: true }],
])('asks for notifications only where that can help: %s, then %s', async (before, after, requests, item) => {
  const system = {
    permission: before,
    requestPermission: vi.fn(async () => {
      system.permission = after;
    }),
  };
  vi.stubGlobal('Notification', system);
  expect(await requestNotificationsAccess()).toEqual(item);
  expect(system.requestPermission).toHaveBeenCalledTimes(requests);
});
