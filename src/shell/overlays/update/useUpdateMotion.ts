import { useEffect } from 'react';
import {
  cancelAnimation,
  Easing,
  type EasingFunction,
  ReduceMotion,
  type SharedValue,
  useSharedValue,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { useTheme } from '@/design/theme';
import type { ApkDownloadState } from '@/updates/types';

const BEAT_MS = 750;

export interface UpdateMotion {
  /** Scale of the dialog's picture and of the pill's icon. */
  pulseScale: SharedValue<number>;
  /** Opacity of the ring around the dialog's picture. */
  glowOpacity: SharedValue<number>;
  /** What the progress bars are filled to, 0 to 1. */
  barProgress: SharedValue<number>;
}

// The theme has decided about motion, by the setting of this moment.
const reduceMotion = ReduceMotion.Never;

const move = (to: number, duration: number, easing: EasingFunction) =>
  withTiming(to, { duration, easing, reduceMotion });

const swing = (from: number, to: number) => {
  const easing = Easing.inOut(Easing.quad);
  const beat = withSequence(reduceMotion, move(from, BEAT_MS, easing), move(to, BEAT_MS, easing));
  return withRepeat(beat, -1, false, undefined, reduceMotion);
};

/** Pulses during the download, pops once when the package is ready, and moves the bars along with the progress. */
export function useUpdateMotion({ status, progress }: ApkDownloadState): UpdateMotion {
  const { reduceMotion: isStill } = useTheme().theme;
  const pulseScale = useSharedValue(1);
  const glowOpacity = useSharedValue(0.35);
  const barProgress = useSharedValue(progress);

  useEffect(() => {
    if (status === 'downloading' && !isStill) {
      pulseScale.set(swing(1.07, 0.97));
      glowOpacity.set(swing(0.85, 0.28));
    } else if (status === 'ready' && !isStill) {
      const pop = move(1.1, 220, Easing.out(Easing.quad));
      pulseScale.set(withSequence(reduceMotion, pop, move(1, 240, Easing.out(Easing.cubic))));
      glowOpacity.set(move(0.7, 240, Easing.inOut(Easing.quad)));
    } else {
      pulseScale.set(1);
      glowOpacity.set(0.4);
    }
    return () => {
      cancelAnimation(pulseScale);
      cancelAnimation(glowOpacity);
    };
  }, [status, isStill, pulseScale, glowOpacity]);

  useEffect(() => {
    barProgress.set(isStill ? progress : move(progress, 180, Easing.out(Easing.quad)));
  }, [progress, isStill, barProgress]);

  return { pulseScale, glowOpacity, barProgress };
}
