/*
 * Draws the portrait in layers: a hidden copy of the happy frame, the framed circle, the sparkle
 * and the label. The caller owns the reaction and passes it in; the reacting flag switches
 * pictures, colours and label through a render, while the animated styles move the frame and the
 * sparkle. A press calls react, which changes that same reaction and so comes back as new props.
 * Without interactive the same content sits in a plain view.
 */
import type { ReactNode } from 'react';
import { type GestureResponderEvent, Image, Pressable, StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { AvatarImage } from '../avatars/avatarImages';
import { KalvioIcon } from '../icons/KalvioIcon';
import { useTheme } from '../theme';
import { noBrowserRing, ringOutline, useFocusRing } from '../useFocusRing';
import type { usePetReaction } from './usePetReaction';

/**
 * Added on all four sides of the box: a pet of size 64 has a box of 72 and takes taps over 80.
 */
const TOUCH_MARGIN = 4;

interface ReactingPetProps {
  name: string;
  reaction: ReturnType<typeof usePetReaction>;
  picture?: AvatarImage | null;
  /** Shown instead of the picture while the pet reacts. */
  happyFrame: AvatarImage | null;
  /** Drawn where there is no picture. */
  fallback?: ReactNode;
  /** The picture fills the circle; otherwise it is drawn whole inside it. */
  fill: boolean;
  reactionLabel: string;
  hint: string;
  /** Begins the test identifiers of the parts. */
  kind: 'cat' | 'pet';
  interactive: boolean;
  size: number;
  testID?: string;
}

/** A round, framed portrait with everything that a tap brings out: frame colours, happy frame, sparkle and label. */
export function ReactingPet({
  name,
  reaction,
  picture,
  happyFrame,
  fallback,
  fill,
  reactionLabel,
  hint,
  kind,
  interactive,
  size,
  testID,
}: ReactingPetProps) {
  const { colors, elevation, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  // Called for a pet that takes no taps too, because hooks must run in the same order on every
  // render.
  const { focused, focusHandlers } = useFocusRing();
  const { reacting, react, frameStyle, sparkleStyle } = reaction;

  // The happy frame wins during a reaction, then the picture. If neither is there, the result is
  // empty and the fallback is drawn.
  const shown = (reacting && happyFrame) || picture;
  // The identifier moves between two images: the hidden copy has it at rest, the visible one
  // during a reaction, so a lookup finds one element at a time.
  const happyTestID = `${kind}-happy-frame-img`;
  // For size 64 the frame is 68 across and the inner circle 62. A filling picture takes all 62; a
  // whole one gets 54, which is 62 less the padding of 4 on both sides.
  const circle = (diameter: number) => ({ width: diameter, height: diameter, borderRadius: diameter / 2 });

  // Built once for both wrappers below, so a pet looks the same with and without taps. Sparkle and
  // label are siblings of the frame because it clips its overflow and would cut them off.
  const content = (
    <>
      {happyFrame && (
        // Loaded before the first tap, so that the swap shows in the same frame.
        <Image
          source={happyFrame}
          fadeDuration={0}
          aria-hidden
          testID={reacting ? undefined : happyTestID}
          style={styles.preloaded}
        />
      )}
      <Animated.View
        style={[
          styles.frame,
          circle(size + 4),
          elevation.md,
          reacting
            ? { backgroundColor: colors.primarySoft, borderColor: colors.primary, borderWidth: 2 }
            : {
                backgroundColor: colors.glass.hero3dFill,
                borderColor: colors.glass.rimLight,
                borderWidth: 1.5,
              },
          frameStyle,
        ]}
      >
        <View
          style={[
            styles.inner,
            circle(size - 2),
            { backgroundColor: colors.surfaceLow, padding: fill ? 0 : 4 },
          ]}
        >
          {shown ? (
            <Image
              source={shown}
              fadeDuration={0}
              aria-label={name}
              resizeMode={fill ? 'cover' : 'contain'}
              testID={reacting && happyFrame ? happyTestID : undefined}
              style={fill ? circle(size - 2) : { width: size - 10, height: size - 10 }}
            />
          ) : (
            fallback
          )}
        </View>
      </Animated.View>
      <Animated.View aria-hidden style={[styles.sparkle, sparkleStyle]}>
        <KalvioIcon name="auto_awesome" size={20} appearance="3d" />
      </Animated.View>
      {reacting && (
        <View style={styles.labelLine}>
          <View
            testID={`${kind}-reaction-badge`}
            style={[
              styles.label,
              {
                backgroundColor: colors.primary,
                borderColor: colors.glass.rimLight,
                borderRadius: radius.full,
              },
            ]}
          >
            <Text
              numberOfLines={1}
              style={[typography.labelSm, styles.labelText, { color: colors.onPrimary }]}
            >
              {reactionLabel}
            </Text>
          </View>
        </View>
      )}
    </>
  );

  // Four larger than the frame, which leaves 2 free on each side.
  const box = [styles.box, { width: size + 8, height: size + 8 }];
  // No press handler is attached here, so a tap is left to whatever surrounds the pet, and nothing
  // in this component starts the reaction.
  if (!interactive) {
    return (
      <View testID={testID} style={box}>
        {content}
      </View>
    );
  }

  const handlePress = (event: GestureResponderEvent) => {
    // The card around the pet must not open.
    event.stopPropagation();
    // Called on every press, also during a reaction; react itself restarts the timer.
    react();
  };
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={t('gamification.petAvatarA11y', { name })}
      accessibilityHint={hint}
      hitSlop={TOUCH_MARGIN}
      onPress={handlePress}
      testID={testID}
      style={[box, { borderRadius: radius.full }, focused ? ringOutline(colors) : noBrowserRing]}
    >
      {content}
    </Pressable>
  );
}

/**
 * The preloaded copy stays mounted at a size of 1 and almost transparent, which keeps it out of
 * sight and, being absolute, out of the layout. The label line reaches 24 beyond the box on both
 * sides; with pointerEvents off, that overhang takes no taps from its neighbours.
 */
const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
  preloaded: { position: 'absolute', width: 1, height: 1, opacity: 0.01 },
  frame: { alignItems: 'center', justifyContent: 'center', padding: 2, overflow: 'hidden' },
  inner: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden', flexShrink: 0 },
  sparkle: { position: 'absolute', top: -4, right: -4, pointerEvents: 'none' },
  // Wider than the pet, for a label that is longer than a small portrait.
  labelLine: {
    position: 'absolute',
    bottom: -6,
    left: -24,
    right: -24,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  label: { borderWidth: 1, paddingHorizontal: 7, paddingVertical: 1 },
  labelText: { fontWeight: '700' },
});
