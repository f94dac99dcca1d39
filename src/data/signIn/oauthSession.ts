import { tCore } from '@/core/texts';
import { appState } from '@/platform/appState';
import { linking } from '@/platform/linking';
import { isMatchingOAuthCallbackUrl } from './oauthCallback';

export type OAuthSessionOutcome =
  { kind: 'success'; url: string } | { kind: 'cancelled' } | { kind: 'error'; message: string };

/** The return link follows the return to the app, but may be a little slower. */
const LINK_DELAY_MS = 650;

linking.completePendingBrowserSession();

/**
 * Lets the user sign in on the provider's page, until the first of these:
 *
 * 1. the provider's return link reaches the app;
 * 2. the browser says that it was closed;
 * 3. the user is back in the app, and no link follows. Android does not tell when its browser is closed. A
 *    window beside the app does, and may still be in use.
 */
export function runAndroidOAuthSession(
  authorizeUrl: Promise<string>,
  providerId: string,
): Promise<OAuthSessionOutcome> {
  return new Promise((resolve) => {
    let hasLeft = false;
    let returnTimer: ReturnType<typeof setTimeout> | undefined;

    const stopLinks = linking.onUrl((url) => {
      if (isMatchingOAuthCallbackUrl(url, providerId)) settle({ kind: 'success', url });
    });
    const stopAppState = appState.onChange((state) => {
      if (linking.isBrowserBesideApp) return;
      clearTimeout(returnTimer);
      if (state !== 'active') hasLeft = true;
      else if (hasLeft) returnTimer = setTimeout(() => settle({ kind: 'cancelled' }), LINK_DELAY_MS);
    });

    function settle(outcome: OAuthSessionOutcome): void {
      clearTimeout(returnTimer);
      stopLinks();
      stopAppState();
      resolve(outcome);
    }

    function openElsewhere(): void {
      if (linking.isBrowserBesideApp) {
        settle({ kind: 'error', message: tCore('oauth.windowBlocked', { ns: 'platform' }) });
        return;
      }
      authorizeUrl.then(linking.open).catch(fail);
    }

    function fail(error: unknown): void {
      const message = error instanceof Error ? error.message : '';
      settle({ kind: 'error', message: message || tCore('oauth.openBrowserFailed', { ns: 'platform' }) });
    }

    // Before the browser tells that it got no address.
    authorizeUrl.catch(fail);
    linking.openInAppBrowser(authorizeUrl).then(() => settle({ kind: 'cancelled' }), openElsewhere);
  });
}
