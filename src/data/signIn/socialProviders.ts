import { buildSettings } from '@/core/appConfig';
import type { SocialProviderConfig } from '@/data/server/types';

/** The providers as this build knows them. The account server's own description of one comes first. */
export const BUILT_IN_SOCIAL_PROVIDERS = {
  yandex: {
    id: 'yandex',
    displayName: 'Yandex ID',
    configured: true,
    status: 'ready',
    clientId: buildSettings.yandexClientId,
    authorizeUrl: buildSettings.yandexAuthorizeUrl,
    redirectUri: `${buildSettings.webOrigin}/v1/auth/social/yandex/callback`,
    scope: 'login:email login:info',
  },
  vk: {
    id: 'vk',
    displayName: 'VK ID',
    configured: true,
    status: 'ready',
    clientId: buildSettings.vkClientId,
    authorizeUrl: buildSettings.vkAuthorizeUrl,
    redirectUri: `vk${buildSettings.vkClientId}://${buildSettings.vkRedirectHost}/blank.html`,
    scope: 'vkid.personal_info email',
  },
} satisfies Record<string, SocialProviderConfig>;

/** What makes each provider ask which account is meant, instead of taking the last one. */
const ACCOUNT_CHOICE: Readonly<Record<string, string[][]>> = {
  yandex: [['force_confirm', 'yes']],
  vk: [['prompt', 'select_account']],
};

/** The page of the provider where the user agrees (RFC 6749 with RFC 7636). */
export function buildAuthorizeUrl(
  provider: SocialProviderConfig,
  { redirectUri, state, codeChallenge }: { redirectUri: string; state: string; codeChallenge: string },
): string {
  const url = new URL(provider.authorizeUrl);
  const parameters = [
    ['response_type', 'code'],
    ['client_id', provider.clientId],
    ['redirect_uri', redirectUri],
    ['scope', provider.scope],
    ['state', state],
    ['code_challenge', codeChallenge],
    ['code_challenge_method', 'S256'],
    ...(ACCOUNT_CHOICE[provider.id] ?? []),
  ];
  for (const [name, value] of parameters) url.searchParams.set(name, value);
  return url.toString();
}
