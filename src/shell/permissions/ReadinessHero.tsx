/*
 * Heads the permissions page with an icon, a title, a message and, where alarms are possible, a
 * progress bar. Two things choose the texts: whether the permissions are ready, and how far
 * reminders can reach on this device. The reach is asked for on each render, while the figures
 * come finished from the caller.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { ProgressBar } from '@/components/controls/ProgressBar';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import { reminderReach } from '@/notifications/reminderReach';
import type { Readiness } from './readiness';

interface ReadinessHeroProps {
  readiness: Readiness;
  /**
   * Matters only while something is missing: once the page is ready, the ready title wins.
   */
  resetAfterUpdate: boolean;
}

export function ReadinessHero({ readiness, resetAfterUpdate }: ReadinessHeroProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  // The percentage is a whole number from 0 to 100, and the bar takes a fraction: 2 of 3 prints as
  // 67% and fills to 0.67. A total of 0 is hidden, since "0 / 0 (100%)" would tell nothing.
  const { isReady, readyCount, totalCount, percent } = readiness;
  const reach = reminderReach();
  // Without alarms, no permission makes reminders "fully protected": the page says what they can do instead.
  const hasAlarms = reach === 'alarms';
  // Any reach other than 'alarms' becomes part of a text key, so a new one needs its own title and
  // message under permissions.reach. The "as const" keeps the key's literal type, which t needs to
  // check it. Without alarms, an unready page keeps its usual title, but the message comes from
  // the reach either way.
  const readyTitle = hasAlarms ? 'hero.titleReady' : (`reach.${reach}.title` as const);
  const unreadyTitle = resetAfterUpdate ? 'hero.titleAfterUpdate' : 'hero.titleSetup';
  const alarmsSubtitle = isReady ? 'hero.subtitleReady' : 'hero.subtitleSetup';
  const readyIcon = hasAlarms ? 'status-taken' : 'nav-notifications';
  return (
    <GlassSurface depth="hero3d" borderRadius={radius.xl} padding={spacing.xl} style={{ gap: spacing.lg }}>
      <View style={[styles.introduction, { gap: spacing.lg }]}>
        <DecorativeIcon name={isReady ? readyIcon : 'sys-security'} size={44} color={colors.primary} />
        <View style={[styles.texts, { gap: spacing.xs }]}>
          <Text role="heading" aria-level={2} style={[typography.headlineSm, { color: colors.onSurface }]}>
            {t(`permissions.${isReady ? readyTitle : unreadyTitle}`)}
          </Text>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {t(hasAlarms ? `permissions.${alarmsSubtitle}` : `permissions.reach.${reach}.message`)}
          </Text>
        </View>
      </View>
      {hasAlarms && totalCount > 0 && (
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
  introduction: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start' },
  texts: restOfRow(150),
  figures: { flexDirection: 'row', alignItems: 'center' },
});
