import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTheme } from '@/design/theme';

const WIDE = 960;
/** Of both columns together, where the screen names no other width. */
export const WIDEST_PAGE = 1140;

interface TwoColumnsProps {
  left: ReactNode;
  right: ReactNode;
  /** The greatest width of the whole, with the columns one below the other and side by side. */
  narrowest?: number;
  widest?: number;
}

/** A page in two halves, which stand side by side where the window has room for them. */
export function TwoColumns({ left, right, narrowest = 680, widest = WIDEST_PAGE }: TwoColumnsProps) {
  const { spacing } = useTheme().theme;
  const isWide = useWindowDimensions().width >= WIDE;
  const column = [isWide && styles.half, { gap: spacing.lg }];
  return (
    <View
      style={[
        styles.page,
        { maxWidth: isWide ? widest : narrowest, gap: spacing.lg },
        isWide && styles.sideBySide,
      ]}
    >
      <View style={column}>{left}</View>
      <View style={column}>{right}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { width: '100%', alignSelf: 'center' },
  sideBySide: { flexDirection: 'row', alignItems: 'flex-start' },
  half: { flex: 1, minWidth: 0 },
});
