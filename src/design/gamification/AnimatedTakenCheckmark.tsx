import { useEffect } from 'react';
import Animated, {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { KalvioIcon } from '../icons/KalvioIcon';
import { useTheme } from '../theme';

/**
 * The marks that have popped since the app started. The store keeps naming the last mark, and its card is drawn again
 * whenever it scrolls into view.
 */
const playedMarks = new Set<string>();

interface AnimatedTakenCheckmarkProps {
  slotId?: string;
  /** Counts the marks; it is given only to the intake that was marked last. */
  animationNonce?: number;
  size?: number;
}

/** The icon of an intake that was taken. It pops once, when that very intake has just been marked. */
export function AnimatedTakenCheckmark({ slotId, animationNonce, size = 18 }: AnimatedTakenCheckmarkProps) {
  const { reduceMotion } = useTheme().theme;
  const scale = useSharedValue(1);

  useEffect(() => {
    if (!slotId || !animationNonce) return;
    const mark = `${slotId}:${animationNonce}`;
    if (playedMarks.has(mark)) return;
    playedMarks.add(mark);
    if (reduceMotion) {
      scale.set(1);
      return;
    }
    scale.set(0.72);
    scale.set(
      withSequence(
        // The theme has decided about motion, by the setting of this moment.
        ReduceMotion.Never,
        withTiming(1.22, { duration: 135, easing: Easing.out(Easing.back(1.8)) }),
        withTiming(1, { duration: 115, easing: Easing.out(Easing.quad) }),
      ),
    );
  }, [slotId, animationNonce, reduceMotion, scale]);

  const scaled = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return (
    <Animated.View testID={slotId && `taken-check-anim-${slotId}`} style={scaled}>
      <KalvioIcon name="status-taken" size={size} appearance="3d" />
    </Animated.View>
  );
}
