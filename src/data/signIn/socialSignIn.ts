import { isDevSandboxHost } from '@/core/appConfig';
import { createPkcePair } from '@/core/pkce';
import { tCore } from '@/core/texts';
import type { SocialProviderConfig } from '@/data/server/types';
import { type OAuthCallbackResult, parseOAuthCallbackUrl } from './oauthCallback';
import { runAndroidOAuthSession } from './oauthSession';
import { buildAuthorizeUrl } from './socialProviders';

/**
 * Signs in at a provider, or links its account to the user's: on the device both are the same. Never fails.
 * The code that comes back is worth nothing without the verifier, which only this attempt knows.
 */
export async function startSocialOAuth(
  provider: SocialProviderConfig,
  _mode: 'login' | 'link',
): Promise<OAuthCallbackResult> {
  const { id, displayName, configured, clientId, redirectUri } = provider;
  if (isDevSandboxHost()) {
    // The host has a link scheme of its own, and gets the provider's return.
    return failed(tCore('oauth.devSandboxUnsupported', { ns: 'platform', provider: displayName }));
  }
  if (!configured || !clientId) {
    return failed(tCore('oauth.providerNotConfigured', { ns: 'platform', provider: displayName }));
  }
  try {
    // Nothing is waited for before the browser opens: Safari allows that in the press itself only.
    const pkcePair = createPkcePair();
    const authorizeUrl = pkcePair.then(({ state, codeChallenge }) =>
      buildAuthorizeUrl(provider, { redirectUri, state, codeChallenge }),
    );
    const outcome = await runAndroidOAuthSession(authorizeUrl, id);
    const { state, codeVerifier } = await pkcePair;
    return outcome.kind === 'success'
      ? parseOAuthCallbackUrl(outcome.url, state, id, codeVerifier, redirectUri)
      : outcome;
  } catch (error) {
    const message = error instanceof Error ? error.message : '';
    return failed(message || tCore('oauth.openSystemBrowserFailed', { ns: 'platform' }));
  }
}

function failed(message: string): OAuthCallbackResult {
  return { kind: 'error', message };
}
