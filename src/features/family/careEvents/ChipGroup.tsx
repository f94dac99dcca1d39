import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { FieldCaption } from '@/components/forms/FieldCaption';
import { useTheme } from '@/design';

/** Chips of which one is chosen, in as many rows as they take. */
export function ChipGroup({ caption, children }: { caption: string; children: ReactNode }) {
  const { spacing } = useTheme().theme;
  return (
    <View role="group" aria-label={caption} style={{ gap: spacing.sm }}>
      <FieldCaption>{caption}</FieldCaption>
      <View style={[styles.rows, { gap: spacing.sm }]}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { flexDirection: 'row', flexWrap: 'wrap' },
});
