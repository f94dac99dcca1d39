import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme';

export interface ProgressBarProps {
  /** What it measures, for a screen reader. */
  label: string;
  /** A fraction; what lies outside 0 to 1 is drawn as empty or full, and what is no number as empty. */
  progress: number;
  tone?: 'primary' | 'success' | 'warning' | 'error';
}

export function ProgressBar({ label, progress, tone = 'primary' }: ProgressBarProps) {
  const { colors, radius } = useTheme().theme;
  const percent = Math.round(Math.min(1, Math.max(0, progress || 0)) * 100);
  return (
    <View
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
      style={[styles.track, { borderRadius: radius.full, backgroundColor: colors.surfaceHigh }]}
    >
      <View
        style={[
          styles.fill,
          {
            width: `${percent}%`,
            borderRadius: radius.full,
            backgroundColor: colors[tone] ?? colors.primary,
          },
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 8, overflow: 'hidden' },
  fill: { height: '100%' },
});
