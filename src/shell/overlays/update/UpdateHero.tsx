import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { KalvioIcon } from '@/design/icons/KalvioIcon';
import { useTheme } from '@/design/theme';
import type { UpdateMotion } from './useUpdateMotion';

const RING_SIZE = 104;
const DISC_SIZE = 84;

const looks = {
  downloading: { color: 'primary', icon: 'app-icon', iconSize: 56 },
  ready: { color: 'success', icon: 'status-taken', iconSize: 48 },
  error: { color: 'error', icon: 'status-attention', iconSize: 48 },
} as const;

interface UpdateHeroProps {
  status: keyof typeof looks;
  motion: UpdateMotion;
}

/** The dialog's picture in a glowing ring; the title below says the same. */
export function UpdateHero({ status, motion }: UpdateHeroProps) {
  const { colors, elevation } = useTheme().theme;
  const glowing = useAnimatedStyle(() => ({ opacity: motion.glowOpacity.get() }));
  const pulsing = useAnimatedStyle(() => ({ transform: [{ scale: motion.pulseScale.get() }] }));
  const { color, icon, iconSize } = looks[status];
  return (
    <View aria-hidden style={styles.hero}>
      <Animated.View style={[styles.ring, { borderColor: colors[color] }, glowing]} />
      <Animated.View style={[styles.disc, elevation.md, { backgroundColor: colors.surfaceLow }, pulsing]}>
        <KalvioIcon name={icon} size={iconSize} appearance="3d" />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  hero: { width: RING_SIZE, height: RING_SIZE, alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute', inset: 0, borderWidth: 4, borderRadius: RING_SIZE / 2 },
  disc: {
    width: DISC_SIZE,
    height: DISC_SIZE,
    borderRadius: DISC_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
