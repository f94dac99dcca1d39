import type { TextKey } from '@/core/textKeys';
import type { SocialProviderConfig } from '@/data/server/types';
import { BUILT_IN_SOCIAL_PROVIDERS } from '@/data/signIn/socialProviders';

export type ProviderId = keyof typeof BUILT_IN_SOCIAL_PROVIDERS;

/** In the order of their buttons. */
export const PROVIDER_IDS: readonly ProviderId[] = ['yandex', 'vk'];

export const PROVIDER_NAMES: Readonly<Record<ProviderId, TextKey<'auth'>>> = {
  yandex: 'welcome.yandexId',
  vk: 'welcome.vkId',
};

/** The account server may know only one of them, or none. */
export function providerOf(known: readonly SocialProviderConfig[], id: ProviderId): SocialProviderConfig {
  return known.find((provider) => provider.id === id) ?? BUILT_IN_SOCIAL_PROVIDERS[id];
}
