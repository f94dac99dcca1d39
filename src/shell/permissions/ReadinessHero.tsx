import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { ProgressBar } from '@/components/controls/ProgressBar';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import type { Readiness } from './readiness';

interface ReadinessHeroProps {
  readiness: Readiness;
  resetAfterUpdate: boolean;
}

export function ReadinessHero({ readiness, resetAfterUpdate }: ReadinessHeroProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const { isReady, readyCount, totalCount, percent } = readiness;
  const unreadyTitle = resetAfterUpdate ? 'titleAfterUpdate' : 'titleSetup';
  return (
    <GlassSurface depth="hero3d" borderRadius={radius.xl} padding={spacing.xl} style={{ gap: spacing.lg }}>
      <View style={[styles.introduction, { gap: spacing.lg }]}>
        <DecorativeIcon name={isReady ? 'status-taken' : 'sys-security'} size={44} color={colors.primary} />
        <View style={[styles.texts, { gap: spacing.xs }]}>
          <Text role="heading" aria-level={2} style={[typography.headlineSm, { color: colors.onSurface }]}>
            {t(`permissions.hero.${isReady ? 'titleReady' : unreadyTitle}`)}
          </Text>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {t(`permissions.hero.${isReady ? 'subtitleReady' : 'subtitleSetup'}`)}
          </Text>
        </View>
      </View>
      {totalCount > 0 && (
        <View style={{ gap: spacing.sm }}>
          <View style={[styles.figures, { gap: spacing.sm }]}>
            <Text style={[typography.labelLg, styles.texts, { color: colors.onSurfaceVariant }]}>
              {t('permissions.hero.readinessLabel')}
            </Text>
            <Text style={[typography.titleSm, typography.tabular, { color: colors.onSurface }]}>
              {`${readyCount} / ${totalCount} (${percent}%)`}
            </Text>
          </View>
          <ProgressBar
            label={t('permissions.hero.readinessLabel')}
            progress={percent / 100}
            tone={isReady ? 'success' : 'primary'}
          />
        </View>
      )}
    </GlassSurface>
  );
}

const styles = StyleSheet.create({
  introduction: { flexDirection: 'row', alignItems: 'flex-start' },
  texts: { flex: 1, minWidth: 0 },
  figures: { flexDirection: 'row', alignItems: 'center' },
});
