import { useEffect } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

const SLOWEST_SPEED = 15;
const SHORTEST_SLIDE_MS = 2200;
/** Room at the end of each copy, so that rounding never cuts its last letter. */
const COPY_MARGIN = 2;

/** How long the text takes to move by one length and one gap. */
export function slideDuration(distance: number, speedPxPerSec: number): number {
  return Math.max(SHORTEST_SLIDE_MS, Math.round((distance / Math.max(SLOWEST_SPEED, speedPxPerSec)) * 1000));
}

interface MarqueeTrackProps {
  text: string;
  style: StyleProp<TextStyle>;
  textWidth: number;
  speedPxPerSec: number;
  pauseMs: number;
  gapPx: number;
  testID?: string;
}

/** The moving part of a `MarqueeText`. Most texts fit, and need neither it nor the animation runtime. */
export function MarqueeTrack({
  text,
  style,
  textWidth,
  speedPxPerSec,
  pauseMs,
  gapPx,
  testID,
}: MarqueeTrackProps) {
  const offset = useSharedValue(0);
  useEffect(() => {
    offset.set(0);
    const distance = textWidth + gapPx;
    const duration = slideDuration(distance, speedPxPerSec);
    offset.set(
      withRepeat(
        withSequence(
          withDelay(pauseMs, withTiming(-distance, { duration, easing: Easing.linear })),
          withTiming(0, { duration: 0 }),
        ),
        -1,
        false,
        undefined,
        // The theme has decided about motion, by the setting of this moment.
        ReduceMotion.Never,
      ),
    );
    return () => cancelAnimation(offset);
  }, [textWidth, gapPx, pauseMs, speedPxPerSec, offset]);

  const shifted = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));
  const copy = [style, { width: textWidth + COPY_MARGIN }];

  return (
    <Animated.View testID={testID} style={[styles.track, { width: 2 * textWidth + gapPx + 8 }, shifted]}>
      <Text numberOfLines={1} style={copy}>
        {text}
      </Text>
      <View style={{ width: gapPx }} />
      <Text aria-hidden numberOfLines={1} style={copy}>
        {text}
      </Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ track: { flexDirection: 'row' } });
