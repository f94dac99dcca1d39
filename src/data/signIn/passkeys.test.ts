import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { getDeviceNames } from '@/platform/device';
import { getKalvioPasskey } from '@/platform/nativeModules';
import {
  createPasskeyCredential,
  defaultPasskeyDeviceLabel,
  getPasskeyAssertion,
  getPasskeySupportInfo,
} from './passkeys';

vi.mock('@/platform/device');
vi.mock('@/platform/nativeModules');

const passkeys = { isSupported: vi.fn(), createPasskey: vi.fn(), getPasskey: vi.fn() };

beforeEach(() => {
  vi.resetAllMocks();
  syncI18nLocale('EN');
  vi.mocked(getKalvioPasskey).mockReturnValue(passkeys);
  vi.mocked(getDeviceNames).mockReturnValue({ brand: 'Acme', model: 'One' });
  passkeys.isSupported.mockResolvedValue(true);
});

it.each([
  [' Acme ', ' One ', 'Acme One'],
  ['acme', 'ACME One', 'ACME One'],
  [null, 'One', 'One'],
  ['Acme', ' ', 'Android · Kalvio'],
])('calls a device of brand %j and model %j "%s"', (brand, model, label) => {
  vi.mocked(getDeviceNames).mockReturnValue({ brand, model });
  expect(defaultPasskeyDeviceLabel()).toBe(label);
});

it('hands options and credential on as they are', async () => {
  const text = '{ "a" :\n1}';
  passkeys.createPasskey.mockImplementation(async (options) => `new ${options}`);
  passkeys.getPasskey.mockImplementation(async (options) => `saved ${options}`);
  expect(await getPasskeySupportInfo()).toEqual({ supported: true, platformLabel: 'Acme One' });
  expect(await createPasskeyCredential(text)).toEqual({ ok: true, credentialJson: `new ${text}` });
  expect(await getPasskeyAssertion(text)).toEqual({ ok: true, credentialJson: `saved ${text}` });
});

it.each([
  [
    'no module',
    () => vi.mocked(getKalvioPasskey).mockReturnValue(null),
    'Mobile device',
    'is not available in this build',
  ],
  ['an old system', () => passkeys.isSupported.mockResolvedValue(false), 'Android', 'Android 9 or higher'],
  [
    'a failing one',
    () => passkeys.isSupported.mockRejectedValue(new Error()),
    'Android',
    'unavailable on this device',
  ],
])('says why there are none with %s, and does not ask for one', async (_, prepare, platformLabel, reason) => {
  prepare();
  const info = await getPasskeySupportInfo();
  expect(info).toEqual({ supported: false, platformLabel, reason: expect.stringContaining(reason) });
  expect(await createPasskeyCredential('{}')).toEqual({ ok: false, unsupported: true, message: info.reason });
  expect(passkeys.createPasskey).not.toHaveBeenCalled();
});

it.each([
  ['PASSKEY_CANCELLED', '', { cancelled: true, message: 'Passkey operation cancelled.' }],
  ['PASSKEY_NO_CREDENTIAL', 'None here', { noCredential: true, message: 'None here' }],
  ['PASSKEY_UNSUPPORTED', '', { unsupported: true, message: 'Passkey is not supported on this device.' }],
  ['E_OTHER', '', { message: 'Passkey operation failed.' }],
  [undefined, 'Broken', { message: 'Broken' }],
])('takes the failure %j with the message %j apart', async (code, message, expected) => {
  passkeys.getPasskey.mockRejectedValue(Object.assign(new Error(message), { code }));
  expect(await getPasskeyAssertion('{}')).toEqual({ ok: false, ...expected });
});
