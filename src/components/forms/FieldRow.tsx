import { createContext, type ReactNode, use, useEffect, useId, useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme';

type Faults = Readonly<Record<string, string | null>>;

const FaultsOfRow = createContext<((update: (faults: Faults) => Faults) => void) | null>(null);

/**
 * Fields side by side. Their faults stand below the whole row: under one field, a fault would be squeezed into half the
 * width and push the other field out of line.
 */
export function FieldRow({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const { colors, spacing, typography } = useTheme().theme;
  const [faults, setFaults] = useState<Faults>({});
  return (
    <View style={{ gap: spacing.xs }}>
      <View style={[styles.row, style]}>
        <FaultsOfRow value={setFaults}>{children}</FaultsOfRow>
      </View>
      {[...new Set(Object.values(faults))].filter(Boolean).map((fault) => (
        <Text key={fault} role="alert" style={[typography.labelMd, { color: colors.error }]}>
          {fault}
        </Text>
      ))}
    </View>
  );
}

/** Hands a field's fault to the row that it stands in. False outside a row, where the field says it itself. */
export function useFaultInRow(fault: string | null): boolean {
  const setFaults = use(FaultsOfRow);
  const id = useId();
  useEffect(() => {
    if (!fault) return;
    setFaults?.((faults) => ({ ...faults, [id]: fault }));
    return () => setFaults?.((faults) => ({ ...faults, [id]: null }));
  }, [setFaults, id, fault]);
  return setFaults !== null;
}

const styles = StyleSheet.create({
  // A label of two lines beside one of one line: the fields themselves stay on one height.
  row: { flexDirection: 'row', alignItems: 'flex-end' },
});
