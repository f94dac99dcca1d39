import { StyleSheet, Text, View } from 'react-native';
import { restOfRow } from '@/components/layout/restOfRow';
import { useTheme } from '@/design';

/** One fact, its name before it. */
export function FactRow({ label, value }: { label: string; value: string }) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <View style={[styles.row, { gap: spacing.md }]}>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{label}</Text>
      <Text style={[typography.titleSm, styles.value, { color: colors.onSurface }]}>{value}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', justifyContent: 'space-between' },
  value: { ...restOfRow(100), textAlign: 'right' },
});
