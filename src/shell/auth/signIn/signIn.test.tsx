/*
 * Runs the sign-in forms with their real hooks, form state and stored pending code, while server
 * calls, provider sign-in, passkeys and the storing of the session are mocked. Time is faked, so
 * countdowns and delayed saving move only when a test advances the clock. Most tests render the
 * forms, press buttons by test id and read the alerts; a few call requestCode directly and check
 * the patch it returns.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { ApiFailure, SessionResponse } from '@/data/server/types';
import { clearPendingEmailOtp, readPendingEmailOtpSync } from '@/data/session/pendingEmailOtp';
import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import { getPasskeyAssertion, getPasskeySupportInfo, offersPasskeys } from '@/data/signIn/passkeys';
import { startSocialOAuth } from '@/data/signIn/socialSignIn';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { Notice } from '../notice';
import { requestCode } from './requestCode';
import { SignInForms } from './SignInForms';

vi.mock('@/data/signIn/socialSignIn');
vi.mock('@/data/signIn/passkeys');

const PENDING = 'pending_email_otp_v1';
const NOW = new Date('2026-03-10T08:00:00Z').getTime();

/**
 * The two shapes of a server answer: a success that carries data, and a refusal whose fields a
 * test can override.
 */
const done = <Data,>(data: Data) => ({ ok: true, status: 200, data }) as const;
const refused = (more: object = {}): ApiFailure => ({
  ok: false,
  kind: 'server',
  status: 429,
  code: '',
  message: 'Not now',
  ...more,
});
const offline: ApiFailure = { ok: false, kind: 'network', message: 'No connection' };
const answer: SessionResponse = {
  user: { id: 'user_anna', email: 'anna@example.com', displayName: 'Anna' },
  accessToken: 'access-1',
  refreshToken: 'refresh-1',
  expiresAtEpochMs: 1,
};

const startEmailOtp = vi.spyOn(kalvioApi, 'startEmailOtp');
const verifyEmailOtp = vi.spyOn(kalvioApi, 'verifyEmailOtp');
const getSocialProviders = vi.spyOn(kalvioApi, 'getSocialProviders');
const exchangeSocialAuth = vi.spyOn(kalvioApi, 'exchangeSocialAuth');
const getPasskeyLoginOptions = vi.spyOn(kalvioApi, 'getPasskeyLoginOptions');
const setAuthenticatedSession = vi.fn();

beforeEach(() => {
  // With the clock held at NOW, expiry times can be compared exactly.
  vi.useFakeTimers({
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    now: NOW,
  });
  // Forgets the calls of the test before; the default answers are set afterwards, and a test may
  // replace them.
  vi.clearAllMocks();
  syncI18nLocale('en');
  startEmailOtp.mockResolvedValue(done({ expiresInSeconds: 600, retryAfterSeconds: 30 }));
  // With no list from the server, the provider buttons fall back on the built-in configuration.
  getSocialProviders.mockResolvedValue(offline);
  useKalvioStore.setState({ setAuthenticatedSession });
});
afterEach(async () => {
  vi.useRealTimers();
  // The form reads the pending state when it opens, so anything left over would leak into the next
  // test.
  await clearPendingEmailOtp();
});

/**
 * Runs the timers that are due and lets pending promises finish, inside act so that React has
 * applied the state changes before the next check. Zero milliseconds is enough for answers that
 * are already resolved.
 */
const settle = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms));
const press = async (id: string) => {
  fireEvent.click(screen.getByTestId(id));
  await settle();
};
const type = (id: string, text: string) =>
  fireEvent.change(screen.getByTestId(id), { target: { value: text } });
const isDisabled = (id: string) => screen.getByTestId(id).getAttribute('aria-disabled') === 'true';
/**
 * The text of a banner is its title and message run together, hence 'Sign-in errorNo connection'
 * without a space.
 */
const alerts = () => screen.queryAllByRole('alert').map(({ textContent }) => textContent);

it('signs in with a code, which is asked for and sent once', async () => {
  // The first check of the code fails for want of a connection, the next one succeeds, so the same
  // code can be sent again.
  verifyEmailOtp.mockResolvedValueOnce(offline).mockResolvedValue(done(answer));
  render(<SignInForms />);
  await settle();
  type('auth-email-input', 'anna');
  await press('auth-send-otp-btn');
  expect(alerts()).toEqual(['Sign-in errorPlease enter a valid email address.']);
  expect(startEmailOtp).not.toHaveBeenCalled();

  type('auth-email-input', ' Anna@Example.com ');
  expect(alerts()).toEqual([]);
  // The second press comes while the first request is still in flight, and must not send another
  // code.
  fireEvent.click(screen.getByTestId('auth-send-otp-btn'));
  await press('auth-send-otp-btn');
  expect(startEmailOtp.mock.calls).toEqual([['anna@example.com', '']]);
  // The server asked for 30 seconds between codes, and none of them have passed.
  expect(isDisabled('auth-resend-otp-btn')).toBe(true);

  // Two digits are not six, so the form refuses without asking the server.
  type('auth-otp-input', 'Your code is 12');
  await press('auth-verify-otp-btn');
  expect(verifyEmailOtp).not.toHaveBeenCalled();
  // A whole message may be pasted: '123-456' gives 123456, and the digits of 2026 are left out.
  type('auth-otp-input', 'Hello! Your code is 123-456. Kalvio, 2026');
  await press('auth-verify-otp-btn');
  expect(alerts()).toContain('Sign-in errorNo connection');
  await press('auth-verify-otp-btn');
  expect(verifyEmailOtp).toHaveBeenLastCalledWith('anna@example.com', '123456', '', 'Kalvio android');
  expect(setAuthenticatedSession).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ userId: 'user_anna', refreshToken: 'refresh-1' }),
  );
  // The pending code is cleared on success, so the next start does not lead back to the code step.
  expect(await secureSessionStorage.readPreference(PENDING)).toBe('');
});

it('says when the device could not keep the session', async () => {
  verifyEmailOtp.mockResolvedValue(done(answer));
  // The server has accepted the code, but storing the session fails; the message of that error has
  // to reach the user.
  setAuthenticatedSession.mockRejectedValueOnce(new Error('The keystore is locked'));
  render(<SignInForms />);
  // The form only looks for an @, so this short address will do.
  type('auth-email-input', 'a@b');
  await press('auth-have-code-btn');
  expect(startEmailOtp).not.toHaveBeenCalled();
  // No code was requested from here, so there is no wait before asking for one.
  expect(isDisabled('auth-resend-otp-btn')).toBe(false);
  type('auth-otp-input', '123456');
  await press('auth-verify-otp-btn');
  expect(alerts()).toContain('Sign-in errorThe keystore is locked');
});

it('counts down, and lets a new code follow one that has expired', async () => {
  render(<SignInForms />);
  type('auth-email-input', 'a@b');
  await press('auth-send-otp-btn');
  // One second is left of the 30 that the server asked for.
  await settle(29_000);
  expect(screen.getByTestId('auth-resend-otp-btn').textContent).toContain('1s');
  await settle(1000);
  expect(isDisabled('auth-resend-otp-btn')).toBe(false);
  // 30 + 570 seconds make the full lifetime of 600. A code counts as expired at that very moment,
  // not just after it.
  await settle(570_000);
  expect(alerts().join()).toContain('Code expired');
  await press('auth-resend-otp-btn');
  expect(alerts().join()).not.toContain('Code expired');
});

it('comes back after a restart: to the code while it is valid, and to an address that was typed', async () => {
  // Writes the stored state directly, as an earlier run of the app would have left it.
  const keep = (state: object) => secureSessionStorage.savePreference(PENDING, JSON.stringify(state));
  // 150 seconds are two and a half minutes, which the notice rounds up to 3.
  await keep({ email: 'a@b', step: 'otp', expiresAtMs: NOW + 150_000, resendAvailableAtMs: 0 });
  const { unmount } = render(<SignInForms />);
  await settle();
  expect(alerts()).toEqual(['InfoVerification code was sent to a@b. Valid for ~3 more min.']);
  await press('auth-change-email-btn');
  type('auth-email-input', 'anna@b');
  // A typed address is saved once typing has paused for 250 ms; unmounting any sooner would cancel
  // the save.
  await settle(250);
  unmount();
  expect(await secureSessionStorage.readPreference(PENDING)).toContain('anna@b');

  render(<SignInForms />);
  // Checked without settling: the address is read synchronously for the first render.
  expect(screen.getByTestId<HTMLInputElement>('auth-email-input').value).toBe('anna@b');
  // An emptied field removes the draft instead of saving an empty one.
  type('auth-email-input', '');
  await settle(250);
  expect(await secureSessionStorage.readPreference(PENDING)).toBe('');
});

it('comes back to a code that was sent while the typed address was about to be kept', async () => {
  render(<SignInForms />);
  await settle();
  type('auth-email-input', 'Anna@Example.com');
  // Saving the code's state takes 300 ms, longer than the 250 ms after which the typed address is
  // kept. The draft's timer therefore fires while the form is still at the address step, and must
  // not replace the newer code step.
  vi.spyOn(secureSessionStorage, 'savePreference').mockImplementationOnce(
    () => new Promise((resolve) => setTimeout(resolve, 300)),
  );
  await press('auth-send-otp-btn');
  await settle(300);
  expect(readPendingEmailOtpSync()).toMatchObject({ email: 'anna@example.com', step: 'otp' });
});

it('leaves alone who has gone on without waiting', async () => {
  // Holds the server's answer back until the test lets it through.
  let arrive = (_: typeof offline) => {};
  verifyEmailOtp.mockReturnValue(
    new Promise((resolve) => {
      arrive = () => resolve(done(answer));
    }),
  );
  const { unmount } = render(<SignInForms />);
  type('auth-email-input', 'a@b');
  await press('auth-have-code-btn');
  type('auth-otp-input', '123456');
  await press('auth-verify-otp-btn');
  // The user leaves before the answer comes. Even a successful one must then not reach the store,
  // because finishing first asks whether the screen is still shown.
  unmount();
  arrive(offline);
  await settle();
  expect(setAuthenticatedSession).not.toHaveBeenCalled();
});

// Each row has a label, the server's answer, the expected seconds until expiry and until the next
// code, and a part of the notice. Stored times are bounded: a lifetime of 3600 becomes 1800 and
// one of 30 becomes 60, while a wait of 900 becomes 600. Missing times become 600 and 30, and so
// does a wait of 0, which counts as none given. The notice keeps the server's own figure, such as
// 900s.
it.each([
  ['an hour', done({ expiresInSeconds: 3600, retryAfterSeconds: 5 }), [1800, 5], 'Valid for 60 min'],
  ['no times', done({}), [600, 30], 'Valid for 10 min'],
  ['no wait', done({ expiresInSeconds: 30, retryAfterSeconds: 0 }), [60, 30], 'Valid for 1 min'],
  ['a code sent before', refused({ retryAfterSeconds: 900 }), [600, 600], 'resend in 900s'],
])('takes over the times of the server: %s', async (_, served, seconds, text) => {
  startEmailOtp.mockResolvedValue(served);
  const change = await requestCode('a@b');
  expect([change.codeExpiresAtMs, change.resendAvailableAtMs]).toEqual(
    seconds.map((after) => NOW + after * 1000),
  );
  expect(render(<Words of={change.info} />).container.textContent).toContain(text);
});

it('does not take a server that is down for one that has sent a code', async () => {
  // A waiting time alone is no proof of a sent code: with status 503 the form gets the server's
  // message and stays where it is.
  startEmailOtp.mockResolvedValue(refused({ status: 503, retryAfterSeconds: 120 }));
  const { error } = await requestCode('a@b');
  expect(render(<Words of={error} />).container.textContent).toBe('Not now');
});

/**
 * A notice needs a translator, which comes from a hook, so it has to be rendered inside a
 * component to be read.
 */
function Words({ of: notice }: { of?: Notice | null }) {
  return notice?.(useAppTranslation('auth').t);
}

it('signs in at a provider, with what the server says of it or else what the build knows', async () => {
  const proof = { authorizationCode: 'c', codeVerifier: 'v', redirectUri: 'r', deviceId: 'd', state: 's' };
  // Three presses, three outcomes: cancelling says nothing, an error is shown, and only the
  // completed one goes on to the server.
  vi.mocked(startSocialOAuth)
    .mockResolvedValueOnce({ kind: 'cancelled' })
    .mockResolvedValueOnce({ kind: 'error', message: 'Broken' })
    .mockResolvedValue({ kind: 'completed', provider: 'vk', ...proof });
  exchangeSocialAuth.mockResolvedValue(done(answer));
  // The server lists one provider and calls it not configured, which disables its button. The
  // other is absent from the list and keeps its built-in configuration.
  const yandex = {
    id: 'yandex',
    displayName: 'Y',
    clientId: '',
    authorizeUrl: '',
    redirectUri: '',
    scope: '',
  };
  getSocialProviders.mockResolvedValue(done({ providers: [{ ...yandex, configured: false }] }));
  render(<SignInForms />);
  await settle();
  expect(isDisabled('social-login-yandex')).toBe(true);

  await press('social-login-vk');
  expect(alerts()).toEqual([]);
  await press('social-login-vk');
  expect(alerts()).toEqual(['Sign-in errorBroken']);
  await press('social-login-vk');
  expect(startSocialOAuth).toHaveBeenLastCalledWith(
    expect.objectContaining({ id: 'vk', configured: true }),
    'login',
  );
  // The provider goes as an argument of its own; the rest of the proof is passed on with the
  // device name added.
  expect(exchangeSocialAuth).toHaveBeenCalledExactlyOnceWith('vk', {
    ...proof,
    deviceName: 'Kalvio android',
  });
  expect(setAuthenticatedSession).toHaveBeenCalledOnce();
});

it('takes a missing passkey for a hint, and backing out for nothing', async () => {
  vi.mocked(offersPasskeys).mockReturnValue(true);
  // The first press ends at this check, so the three assertion results below belong to presses two
  // to four.
  vi.mocked(getPasskeySupportInfo)
    .mockResolvedValueOnce({ supported: false, platformLabel: '', reason: 'No screen lock' })
    .mockResolvedValue({ supported: true, platformLabel: '' });
  getPasskeyLoginOptions.mockResolvedValue(done({ challengeId: 'c', optionsJson: '{}' }));
  vi.mocked(getPasskeyAssertion)
    .mockResolvedValueOnce({ ok: false, noCredential: true, message: '' })
    .mockResolvedValueOnce({ ok: false, cancelled: true, message: 'Cancelled' })
    .mockResolvedValueOnce({ ok: false, message: 'Broken' });
  render(<SignInForms />);
  const said = [];
  for (let presses = 0; presses < 4; presses++) {
    await press('auth-passkey-btn');
    said.push(alerts().join());
  }
  // The third entry is empty because a new attempt clears the hint of the one before, and backing
  // out adds nothing.
  expect(said).toEqual([
    'InfoNo screen lock',
    expect.stringContaining('No saved Kalvio Passkey'),
    '',
    'Sign-in errorBroken',
  ]);
  // No address was typed, and the options are requested all the same.
  expect(getPasskeyLoginOptions).toHaveBeenCalledWith('');
});
