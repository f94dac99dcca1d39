import { buildLegalDocumentUrl } from '@/core/appConfig';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroup, SettingsRow } from '@/design';
import { linking } from '@/platform/linking';
import { inBackground } from '@/store/inBackground';

const DOCUMENTS: readonly { title: TextKey<'profile'>; icon: string; path: string }[] = [
  { title: 'main.privacyPolicy', icon: 'sys-security', path: '/privacy' },
  { title: 'main.betaTerms', icon: 'sys-help', path: '/terms' },
  { title: 'main.dataConsent', icon: 'sys-security', path: '/consent' },
  { title: 'main.disclaimer', icon: 'status-attention', path: '/disclaimer' },
  { title: 'main.accountDeletion', icon: 'sys-delete', path: '/delete-account' },
];

/** The documents on the product's web site, in the language of the app. */
export function LegalGroup() {
  const { t, locale } = useAppTranslation('profile');
  const open = (path: string) => inBackground(() => linking.open(buildLegalDocumentUrl(path, locale)));
  return (
    <SettingsGroup title={t('main.legalGroup')}>
      {DOCUMENTS.map(({ title, icon, path }, index) => (
        <SettingsRow
          key={path}
          icon={icon}
          title={t(title)}
          onPress={() => open(path)}
          isLast={index === DOCUMENTS.length - 1}
        />
      ))}
    </SettingsGroup>
  );
}
