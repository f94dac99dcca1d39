import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { computePkceChallengeS256 } from '@/core/pkce';
import { syncI18nLocale } from '@/core/texts';
import type { ForegroundState } from '@/platform/appState/types';
import { BUILT_IN_SOCIAL_PROVIDERS } from './socialProviders';
import { startSocialOAuth } from './socialSignIn';

/** A phone whose browser stays open until the test closes it. */
const phone = vi.hoisted(() => ({
  opened: [] as Promise<string>[],
  links: new Set<(url: string) => void>(),
  states: new Set<(state: ForegroundState) => void>(),
  openInAppBrowser: vi.fn<() => Promise<void>>(),
  open: vi.fn<() => Promise<void>>(),
}));
vi.mock('@/platform/linking', () => ({
  linking: {
    onUrl(listener: (url: string) => void) {
      phone.links.add(listener);
      return () => phone.links.delete(listener);
    },
    openInAppBrowser(url: Promise<string>) {
      phone.opened.push(url);
      return phone.openInAppBrowser();
    },
    open: phone.open,
    completePendingBrowserSession() {},
  },
}));
vi.mock('@/platform/appState', () => ({
  appState: {
    onChange(listener: (state: ForegroundState) => void) {
      phone.states.add(listener);
      return () => phone.states.delete(listener);
    },
  },
}));

const { yandex, vk } = BUILT_IN_SOCIAL_PROVIDERS;

function link(url: string) {
  for (const listener of phone.links) listener(url);
}
function goTo(state: ForegroundState) {
  for (const listener of phone.states) listener(state);
}

/** Starts a sign-in and gives the page that it opens. */
async function begin(provider = yandex) {
  const result = startSocialOAuth(provider, 'login');
  // In the press itself: after any wait, Safari would block the window.
  expect(phone.opened).toHaveLength(1);
  return { result, page: new URL(await phone.opened[0]) };
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  syncI18nLocale('EN');
  phone.opened = [];
  phone.openInAppBrowser.mockReturnValue(new Promise(() => {}));
  phone.open.mockResolvedValue();
});
afterEach(() => {
  vi.useRealTimers();
  expect(phone.links.size + phone.states.size).toBe(0);
});

it('sends the user to the provider and brings back a code that only this attempt can use', async () => {
  const { result, page } = await begin();
  const { state, code_challenge, ...parameters } = Object.fromEntries(page.searchParams);
  expect(parameters).toEqual({
    response_type: 'code',
    client_id: yandex.clientId,
    redirect_uri: 'https://kalvio.example/v1/auth/social/yandex/callback',
    scope: 'login:email login:info',
    code_challenge_method: 'S256',
    force_confirm: 'yes',
  });
  link('kalvio://intake/slot_1');
  link(`${yandex.redirectUri}?code=abc&state=${state}`);
  const completed = await result;
  expect(completed).toMatchObject({
    kind: 'completed',
    authorizationCode: 'abc',
    redirectUri: yandex.redirectUri,
  });
  const verifier = completed.kind === 'completed' ? completed.codeVerifier : '';
  expect(await computePkceChallengeS256(verifier)).toBe(code_challenge);
});

it('does not take the return of another attempt', async () => {
  const { result, page } = await begin(vk);
  expect(page.searchParams.get('prompt')).toBe('select_account');
  link('vk1://vk.example/blank.html?code=theirs&state=theirs');
  expect(await result).toMatchObject({ kind: 'error', message: expect.stringContaining('state mismatch') });
});

it('waits a moment for the link when the user is back, and no longer', async () => {
  const first = await begin();
  goTo('background');
  goTo('active');
  await vi.advanceTimersByTimeAsync(600);
  goTo('inactive');
  await vi.advanceTimersByTimeAsync(5000);
  goTo('active');
  await vi.advanceTimersByTimeAsync(300);
  link(`kalvio://auth/callback?code=1&state=${first.page.searchParams.get('state')}`);
  expect(await first.result).toMatchObject({ kind: 'completed' });

  phone.opened = [];
  const second = await begin();
  goTo('active');
  await vi.advanceTimersByTimeAsync(5000);
  expect(phone.links.size).toBe(1);
  goTo('background');
  goTo('active');
  await vi.advanceTimersByTimeAsync(650);
  expect(await second.result).toEqual({ kind: 'cancelled' });
});

it('ends with the browser, and takes the system’s where the app has none', async () => {
  phone.openInAppBrowser.mockResolvedValueOnce();
  expect(await startSocialOAuth(yandex, 'link')).toEqual({ kind: 'cancelled' });

  phone.openInAppBrowser.mockRejectedValue(new Error('No browser'));
  phone.open.mockRejectedValueOnce(new Error('No app opens it')).mockRejectedValueOnce('no error');
  expect(await startSocialOAuth(yandex, 'link')).toEqual({ kind: 'error', message: 'No app opens it' });
  expect(await startSocialOAuth(yandex, 'link')).toEqual({
    kind: 'error',
    message: 'Could not open the browser to sign in.',
  });
});

it.each([
  [{ configured: false }, 'Provider Yandex ID is not configured on the server.'],
  [{ clientId: '' }, 'Provider Yandex ID is not configured on the server.'],
  [{ authorizeUrl: 'nowhere' }, 'Invalid URL'],
])('opens no page for a provider with %j', async (flaw, message) => {
  expect(await startSocialOAuth({ ...yandex, ...flaw }, 'login')).toEqual({ kind: 'error', message });
  await expect(Promise.any(phone.opened)).rejects.toThrow();
});
