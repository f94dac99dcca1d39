import { StyleSheet, Text, View } from 'react-native';
import { ChoiceTile } from '@/components/forms/ChoiceTile';
import { useTheme } from '@/design';

interface Choice<Value> {
  value: Value;
  label: string;
  note?: string;
}

interface ChoicePairProps<Value> {
  /** What is chosen, for those who do not see it. */
  label: string;
  choices: readonly [Choice<Value>, Choice<Value>];
  selected: Value;
  onSelect: (value: Value) => void;
}

/** Two boxes side by side, of which one is chosen. */
export function ChoicePair<Value extends string | boolean>({
  label,
  choices,
  selected,
  onSelect,
}: ChoicePairProps<Value>) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <View role="radiogroup" aria-label={label} style={[styles.pair, { gap: spacing.sm }]}>
      {choices.map(({ value, label, note }) => {
        const isSelected = value === selected;
        return (
          <ChoiceTile
            key={label}
            label={note ? `${label}, ${note}` : label}
            selected={isSelected}
            onSelect={() => onSelect(value)}
            style={styles.choice}
          >
            <View style={styles.texts}>
              <Text
                style={[
                  typography.labelLg,
                  styles.text,
                  { color: isSelected ? colors.primary : colors.onSurface },
                ]}
              >
                {label}
              </Text>
              {note && (
                <Text style={[typography.labelMd, styles.text, { color: colors.onSurfaceVariant }]}>
                  {note}
                </Text>
              )}
            </View>
          </ChoiceTile>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', alignItems: 'stretch' },
  choice: { flex: 1, minWidth: 0, minHeight: 52 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  text: { textAlign: 'center' },
});
