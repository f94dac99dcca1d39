/*
 * Draws the card with the app's icon, name, version and runtime, and a badge for the state of the
 * update check. It holds no state: the three flags come from the screen, while the version and
 * runtime are read from the configuration and the platform.
 */
import { StyleSheet, Text, View } from 'react-native';
import { appConfig, isDevSandboxHost } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, KalvioIcon, useTheme } from '@/design';
import { installer } from '@/platform/installer';

interface AppCardProps {
  isChecking: boolean;
  hasUpdate: boolean;
  /** Nobody knows whether there is something newer. */
  isUnknown: boolean;
}

/** Which app this is, and whether it is the newest. */
export function AppCard({ isChecking, hasUpdate, isUnknown }: AppCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  // The order decides when several flags are set. A running check hides any earlier result, and a
  // known update outranks a failed check. Without an answer there is no badge at all, as the last
  // line would otherwise claim that the app is up to date.
  const badge = () => {
    if (isChecking) return <Badge label={t('updates.badgeChecking')} />;
    if (hasUpdate) return <Badge tone="primary" label={t('updates.badgeUpdateReady')} />;
    if (isUnknown) return null;
    return <Badge tone="success" label={t('updates.badgeUpToDate')} />;
  };
  return (
    <Card style={[styles.card, { gap: spacing.lg }]}>
      <View aria-hidden>
        <KalvioIcon name="app-icon" size={56} />
      </View>
      <View style={[styles.texts, { gap: spacing.xs }]}>
        <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
          Kalvio
        </Text>
        <Text style={[typography.bodyMd, typography.tabular, { color: colors.onSurfaceVariant }]}>
          {t('updates.versionLine', { version: appConfig.appVersion, runtime: runtimeName() })}
        </Text>
        {badge()}
      </View>
    </Card>
  );
}

/**
 * The sandbox is asked about first, so it is named there whatever the installer reports.
 */
function runtimeName(): string {
  if (isDevSandboxHost()) return 'Expo Go';
  return installer.isSupported ? 'Android APK' : 'Web';
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
});
