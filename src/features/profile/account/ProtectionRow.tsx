/*
 * Draws a collapsible row whose badge, colour and text tell how the stored data is protected. The
 * status comes from the store, and `protectionOf` turns it into those three values, so the
 * component itself makes no choices.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { hasNativeKalvioAlarm } from '@/core/appConfig';
import type { Translate } from '@/core/useAppTranslation';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsCollapsibleRow, useTheme } from '@/design';
import { hasKeystore } from '@/platform/secureStore';
import type { StoreSecurityStatus } from '@/store/storeState';
import { useKalvioStore } from '@/store/useKalvioStore';

/** How the family's data is protected on this device. */
export function ProtectionRow() {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const status = useKalvioStore((state) => state.storageSecurityStatus);
  const [expanded, setExpanded] = useState(false);
  const { badge, tone, detail } = protectionOf(status, t);
  return (
    <SettingsCollapsibleRow
      isLast
      icon="sys-security"
      iconTone={tone}
      title={t('security.dataProtectionTitle')}
      subtitle={t('security.aboutEncryptionSubtitle')}
      badgeLabel={badge}
      badgeTone={tone}
      expanded={expanded}
      onToggle={() => setExpanded(!expanded)}
      testID="account-protection"
    >
      <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{detail}</Text>
    </SettingsCollapsibleRow>
  );
}

/**
 * The tone colours both the icon and the badge; the detail is seen only when the row is expanded.
 */
interface Protection {
  badge: string;
  tone: 'primary' | 'success' | 'warning';
  detail: string;
}

/** The status is null until the database has answered. */
function protectionOf(status: StoreSecurityStatus | null, t: Translate<'profile'>): Protection {
  // Checked first, so that the sandbox warning wins over anything else the status reports.
  if (status?.isolatedSandbox) {
    return { badge: t('security.badgeDevSandbox'), tone: 'warning', detail: t('security.detailDevSandbox') };
  }
  // Success needs a status that reports encryption; null, before the database has answered, gives
  // the neutral `primary`.
  const tone = status?.encryptedAtRest ? 'success' : 'primary';
  // Without a keystore the text is the browser's, whatever the status says.
  if (!hasKeystore) return { badge: t('security.badgeEncrypted'), tone, detail: t('security.detailBrowser') };
  // The cipher's name falls back to `AES-256` while no version is known.
  return {
    badge: 'SQLCipher · Keystore',
    tone,
    // It is the alarm module that encrypts what is to ring.
    detail: t(hasNativeKalvioAlarm() ? 'security.detailSqlcipher' : 'security.detailSqlcipherPlain', {
      cipher: status?.cipherVersion || 'AES-256',
      backend: 'Android Keystore',
    }),
  };
}
