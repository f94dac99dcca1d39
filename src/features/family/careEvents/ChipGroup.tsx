import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useBreakpoint, useTheme } from '@/design';
import { FieldCaption } from '../newMember/FieldCaption';

interface ChipGroupProps {
  caption: string;
  /** One row that scrolls sideways, in place of as many as it takes. */
  inOneRow?: boolean;
  children: ReactNode;
}

/** Chips of which one is chosen. */
export function ChipGroup({ caption, inOneRow = false, children }: ChipGroupProps) {
  const { spacing } = useTheme().theme;
  const { isCompact } = useBreakpoint();
  return (
    <View role="group" aria-label={caption} style={{ gap: spacing.sm }}>
      <FieldCaption>{caption}</FieldCaption>
      {inOneRow ? (
        <ScrollView
          horizontal
          // A mouse needs it to scroll sideways.
          showsHorizontalScrollIndicator={!isCompact}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.row, { gap: spacing.sm }]}
        >
          {children}
        </ScrollView>
      ) : (
        <View style={[styles.rows, { gap: spacing.sm }]}>{children}</View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // Room for the shadow of the chosen chip.
  row: { paddingBottom: 4 },
  rows: { flexDirection: 'row', flexWrap: 'wrap' },
});
