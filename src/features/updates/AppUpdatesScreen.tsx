/*
 * Lays out the updates screen and decides which of its cards are shown. The check's state comes
 * from one hook and the steps of a package download from another, which is fed with the offer of
 * the first. Both results go down to the cards as props, so the badge and the status card speak of
 * the same check. Release notes of the installed version fill the place when there is nothing
 * newer to show.
 */
import { router } from 'expo-router';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { appConfig, isDevSandboxHost } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, ReleaseChangelogCard, ScreenHeader, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { getInstalledReleaseNotes } from '@/updates/overTheAir';
import { AppCard } from './AppCard';
import { AutoCheckGroup } from './AutoCheckGroup';
import { StatusCard } from './StatusCard';
import { usePackageUpdate } from './usePackageUpdate';
import { useUpdateCheck } from './useUpdateCheck';

const WIDEST_CONTENT = 640;
/** Keeps the last row clear of the feedback button. */
const SPACE_BELOW = 144;

/** The running version, and the way to a newer one. */
export function AppUpdatesScreen() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  // A tapped notification brings the moment at which it was shown.
  const { ts = '' } = useRouteParams<'ts'>();
  // A changed ts asks for another check, so tapping a new notification works while the screen is
  // already open.
  const updates = useUpdateCheck(ts);
  // With the direct updater switched off, the offer is dropped before anything reads it. A package
  // then counts neither as an update nor as something to download.
  const packageOffer = appConfig.enableDirectApkUpdater ? updates.packageOffer : null;
  // Called even without an offer, since React needs the same hooks in the same order at each
  // drawing.
  const packageSteps = usePackageUpdate(packageOffer);
  const hasUpdate = updates.isOtaReady || packageOffer !== null;
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader title={t('updates.screenTitle')} onBack={() => safeGoBack(router, '/(tabs)/profile')} />
      <ScrollView
        contentContainerStyle={[
          styles.content,
          { gap: spacing.lg, padding: spacing.lg, paddingBottom: SPACE_BELOW },
        ]}
      >
        {isDevSandboxHost() && <SandboxNote />}
        <AppCard
          isChecking={updates.isChecking}
          hasUpdate={hasUpdate}
          isUnknown={updates.error !== null || updates.isUnchecked}
        />
        <StatusCard updates={updates} packageOffer={packageOffer} packageSteps={packageSteps} />
        {!updates.isChecking && !hasUpdate && <InstalledNotes />}
        {!updates.isUnchecked && <AutoCheckGroup />}
      </ScrollView>
    </SafeAreaView>
  );
}

/**
 * A title or one item is enough for the card. Raw notes alone do not bring it up; they are merely
 * handed on as its fallback.
 */
function InstalledNotes() {
  const { t, locale } = useAppTranslation('profile');
  const notes = getInstalledReleaseNotes(locale);
  return notes && (notes.title || notes.items.length > 0) ? (
    <ReleaseChangelogCard
      title={notes.title}
      items={notes.items}
      fallbackNotes={notes.rawNotes}
      headerLabel={t('updates.whatsNewInVersion')}
      badgeLabel={`v${appConfig.appVersion}`}
    />
  ) : null;
}

function SandboxNote() {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  return (
    <Card tone="primarySoft" style={{ gap: spacing.xs }}>
      <Text style={[typography.titleMd, { color: colors.onSurface }]}>{t('updates.devSandboxTitle')}</Text>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
        {t('updates.devSandboxBody')}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { alignSelf: 'center', width: '100%', maxWidth: WIDEST_CONTENT },
});
