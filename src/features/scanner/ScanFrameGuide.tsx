import { useEffect } from 'react';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { useTheme } from '@/design';
import { CAMERA_COLORS } from './cameraColors';

const FRAMES = {
  barcode: { width: '76%', height: 138 },
  ocr: { width: '86%', height: 156 },
} as const;
const SWEEP = { duration: 1500, easing: Easing.inOut(Easing.quad), reduceMotion: ReduceMotion.Never };
/** Where the line turns, from the frame's lower and upper edge. */
const LOWER_TURN = 16;
const UPPER_TURN = 8;

interface ScanFrameGuideProps {
  mode: 'barcode' | 'ocr';
  /** Nothing is being looked up. */
  active: boolean;
  /** The medicine of the scanned code has been found. */
  recognized: boolean;
  caption: string;
}

/** Shows over the camera's picture where to hold the package. */
export function ScanFrameGuide({ mode, active, recognized, caption }: ScanFrameGuideProps) {
  const { reduceMotion, typography } = useTheme().theme;
  const frame = FRAMES[mode];
  const color = recognized ? CAMERA_COLORS.found : CAMERA_COLORS.ready;
  return (
    <View style={styles.layer}>
      <View style={[styles.frame, frame]}>
        {CORNERS.map((corner, place) => (
          <View key={place} style={[styles.corner, corner, { borderColor: color }]} />
        ))}
        {active && !recognized && !reduceMotion && <SweepLine key={frame.height} height={frame.height} />}
      </View>
      <View style={styles.caption}>
        <Text style={[typography.labelMd, styles.captionText]}>{caption}</Text>
      </View>
    </View>
  );
}

function SweepLine({ height }: { height: number }) {
  const offset = useSharedValue(0);

  useEffect(() => {
    offset.set(
      withRepeat(
        withSequence(withTiming(height - LOWER_TURN, SWEEP), withTiming(UPPER_TURN, SWEEP)),
        -1,
        false,
        undefined,
        ReduceMotion.Never,
      ),
    );
    return () => cancelAnimation(offset);
  }, [height, offset]);

  const position = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  return <Animated.View style={[styles.line, position]} />;
}

const EDGE = 3.5;
const CURVE = 14;

const CORNERS: readonly ViewStyle[] = [
  { top: 0, left: 0, borderTopWidth: EDGE, borderLeftWidth: EDGE, borderTopLeftRadius: CURVE },
  { top: 0, right: 0, borderTopWidth: EDGE, borderRightWidth: EDGE, borderTopRightRadius: CURVE },
  { bottom: 0, left: 0, borderBottomWidth: EDGE, borderLeftWidth: EDGE, borderBottomLeftRadius: CURVE },
  { bottom: 0, right: 0, borderBottomWidth: EDGE, borderRightWidth: EDGE, borderBottomRightRadius: CURVE },
];

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  frame: { maxWidth: 290 },
  corner: { position: 'absolute', width: 24, height: 24 },
  line: {
    position: 'absolute',
    top: 0,
    left: 12,
    right: 12,
    height: 2.5,
    borderRadius: 2,
    opacity: 0.9,
    backgroundColor: CAMERA_COLORS.ready,
  },
  caption: {
    position: 'absolute',
    bottom: 10,
    maxWidth: '92%',
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 999,
    backgroundColor: CAMERA_COLORS.shade,
  },
  captionText: { color: '#FFFFFF', textAlign: 'center' },
});
