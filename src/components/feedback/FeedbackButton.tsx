/*
 * Draws a round button that floats over the screen, with a halo pulsing behind it. A layer covers
 * the whole area but lets touches through, so what lies beneath stays usable. Breakpoint and safe
 * area decide the place, the theme's mode picks one of two sets of colours, and reduced motion
 * removes the halo altogether. A press only calls `onPress`; what opens then is the caller's
 * business.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { cubicBezier } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useBreakpoint, useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { ChatSparkIcon } from './feedbackIcons';

/**
 * Half of this is the corner radius of both button and halo, which makes them circles.
 */
const SIZE = 44;

/** The small button in the lower left corner of every screen. */
export function FeedbackButton({ onPress }: { onPress: () => void }) {
  const { colors, elevation, isDark, radius, reduceMotion } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { isCompact } = useBreakpoint();
  // The inset counts only above a minimum. On a compact screen an inset of 34 puts the button 34 +
  // 84 = 118 above the edge, and none puts it at 8 + 84 = 92; on a wider screen no inset gives 16
  // + 12 = 28.
  const { bottom } = useSafeAreaInsets();
  const { focused, focusHandlers } = useFocusRing();
  const look = isDark ? darkLook : lightLook;
  return (
    <View style={styles.layer}>
      <View
        style={[
          styles.place,
          isCompact
            ? { left: 14, bottom: Math.max(bottom, 8) + 84 }
            : { left: 18, bottom: Math.max(bottom, 16) + 12 },
        ]}
      >
        {!reduceMotion && <Animated.View style={[styles.halo, pulse, { backgroundColor: colors.primary }]} />}
        <Pressable
          {...focusHandlers}
          role="button"
          aria-label={t('feedback.fabA11y')}
          testID="feedback-fab-btn"
          onPress={onPress}
          style={({ pressed }) => [
            styles.button,
            elevation.md,
            { backgroundColor: look.fill, borderColor: look.border },
            pressed && styles.pressed,
            focused ? ringOutline(colors) : noBrowserRing,
          ]}
        >
          <LinearGradient
            colors={['#FFFFFF', 'rgba(255, 255, 255, 0)']}
            style={[styles.gloss, { borderRadius: radius.full, opacity: look.gloss }]}
          />
          <ChatSparkIcon size={21} color={colors.primary} />
          <View style={[styles.dot, { backgroundColor: colors.primary, borderColor: look.dotRim }]} />
        </Pressable>
      </View>
    </View>
  );
}

/**
 * `gloss` is the opacity of the white shine at the top, which has to be far weaker on the dark
 * fill than on the light one.
 */
const darkLook = {
  fill: 'rgba(19, 36, 42, 0.88)',
  border: 'rgba(111, 219, 206, 0.42)',
  gloss: 0.14,
  dotRim: '#13242A',
};
const lightLook = {
  fill: 'rgba(255, 255, 255, 0.90)',
  border: 'rgba(0, 106, 100, 0.24)',
  gloss: 0.85,
  dotRim: '#FFFFFF',
};

/*
 * The halo swells for 2,100 ms, easing out by the third power, and shrinks for 700 ms. It has faded to 0.24 at 35 % of
 * its way, which is reached after 10 % of the round; the first curve is the part of the easing up to there.
 */
const START = { opacity: 0.42, transform: [{ scale: 1 }] };
/**
 * The halo passes this point twice, growing and shrinking. Its scale is 35 % of the way from 1 to
 * 1.48: 1 + 0.35 × 0.48 = 1.168.
 */
const FAINT = { opacity: 0.24, transform: [{ scale: 1.168 }] };
/**
 * Growing takes 2,100 of 2,800 ms, hence 75 %. Shrinking is linear and meets FAINT after 65 % of
 * the remaining quarter: 75 + 0.65 × 25 = 91.25. Each timing function holds from its own keyframe
 * to the next, and the round ends on START so that the repeat does not jump.
 */
const pulse = {
  animationName: {
    '0%': { ...START, animationTimingFunction: cubicBezier(1 / 3, 0.382, 2 / 3, 0.713) },
    '10%': { ...FAINT, animationTimingFunction: cubicBezier(1 / 3, 1, 2 / 3, 1) },
    '75%': { opacity: 0, transform: [{ scale: 1.48 }], animationTimingFunction: 'linear' },
    '91.25%': { ...FAINT, animationTimingFunction: 'linear' },
    '100%': START,
  },
  animationDuration: 2800,
  animationIterationCount: 'infinite',
} as const;

/**
 * With `box-none` a view ignores touches itself but leaves them to its children; the halo takes
 * none at all. Gloss and dot are positioned absolutely, so the icon alone is centred.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, zIndex: 90, pointerEvents: 'box-none' },
  place: { position: 'absolute', width: SIZE, height: SIZE, pointerEvents: 'box-none' },
  halo: { ...StyleSheet.absoluteFill, borderRadius: SIZE / 2, pointerEvents: 'none' },
  button: {
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { transform: [{ scale: 0.93 }] },
  gloss: { position: 'absolute', top: 2, left: 8, right: 8, height: 9 },
  dot: { position: 'absolute', top: 6, right: 6, width: 7, height: 7, borderRadius: 3.5, borderWidth: 1.5 },
});
