import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design';

/** Two fields side by side, or one below the other where their labels would not fit. */
export function FieldPair({ children }: { children: [ReactNode, ReactNode] }) {
  const { spacing } = useTheme().theme;
  return (
    <View style={[styles.pair, { gap: spacing.md }]}>
      <View style={styles.field}>{children[0]}</View>
      <View style={styles.field}>{children[1]}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end' },
  field: { flexGrow: 1, flexBasis: 140 },
});
