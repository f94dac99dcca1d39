import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design';

export interface Fact {
  label: string;
  /** Without one there is no tile. */
  value: string | null | undefined;
  /** Every character of it counts. */
  isCode?: boolean;
}

/** Small figures beside each other. Nothing when none is known. */
export function FactTiles({ facts }: { facts: readonly Fact[] }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const known = facts.filter(({ value }) => value);
  if (known.length === 0) return null;
  return (
    <View style={[styles.row, { gap: spacing.sm }]}>
      {known.map(({ label, value, isCode }) => (
        <View
          key={label}
          style={[
            styles.tile,
            {
              paddingHorizontal: spacing.md,
              paddingVertical: spacing.sm,
              borderRadius: radius.sm,
              backgroundColor: colors.glass.cardSubtleFill,
              borderColor: colors.glass.rimBorder,
            },
          ]}
        >
          <Text style={[typography.labelSm, { color: colors.onSurfaceVariant }]}>{label}</Text>
          <Text style={[isCode ? typography.monoMd : typography.titleSm, { color: colors.onSurface }]}>
            {value}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap' },
  tile: { flexGrow: 1, borderWidth: 1, gap: 2 },
});
