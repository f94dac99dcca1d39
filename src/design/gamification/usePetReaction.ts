/*
 * Turns a tap into a short reaction: a reacting flag for what is rendered, and animated styles for
 * what moves. Calling react sets the flag, starts three animations side by side and sets a timer
 * that clears the flag. Timer and animations know nothing of each other, so their lengths have to
 * be kept in step by hand.
 */
import { useEffect, useRef, useState } from 'react';
import {
  Easing,
  type EasingFunction,
  type EasingFunctionFactory,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { useTheme } from '../theme';

/**
 * One leg of a movement: from wherever the value is to the target, in milliseconds.
 */
interface Step {
  to: number;
  duration: number;
  easing: EasingFunction | EasingFunctionFactory;
}

/** How a pet moves when it is tapped. All three parts last one second. */
export interface PetMoves {
  /** In degrees. */
  rotation: readonly Step[];
  scale: readonly Step[];
  sparkle: { appear: number; hold: number; vanish: number };
}

const quadOut = Easing.out(Easing.quad);
const quadInOut = Easing.inOut(Easing.quad);
const cubicOut = Easing.out(Easing.cubic);

/**
 * Each part adds up to 1000 ms: 180 + 240 + 220 + 360 for the rotation, 200 + 420 + 380 for the
 * scale, 160 + 560 + 280 for the sparkle. Rotation ends at 0 and scale at 1, so the pet comes to
 * rest upright and at its own size.
 */
export const catMoves: PetMoves = {
  rotation: [
    { to: -6.5, duration: 180, easing: quadOut },
    { to: 5, duration: 240, easing: quadInOut },
    { to: -2.5, duration: 220, easing: quadInOut },
    { to: 0, duration: 360, easing: cubicOut },
  ],
  scale: [
    { to: 1.07, duration: 200, easing: quadOut },
    { to: 1.03, duration: 420, easing: quadInOut },
    { to: 1, duration: 380, easing: cubicOut },
  ],
  sparkle: { appear: 160, hold: 560, vanish: 280 },
};

export const petMoves: PetMoves = {
  rotation: [
    { to: 7, duration: 150, easing: quadOut },
    { to: -6, duration: 200, easing: quadInOut },
    { to: 4.5, duration: 190, easing: quadInOut },
    { to: -2, duration: 180, easing: quadInOut },
    { to: 0, duration: 280, easing: cubicOut },
  ],
  scale: [
    { to: 1.08, duration: 180, easing: quadOut },
    { to: 1.03, duration: 440, easing: quadInOut },
    { to: 1, duration: 380, easing: cubicOut },
  ],
  sparkle: { appear: 150, hold: 580, vanish: 270 },
};

/** The movement ends before the label goes. */
const REACTION_MS = 1020;
/**
 * Used under reduced motion, where no animation has to finish first.
 */
const STILL_REACTION_MS = 950;

/** The theme decides about motion; the runtime would go by the setting that it found when the app started. */
const MOVES_ALWAYS = ReduceMotion.Never;

/**
 * Plays the steps one after another; the first starts from the current value, so a second tap
 * causes no jump.
 */
const play = (steps: readonly Step[]) =>
  withSequence(
    MOVES_ALWAYS,
    ...steps.map(({ to, duration, easing }) => withTiming(to, { duration, easing })),
  );

/** The short reaction of a pet. A tap during it runs on from where the pet is. */
export function usePetReaction(moves: PetMoves) {
  const { reduceMotion } = useTheme().theme;
  const [reacting, setReacting] = useState(false);
  // A ref, since the timer must outlast renders without causing one.
  const resetTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const rotation = useSharedValue(0);
  const scale = useSharedValue(1);
  const sparkle = useSharedValue(0);

  // Without this a timer could still set state after the pet has left the screen.
  useEffect(() => () => clearTimeout(resetTimer.current), []);

  const react = () => {
    // Must come first, or the earlier tap's timer would end the new reaction too soon.
    clearTimeout(resetTimer.current);
    setReacting(true);
    if (reduceMotion) {
      // Assigning plain values also stops an animation that is still running, should the theme
      // have changed in the middle of one.
      rotation.set(0);
      scale.set(1);
      sparkle.set(1);
      resetTimer.current = setTimeout(() => {
        setReacting(false);
        sparkle.set(0);
      }, STILL_REACTION_MS);
      return;
    }
    const { appear, hold, vanish } = moves.sparkle;
    rotation.set(play(moves.rotation));
    scale.set(play(moves.scale));
    // The hold counts from the end of the appearance: for the cat, fading starts at 720 ms and
    // ends at 1000.
    sparkle.set(
      withSequence(
        MOVES_ALWAYS,
        withTiming(1, { duration: appear }),
        withDelay(hold, withTiming(0, { duration: vanish })),
      ),
    );
    resetTimer.current = setTimeout(() => setReacting(false), REACTION_MS);
  };

  const frameStyle = useAnimatedStyle(() => ({
    transform: [{ rotate: `${rotation.get()}deg` }, { scale: scale.get() }],
  }));
  const sparkleStyle = useAnimatedStyle(() => ({ opacity: sparkle.get() }));
  return { reacting, react, frameStyle, sparkleStyle };
}
