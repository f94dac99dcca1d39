import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLargeText } from '@/components/layout/useLargeText';
import { useTheme } from '@/design';

/** Two things of one width side by side; one below the other where the letters are too large for that. */
export function Halves({ children: [first, second] }: { children: [ReactNode, ReactNode] }) {
  const { spacing } = useTheme().theme;
  const largeText = useLargeText();
  const half = !largeText && styles.half;
  return (
    <View style={[!largeText && styles.row, { gap: spacing.sm }]}>
      <View style={half}>{first}</View>
      <View style={half}>{second}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  half: { flex: 1, minWidth: 0 },
});
