import { useEffect, useState } from 'react';
import {
  type LayoutChangeEvent,
  ScrollView,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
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
import { useTheme } from '@/design/theme';

/** A text that is this little too wide is cut, not moved. */
const TOLERANCE = 3;
const SLOWEST_SPEED = 15;
const SHORTEST_SLIDE_MS = 2200;
/** Room at the end of each copy, so that rounding never cuts its last letter. */
const COPY_MARGIN = 2;

export interface MarqueeTextProps {
  text: string;
  style?: StyleProp<TextStyle>;
  containerStyle?: StyleProp<ViewStyle>;
  speedPxPerSec?: number;
  /** Pause before each slide. */
  pauseMs?: number;
  /** Blank space between the end of the text and its repeated start. */
  gapPx?: number;
  testID?: string;
}

/** How long the text takes to move by one length and one gap. */
export function slideDuration(distance: number, speedPxPerSec: number): number {
  return Math.max(SHORTEST_SLIDE_MS, Math.round((distance / Math.max(SLOWEST_SPEED, speedPxPerSec)) * 1000));
}

/** A width that follows layout, but neither to nothing nor by a single pixel, which would restart the slide. */
function useSteadyWidth(round: (width: number) => number) {
  const [width, setWidth] = useState(0);
  const follow = (event: LayoutChangeEvent) => {
    const measured = round(event.nativeEvent.layout.width);
    setWidth((held) => (measured > 0 && Math.abs(measured - held) > 1 ? measured : held));
  };
  return [width, follow] as const;
}

/** One line that slides sideways in a loop while it is too wide for its box. */
export function MarqueeText(props: MarqueeTextProps) {
  const { reduceMotion } = useTheme().theme;
  if (!reduceMotion) return <SlidingText {...props} />;
  const { text, style, containerStyle, testID } = props;
  return (
    <View style={containerStyle}>
      <Text numberOfLines={2} style={style} testID={testID}>
        {text}
      </Text>
    </View>
  );
}

function SlidingText({
  text,
  style,
  containerStyle,
  speedPxPerSec = 34,
  pauseMs = 1700,
  gapPx = 42,
  testID,
}: MarqueeTextProps) {
  const [boxWidth, followBox] = useSteadyWidth(Math.floor);
  const [textWidth, followText] = useSteadyWidth(Math.ceil);
  const offset = useSharedValue(0);
  const scrolls = boxWidth > 0 && textWidth > boxWidth + TOLERANCE;

  useEffect(() => {
    offset.set(0);
    if (!scrolls) return;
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
    // Another text of the same width, or another box, starts over as well.
  }, [scrolls, text, boxWidth, textWidth, gapPx, pauseMs, speedPxPerSec, offset]);

  const shifted = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));
  const copy = [style, { width: textWidth + COPY_MARGIN }];

  return (
    <View testID={testID} onLayout={followBox} style={[styles.box, containerStyle]}>
      {/* Inside a row that scrolls, a text is as wide as it wants to be. */}
      <View aria-hidden style={styles.ruler}>
        <ScrollView horizontal scrollEnabled={false}>
          <Text numberOfLines={1} style={style} onLayout={followText}>
            {text}
          </Text>
        </ScrollView>
      </View>
      {scrolls ? (
        <Animated.View
          testID={testID && `${testID}-track`}
          style={[styles.track, { width: 2 * textWidth + gapPx + 8 }, shifted]}
        >
          <Text numberOfLines={1} style={copy}>
            {text}
          </Text>
          <View style={{ width: gapPx }} />
          <Text aria-hidden numberOfLines={1} style={copy}>
            {text}
          </Text>
        </Animated.View>
      ) : (
        <Text numberOfLines={1} style={style}>
          {text}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden', justifyContent: 'center' },
  ruler: { position: 'absolute', opacity: 0, pointerEvents: 'none' },
  track: { flexDirection: 'row' },
});
