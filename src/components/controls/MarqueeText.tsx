import { useState } from 'react';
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
import { useTheme } from '@/design/theme';
import { MarqueeTrack } from './MarqueeTrack';

/** A text that is this little too wide is cut, not moved. */
const TOLERANCE = 3;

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
      {/* Whole, as the end may say for which eye the drops are. */}
      <Text style={style} testID={testID}>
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
  const scrolls = boxWidth > 0 && textWidth > boxWidth + TOLERANCE;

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
        <MarqueeTrack
          // Another text of the same width, or another box, starts over as well.
          key={`${text} ${boxWidth}`}
          text={text}
          style={style}
          textWidth={textWidth}
          speedPxPerSec={speedPxPerSec}
          pauseMs={pauseMs}
          gapPx={gapPx}
          testID={testID && `${testID}-track`}
        />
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
});
