import { beforeEach, expect, it, vi } from 'vitest';

const preferences = vi.hoisted(() => new Map<string, string>());
vi.mock('./secureSessionStorage', () => ({
  secureSessionStorage: {
    readPreference: async (key: string) => preferences.get(key) ?? null,
    savePreference: async (key: string, value: string) => void preferences.set(key, value),
  },
}));

const ENTRY = 'pending_email_otp_v1';

/** The module as the app starts with it: nothing in memory. */
async function startApp() {
  vi.resetModules();
  return import('./pendingEmailOtp');
}

beforeEach(() => preferences.clear());

it.each([
  [{}, 600, 30],
  [{ expiresInSeconds: 10, retryAfterSeconds: 0 }, 60, 0],
  [{ expiresInSeconds: 5000, retryAfterSeconds: 900 }, 1800, 600],
  [{ expiresInSeconds: 0, retryAfterSeconds: -1 }, 600, 30],
  [{ expiresInSeconds: null, retryAfterSeconds: null }, 600, 30],
])('takes %j as a code for %d s and a new one after %d s', async (answer, validFor, resendIn) => {
  const { buildPendingOtpState } = await startApp();
  expect(buildPendingOtpState({ email: ' Anna@Example.org ', ...answer, nowMs: 1000 })).toEqual({
    email: 'anna@example.org',
    step: 'otp',
    requestedAtMs: 1000,
    expiresAtMs: 1000 + validFor * 1000,
    resendAvailableAtMs: 1000 + resendIn * 1000,
  });
});

it('comes back after a restart until it expires', async () => {
  const first = await startApp();
  expect(first.buildEmailDraftState('  ')).toBeNull();
  const draft = first.buildEmailDraftState('Anna@example.org', 1000);
  expect(draft).toMatchObject({ email: 'anna@example.org', expiresAtMs: 601_000 });
  if (draft) await first.savePendingEmailOtp(draft);
  expect(first.readPendingEmailOtpSync(2000)).toEqual(draft);

  const second = await startApp();
  expect(second.readPendingEmailOtpSync(2000)).toBeNull();
  expect(await second.readPendingEmailOtp(2000)).toEqual(draft);
  expect(second.readPendingEmailOtpSync(601_000)).toBeNull();
  expect(await second.readPendingEmailOtp(601_000)).toBeNull();
  expect(preferences.get(ENTRY)).toBe('');
});

it.each([
  'no json',
  '[]',
  '{"step":"otp","expiresAtMs":9000}',
  '{"email":"a@b.c","step":"sms","expiresAtMs":9000}',
])('forgets %s', async (text) => {
  preferences.set(ENTRY, text);
  expect(await (await startApp()).readPendingEmailOtp(2000)).toBeNull();
  expect(preferences.get(ENTRY)).toBe('');
});

it('is cleared by a blank address', async () => {
  const { buildPendingOtpState, readPendingEmailOtp, savePendingEmailOtp } = await startApp();
  await savePendingEmailOtp(buildPendingOtpState({ email: 'a@b.c' }));
  await savePendingEmailOtp(buildPendingOtpState({ email: ' ' }));
  expect(await readPendingEmailOtp()).toBeNull();
});

it('keeps what is typed while the entry of an earlier run is read', async () => {
  preferences.set(ENTRY, 'no json');
  const { buildEmailDraftState, readPendingEmailOtp, savePendingEmailOtp } = await startApp();
  const draft = buildEmailDraftState('anna@example.org');
  const reading = readPendingEmailOtp();
  if (draft) await savePendingEmailOtp(draft);
  expect(await reading).toEqual(draft);
  expect(JSON.parse(preferences.get(ENTRY) ?? '')).toEqual(draft);
});
