import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { Chip } from '../controls/Chip';
import { SidewaysRow } from '../layout/SidewaysRow';

interface ChoiceChipsProps<Value> {
  caption?: string;
  options: readonly { value: Value; label: string }[];
  /** What is chosen may be none of the options. */
  isSelected: (value: Value) => boolean;
  onSelect: (value: Value) => void;
  /** One row that scrolls sideways, in place of as many as it takes. */
  inOneRow?: boolean;
  testID?: string;
}

export function ChoiceChips<Value>({
  caption,
  options,
  isSelected,
  onSelect,
  inOneRow = false,
  testID,
}: ChoiceChipsProps<Value>) {
  const { colors, spacing, typography } = useTheme().theme;
  // Two packs of one medicine may read alike.
  const chips = options.map(({ value, label }, index) => (
    <Chip key={index} label={label} selected={isSelected(value)} onPress={() => onSelect(value)} />
  ));
  return (
    <View testID={testID} style={{ gap: spacing.sm }}>
      {caption && <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{caption}</Text>}
      {inOneRow ? (
        <SidewaysRow contentContainerStyle={[styles.row, { gap: spacing.sm }]}>{chips}</SidewaysRow>
      ) : (
        <View style={[styles.rows, { gap: spacing.sm }]}>{chips}</View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // Room for the shadow of a chosen chip.
  row: { paddingBottom: 4 },
  rows: { flexDirection: 'row', flexWrap: 'wrap' },
});
