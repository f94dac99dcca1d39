import { buildSettings } from '@/core/appConfig';
import { tCore } from '@/core/texts';

/** How a sign-in at a provider ended. The account server turns a code into a session, or links the account. */
export type OAuthCallbackResult =
  | {
      kind: 'completed';
      provider: string;
      authorizationCode: string;
      codeVerifier: string;
      redirectUri: string;
      /** Empty when the provider gave none. */
      deviceId: string;
      state: string;
    }
  | { kind: 'cancelled' }
  | { kind: 'error'; message: string };

/** VK ID returns to the scheme of a client id; the app takes any, for the account server may name another. */
const VK_RETURN = new RegExp(
  `^vk\\d+://(?:${[buildSettings.vkRedirectHost, buildSettings.vkSecondRedirectHost].map(quote).join('|')})/blank\\.html(?=[?#]|$)`,
  'i',
);

/** Tells whether a link that reaches the app is a return from this provider. */
export function isMatchingOAuthCallbackUrl(url: string, providerId: string): boolean {
  const { linkScheme, webOrigin, makerOrigin } = buildSettings;
  const callback = `/v1/auth/social/${providerId}/callback`;
  const beginnings = [`${linkScheme}://auth/`, `${webOrigin}${callback}`, `${makerOrigin}${callback}`];
  const address = url.toLowerCase();
  return (
    beginnings.some((beginning) => address.startsWith(beginning.toLowerCase())) ||
    (providerId === 'vk' && VK_RETURN.test(url))
  );
}

/**
 * Reads a return from a provider. Any app and any page can send such a link, so a code counts only with the
 * state of this very attempt.
 */
export function parseOAuthCallbackUrl(
  url: string,
  expectedState: string,
  providerId: string,
  codeVerifier: string,
  redirectUri: string,
): OAuthCallbackResult {
  let address: URL;
  try {
    address = new URL(url);
  } catch {
    return failed(tCore('oauth.parseCallbackFailed', { ns: 'platform' }));
  }
  const fragment = new URLSearchParams(address.hash.slice(1));
  const read = (name: string) => (address.searchParams.get(name) ?? fragment.get(name) ?? '').trim();

  const error = read('error');
  if (error === 'access_denied' || error === 'cancelled') return { kind: 'cancelled' };
  if (error) {
    return failed(read('error_description') || tCore('oauth.providerError', { ns: 'platform', error }));
  }
  const authorizationCode = read('code');
  if (!authorizationCode) return failed(tCore('oauth.missingCode', { ns: 'platform' }));
  const state = read('state');
  if (!state || state !== expectedState) return failed(tCore('oauth.stateMismatch', { ns: 'platform' }));
  return {
    kind: 'completed',
    provider: providerId,
    authorizationCode,
    codeVerifier,
    redirectUri,
    deviceId: read('device_id'),
    state,
  };
}

function failed(message: string): OAuthCallbackResult {
  return { kind: 'error', message };
}

function quote(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
}
