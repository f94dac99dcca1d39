/*
 * Plays an OAuth sign-in with PKCE from both sides. The app opens the provider page, whose form
 * leads to the agree route; this stores an agreement under a fresh code and redirects to the
 * callback with that code. The app then sends the code to exchange, which starts a session, or to
 * link, which adds the identity to the signed-in user. Both go through `redeem`, and the
 * `agreements` map joins the browser's half to the app's half.
 */
import { createHash } from 'node:crypto';
import type { SocialProviderConfig } from '@/data/server/types';
import { type JsonObject, readText } from '@/data/wire/readJson';
import { settings } from '../../../settings';
import type { Context } from '../context';
import { addUser, randomId } from '../data';
import { Refusal, type Routes } from '../routing';
import { normalizeEmail } from './emailCodes';
import { callbackPage, providerPage } from './providerPages';

const PROVIDERS = {
  yandex: { displayName: 'Yandex ID', emailDomain: settings.yandexPlaceholderEmailDomain },
  vk: { displayName: 'VK ID', emailDomain: settings.vkPlaceholderEmailDomain },
} as const;

type ProviderId = keyof typeof PROVIDERS;

interface Agreement {
  provider: ProviderId;
  email: string;
  redirectUri: string;
  codeChallenge: string;
}

/** Signing in at a provider, whose part is played by a page of this server. */
export function socialRoutes({ data, origin, signedIn, startSession }: Context): Routes {
  /** By authorization code. */
  const agreements = new Map<string, Agreement>();

  const callbackOf = (provider: string) => `${origin}/v1/auth/social/${provider}/callback`;

  /** Checks what only the device that began can know. A code serves once. */
  function redeem(provider: ProviderId, body: JsonObject): { subject: string; email: string } {
    const code = readText(body.authorizationCode, '');
    const agreement = agreements.get(code);
    // Taken out before the checks, so a failed attempt uses the code up as well.
    agreements.delete(code);
    // This is the S256 method of PKCE: the hash of the verifier must equal the challenge that was
    // given when the sign-in began.
    const challenge = createHash('sha256').update(readText(body.codeVerifier, '')).digest('base64url');
    // The first comparison also covers an unknown code, since undefined equals no provider; that
    // is why the next two can read `agreement` directly.
    if (
      agreement?.provider !== provider ||
      agreement.codeChallenge !== challenge ||
      agreement.redirectUri !== body.redirectUri
    )
      throw new Refusal(400, 'OAUTH_REFUSED', 'The provider does not confirm this sign-in');
    // The provider's one account without an address counts as the same person each time.
    return { email: agreement.email, subject: agreement.email || 'without-email' };
  }

  return {
    'GET /v1/auth/social/providers': () => ({
      providers: Object.entries(PROVIDERS).map(
        ([id, { displayName }]): SocialProviderConfig => ({
          id,
          displayName,
          configured: true,
          status: 'ready',
          clientId: 'stand-in',
          authorizeUrl: `${origin}/provider/${id}`,
          redirectUri: callbackOf(id),
          scope: 'email',
        }),
      ),
    }),

    'GET /provider/:id': ({ path, query }) =>
      providerPage(path.id, PROVIDERS[providerId(path.id)].displayName, query),

    'GET /provider/:id/agree'({ path, query }) {
      const id = providerId(path.id);
      const redirectUri = query.get('redirect_uri') ?? '';
      // Checked before anything is stored or redirected, so a code goes only to this server's own
      // callback for the same provider.
      if (redirectUri !== callbackOf(id)) throw new Refusal(400, 'BAD_REDIRECT', 'Unknown redirect address');
      const target = new URL(redirectUri);
      target.searchParams.set('state', query.get('state') ?? '');
      // Anything but 'yes' counts as a refusal, a missing answer included.
      if (query.get('answer') === 'yes') {
        const code = randomId('code');
        const email = normalizeEmail(query.get('email'));
        agreements.set(code, {
          provider: id,
          email,
          redirectUri,
          codeChallenge: query.get('code_challenge') ?? '',
        });
        target.searchParams.set('code', code);
      } else target.searchParams.set('error', 'access_denied');
      return new Response(null, { status: 302, headers: { Location: target.href } });
    },

    'GET /v1/auth/social/:provider/callback': ({ request }) => callbackPage(new URL(request.url).search),

    'POST /v1/auth/social/:provider/exchange'({ path, body }) {
      const provider = providerId(path.provider);
      const { subject, email } = redeem(provider, body);
      // The order decides who signs in. A linked identity comes first, so a user whose account has
      // another address than the provider reports still reaches his own account. Next comes an
      // account with the same address, and only then a new one. An empty address skips the second
      // step and gives the new account an unverified placeholder address with a random name.
      const user =
        data.users.find(({ identities }) =>
          identities.some((identity) => identity.provider === provider && identity.subject === subject),
        ) ??
        data.users.find((other) => email !== '' && other.email === email) ??
        addUser(data, {
          email: email || `${randomId(provider)}@${PROVIDERS[provider].emailDomain}`,
          emailVerified: email !== '',
        });
      // An account found by its address gains the identity here, so the next sign-in finds it by
      // subject. An identity already held for this provider is not replaced.
      if (!user.identities.some((identity) => identity.provider === provider))
        user.identities.push({ provider, subject, email });
      return startSession(user, body.deviceName);
    },

    'POST /v1/auth/account/social/:provider/link'(call) {
      const { user } = signedIn(call);
      const provider = providerId(call.path.provider);
      // The code is used up before the check for other owners, so a 409 also costs the user his
      // code.
      const identity = { provider, ...redeem(provider, call.body) };
      // The user himself is left out, so linking the same identity again succeeds.
      const isTaken = data.users.some(
        (other) =>
          other !== user &&
          other.identities.some((held) => held.provider === provider && held.subject === identity.subject),
      );
      if (isTaken) throw new Refusal(409, 'SOCIAL_ALREADY_LINKED', 'Another account signs in with it');
      // Replaces an earlier identity of the same provider, so that after linking the user has
      // exactly one for it.
      user.identities = [...user.identities.filter((held) => held.provider !== provider), identity];
    },

    'DELETE /v1/auth/account/social/:provider'(call) {
      const { user } = signedIn(call);
      user.identities = user.identities.filter(({ provider }) => provider !== call.path.provider);
    },
  };
}

function providerId(text: string): ProviderId {
  // These comparisons narrow the text to `ProviderId`, so a new provider must be added here as
  // well as in `PROVIDERS`.
  if (text === 'yandex' || text === 'vk') return text;
  throw new Refusal(404, 'UNKNOWN_PROVIDER', 'There is no such provider');
}
