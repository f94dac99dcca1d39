import { useState } from 'react';
import { Text } from 'react-native';
import type { Translate } from '@/core/useAppTranslation';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsCollapsibleRow, useTheme } from '@/design';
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

interface Protection {
  badge: string;
  tone: 'primary' | 'success' | 'warning';
  detail: string;
}

function protectionOf(status: StoreSecurityStatus | null, t: Translate<'profile'>): Protection {
  if (!status) {
    return { badge: t('security.badgeCacheLease'), tone: 'primary', detail: t('security.detailWebLease') };
  }
  if (status.isolatedSandbox) {
    return { badge: t('security.badgeDevSandbox'), tone: 'warning', detail: t('security.detailDevSandbox') };
  }
  return {
    badge: 'SQLCipher · Keystore',
    tone: status.encryptedAtRest ? 'success' : 'primary',
    detail: t('security.detailSqlcipher', {
      cipher: status.cipherVersion || 'AES-256',
      backend: 'Android Keystore',
    }),
  };
}
