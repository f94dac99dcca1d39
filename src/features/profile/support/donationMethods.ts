import { appConfig } from '@/core/appConfig';
import type { LocaleCode } from '@/core/languages';
import type { TextKey } from '@/core/textKeys';

export interface DonationMethod {
  id: 'cloudtips' | 'boosty';
  url: string;
  title: TextKey<'profile'>;
  badge: TextKey<'profile'>;
  description: TextKey<'profile'>;
  icon: string;
  accentTone: 'primary' | 'warning';
}

export interface DonationLinks {
  /** The account's own links, which stand in for the build's. */
  cloudTipsUrl?: string;
  boostyUrl?: string;
}

/** Lists the ways to donate, first the one that people of the language can more easily use. */
export function listDonationMethods(
  { cloudTipsUrl, boostyUrl }: DonationLinks,
  locale: LocaleCode,
): DonationMethod[] {
  const cloudTips: DonationMethod = {
    id: 'cloudtips',
    url: cloudTipsUrl?.trim() || appConfig.cloudTipsUrl,
    title: 'supportSheet.cloudTipsTitle',
    badge: 'supportSheet.cloudTipsBadge',
    description: 'supportSheet.cloudTipsDesc',
    icon: 'sys-heart-pulse',
    accentTone: 'primary',
  };
  const boosty: DonationMethod = {
    id: 'boosty',
    url: boostyUrl?.trim() || appConfig.boostyUrl,
    title: 'supportSheet.boostyTitle',
    badge: 'supportSheet.boostyBadge',
    description: 'supportSheet.boostyDesc',
    icon: 'nav-achievements',
    accentTone: 'warning',
  };
  return locale === 'ru' ? [cloudTips, boosty] : [boosty, cloudTips];
}
