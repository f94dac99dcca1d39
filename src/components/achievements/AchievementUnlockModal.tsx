import { useEffect } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import Animated, {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { KalvioIcon } from '@/design/icons/KalvioIcon';
import { useTheme } from '@/design/theme';
import { ACHIEVEMENT_DEFINITIONS } from '@/domain/members/achievements';
import { Badge } from '../controls/Badge';
import { Button } from '../controls/Button';
import { ModalLayer } from '../layout/ModalLayer';
import { useAchievementTexts } from './useAchievementTexts';

interface AchievementUnlockModalProps {
  /** Nothing is shown without one, or for one that is not in the catalogue. */
  achievementId: string | null;
  onClose: () => void;
}

/** Celebrates an achievement that has just been unlocked. */
export function AchievementUnlockModal({ achievementId, onClose }: AchievementUnlockModalProps) {
  const { colors, spacing } = useTheme().theme;
  const textsOf = useAchievementTexts();
  const definition = ACHIEVEMENT_DEFINITIONS.find(({ id }) => id === achievementId);
  const texts = definition && textsOf(definition);
  return (
    <ModalLayer
      visible={definition !== undefined}
      label={texts?.title ?? ''}
      onRequestClose={onClose}
      coversStatusBar
    >
      {definition && texts && (
        // With large letters on a small screen the card is higher than the window.
        <ScrollView
          style={{ backgroundColor: colors.scrim }}
          contentContainerStyle={[styles.backdrop, { padding: spacing.xl }]}
        >
          <UnlockCard icon={definition.icon} {...texts} onClose={onClose} />
        </ScrollView>
      )}
    </ModalLayer>
  );
}

interface UnlockCardProps {
  icon: string;
  title: string;
  description: string;
  onClose: () => void;
}

function UnlockCard({ icon, title, description, onClose }: UnlockCardProps) {
  const { colors, elevation, motion, radius, reduceMotion, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const scale = useSharedValue(1);

  useEffect(() => {
    if (reduceMotion) {
      scale.set(1);
      return;
    }
    scale.set(0.88);
    scale.set(
      withTiming(1, {
        duration: motion.duration.normal,
        easing: Easing.out(Easing.back(1.4)),
        // The theme has decided about motion, by the setting of this moment.
        reduceMotion: ReduceMotion.Never,
      }),
    );
    // Another achievement comes in like the first.
  }, [icon, reduceMotion, motion, scale]);

  const scaled = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return (
    <Animated.View
      // The glass lets a tenth through: what lies behind must not be letters.
      style={[styles.holder, { borderRadius: radius.xxl, backgroundColor: colors.surface }, scaled]}
    >
      <GlassSurface
        testID="achievement-unlock-modal"
        depth="hero3d"
        borderRadius={radius.xxl}
        padding={24}
        style={styles.card}
      >
        <View style={styles.centred}>
          <Badge label={t('gamification.milestoneUnlocked')} tone="success" icon="verified" />
        </View>
        <View aria-hidden style={[styles.icon, elevation.hero3d]}>
          <KalvioIcon name={icon} size={112} appearance="3d" />
        </View>
        <View style={styles.texts}>
          <Text role="heading" style={[typography.headlineMd, styles.text, { color: colors.onSurface }]}>
            {title}
          </Text>
          <Text style={[typography.bodyMd, styles.text, { color: colors.onSurfaceVariant }]}>
            {description}
          </Text>
        </View>
        <Button label={t('gamification.great')} onPress={onClose} fullWidth />
      </GlassSurface>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  backdrop: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  holder: { width: '100%', maxWidth: 400 },
  card: { alignItems: 'center', gap: 16 },
  // A badge stands at the start of its line, which is here as wide as the badge.
  centred: { maxWidth: '100%' },
  icon: { width: 118, height: 118, borderRadius: 59, alignItems: 'center', justifyContent: 'center' },
  texts: { alignSelf: 'stretch', gap: 6 },
  text: { textAlign: 'center' },
});
