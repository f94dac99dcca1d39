import { Children, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { FieldRow } from './FieldRow';

/** A field that is narrower cuts what is typed into it. */
const LEAST_FIELD_WIDTH = 136;

/** Two short fields side by side; with large letters one under the other. */
export function FieldPair({ children }: { children: ReactNode }) {
  const { spacing } = useTheme().theme;
  const { fontScale } = useWindowDimensions();
  return (
    <FieldRow style={[styles.pair, { columnGap: spacing.md, rowGap: spacing.lg }]}>
      {Children.map(children, (field) => (
        <View style={[styles.field, { flexBasis: LEAST_FIELD_WIDTH * fontScale }]}>{field}</View>
      ))}
    </FieldRow>
  );
}

const styles = StyleSheet.create({
  pair: { flexWrap: 'wrap' },
  field: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
});
