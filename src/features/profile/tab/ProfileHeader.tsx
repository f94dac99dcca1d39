import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FittedText } from '@/components/controls/FittedText';
import { PressArea } from '@/components/controls/PressArea';
import { GlassBar } from '@/components/layout/GlassBar';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, useTheme } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { shownSyncStatus } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { syncLook } from './profileStates';

const SMALLEST_TITLE = 0.82;

/** The line above the settings, with the state of the synchronisation. */
export function ProfileHeader({ isSignedIn }: { isSignedIn: boolean }) {
  const { colors, componentSizes, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const insets = useSafeAreaInsets();
  const syncStatus = useKalvioStore(shownSyncStatus);
  const { label, tone, icon } = syncLook(isSignedIn, syncStatus);
  return (
    <GlassBar
      edge="top"
      style={[
        styles.header,
        {
          gap: spacing.md,
          paddingHorizontal: spacing.lg,
          paddingTop: insets.top + spacing.sm,
          paddingBottom: spacing.sm,
        },
      ]}
    >
      <FittedText
        role="heading"
        aria-level={1}
        minimumScale={SMALLEST_TITLE}
        style={[typography.headlineSm, styles.title, { color: colors.onSurface }]}
      >
        {t('main.title')}
      </FittedText>
      <PressArea
        aria-label={`${t('main.syncStatusA11y')}: ${t(label)}`}
        onPress={() => openScreen(syncStatus === 'auth_expired' ? '/(auth)/welcome' : '/profile/security')}
        style={[styles.sync, { minHeight: componentSizes.touchMin, borderRadius: radius.full }]}
      >
        <Badge label={t(label)} tone={tone} icon={icon} />
      </PressArea>
    </GlassBar>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', width: '100%' },
  title: restOfRow(120),
  sync: { justifyContent: 'center', flexShrink: 0 },
});
