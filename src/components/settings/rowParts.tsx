// What the rows of a settings group have in common.
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { type Theme, useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline } from '@/design/useFocusRing';
import { restOfRow, widthOfLongestWord } from '../layout/restOfRow';
import { useLargeText } from '../layout/useLargeText';

export const ROW_SIDE_SPACE = 14;
export const ROW_MIN_HEIGHT = 54;
const LEAST_TEXTS_WIDTH = 124;

/** The divider lies under all that belongs to the row, opened content included. */
export function rowDivider({ colors }: Theme, isLast: boolean): ViewStyle | undefined {
  return isLast ? undefined : { borderBottomWidth: 1, borderBottomColor: colors.outlineVariant };
}

/** Drawn inwards, because the group's card cuts off what reaches out of it. */
export function rowFocusRing({ colors }: Theme, focused: boolean): ViewStyle {
  return focused ? { ...ringOutline(colors), outlineOffset: -2 } : noBrowserRing;
}

interface SettingsRowTextsProps {
  title: string;
  subtitle?: string;
  /** The row's values, or its small button. */
  children?: ReactNode;
}

/** The texts of a row, with its values at the end of the line, or below them where they would leave too little. */
export function SettingsRowTexts({ title, subtitle, children }: SettingsRowTextsProps) {
  const { colors, typography } = useTheme().theme;
  const largeText = useLargeText();
  const leastWidth = Math.max(LEAST_TEXTS_WIDTH, widthOfLongestWord(title, typography.titleSm));
  return (
    <View style={styles.textsAndValues}>
      <View style={[styles.texts, restOfRow(leastWidth), largeText && styles.wholeLine]}>
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>{title}</Text>
        {subtitle ? (
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{subtitle}</Text>
        ) : null}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  textsAndValues: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 8,
    rowGap: 4,
  },
  texts: { gap: 1 },
  wholeLine: { flexBasis: '100%' },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: ROW_MIN_HEIGHT,
    paddingHorizontal: ROW_SIDE_SPACE,
    paddingVertical: 10,
  },
});

/** The line of a row that is always there: tile and texts at the start, the rest at the end. */
export const rowLine = styles.line;
