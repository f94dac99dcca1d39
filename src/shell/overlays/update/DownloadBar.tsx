import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useTheme } from '@/design/theme';

/** An empty bar shows a sliver: something has begun. */
const LEAST_FILL = 0.02;

interface DownloadBarProps {
  progress: SharedValue<number>;
  height: number;
}

export function DownloadBar({ progress, height }: DownloadBarProps) {
  const { colors, radius } = useTheme().theme;
  const filled = useAnimatedStyle(() => ({
    width: `${Math.round(Math.max(LEAST_FILL, Math.min(1, progress.get())) * 100)}%`,
  }));
  const round = { height, borderRadius: radius.full };
  return (
    <View style={[styles.track, round, { backgroundColor: colors.surfaceHigh }]}>
      <Animated.View style={[round, { backgroundColor: colors.primary }, filled]} />
    </View>
  );
}

const styles = StyleSheet.create({ track: { alignSelf: 'stretch', overflow: 'hidden' } });
