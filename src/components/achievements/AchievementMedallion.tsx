import { type GestureResponderEvent, Pressable, StyleSheet, Text, View } from 'react-native';
import { formatFullDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import type { AchievementDefinition } from '@/domain/members/achievements';
import { Badge } from '../controls/Badge';
import { Medal } from './Medal';
import { useAchievementTexts } from './useAchievementTexts';

interface AchievementMedallionProps {
  definition: AchievementDefinition;
  unlocked: boolean;
  unlockedAtIso?: string | null;
  size?: 'showcase' | 'compact';
  /** Only the compact form reacts to presses. */
  onPress?: (event: GestureResponderEvent) => void;
}

export function AchievementMedallion({ size, ...rest }: AchievementMedallionProps) {
  return size === 'compact' ? <CompactMedallion {...rest} /> : <ShowcaseMedallion {...rest} />;
}

function ShowcaseMedallion({ definition, unlocked, unlockedAtIso }: AchievementMedallionProps) {
  const { colors, radius, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('ui');
  const texts = useAchievementTexts()(definition);

  const status = () => {
    if (!unlocked) return t('gamification.inProgress');
    if (!unlockedAtIso) return t('gamification.unlocked');
    // The calendar day as it was stored, which is the day in UTC.
    const date = formatFullDateLocalized(unlockedAtIso.slice(0, 10), locale);
    return t('gamification.unlockedWithDate', { date });
  };

  return (
    <GlassSurface
      testID={`achievement-card-${definition.id}`}
      depth={unlocked ? 'hero3d' : 'subtle'}
      borderRadius={radius.xl}
      padding={16}
      style={styles.showcase}
    >
      <Medal icon={definition.icon} unlocked={unlocked} size={80} lockSize={24} lockedOpacity={0.32} raised />
      <View style={styles.showcaseTexts}>
        <View style={styles.titleLine}>
          <Text style={[typography.titleMd, { color: colors.onSurface }]}>{texts.title}</Text>
          <Badge label={status()} tone={unlocked ? 'success' : 'neutral'} />
        </View>
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {unlocked ? texts.description : texts.unlockHint}
        </Text>
      </View>
    </GlassSurface>
  );
}

function CompactMedallion({ definition, unlocked, onPress }: AchievementMedallionProps) {
  const { colors, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  const { title } = useAchievementTexts()(definition);

  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={t(unlocked ? 'gamification.unlockedA11y' : 'gamification.lockedA11y', { title })}
      testID={`achievement-compact-${definition.id}`}
      onPress={onPress}
      style={[styles.compact, { borderRadius: radius.lg }, focused ? ringOutline(colors) : noBrowserRing]}
    >
      <GlassSurface
        depth={unlocked ? 'hero3d' : 'subtle'}
        borderRadius={radius.lg}
        padding={10}
        style={[styles.compactSurface, !unlocked && styles.faded]}
      >
        <Medal icon={definition.icon} unlocked={unlocked} size={60} lockSize={20} lockedOpacity={0.34} />
        <Text
          numberOfLines={3}
          style={[
            typography.labelSm,
            styles.compactTitle,
            unlocked
              ? { color: colors.onSurface, fontWeight: '700' }
              : { color: colors.onSurfaceVariant, fontWeight: '500' },
          ]}
        >
          {title}
        </Text>
      </GlassSurface>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  showcase: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 16 },
  // With large letters on a narrow screen the texts go below the medal.
  showcaseTexts: { flexGrow: 1, flexShrink: 1, flexBasis: 160, gap: 4 },
  titleLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  compact: { flex: 1, minWidth: 96 },
  compactSurface: { alignItems: 'center', gap: 6 },
  compactTitle: { textAlign: 'center' },
  faded: { opacity: 0.72 },
});
