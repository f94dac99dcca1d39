import { Children, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTheme } from '@/design/theme';

/** A field that is narrower cuts what is typed into it. */
const LEAST_FIELD_WIDTH = 136;

/** Two short fields side by side; with large letters one under the other. */
export function FieldPair({ children }: { children: ReactNode }) {
  const { spacing } = useTheme().theme;
  const { fontScale } = useWindowDimensions();
  return (
    <View style={[styles.pair, { columnGap: spacing.md, rowGap: spacing.lg }]}>
      {Children.map(children, (field) => (
        <View style={[styles.field, { flexBasis: LEAST_FIELD_WIDTH * fontScale }]}>{field}</View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // A label of two lines beside one of one line: the fields themselves stay on one height.
  pair: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end' },
  field: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
});
