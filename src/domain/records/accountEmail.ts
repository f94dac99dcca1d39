import { buildSettings } from '@/core/appConfig';

const placeholderDomains = [
  buildSettings.vkPlaceholderEmailDomain,
  buildSettings.yandexPlaceholderEmailDomain,
  'local.invalid',
];

/**
 * Tells whether an account's address is a placeholder, as people get who sign in without one.
 * Such an address is never shown, stored as a contact, matched with a member or made into a name.
 */
export function isSyntheticAccountEmail(address: string | null | undefined): boolean {
  const email = address?.trim().toLowerCase() ?? '';
  return !email || placeholderDomains.some((domain) => email.endsWith(`@${domain.toLowerCase()}`));
}
