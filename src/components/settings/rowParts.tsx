// What the rows of a settings group have in common.
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { type Theme, useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline } from '@/design/useFocusRing';
import { useLargeText } from '../layout/useLargeText';

export const ROW_SIDE_SPACE = 14;
export const ROW_MIN_HEIGHT = 54;
/** Russian and Kazakh titles often need the second. */
const TITLE_LINES = 2;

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
  subtitleLines: number;
  /** With large letters, the row's values come here from its end. */
  below?: ReactNode;
}

export function SettingsRowTexts({ title, subtitle, subtitleLines, below }: SettingsRowTextsProps) {
  const { colors, typography } = useTheme().theme;
  const largeText = useLargeText();
  return (
    <View style={styles.texts}>
      <Text
        numberOfLines={largeText ? undefined : TITLE_LINES}
        style={[typography.titleSm, { color: colors.onSurface }]}
      >
        {title}
      </Text>
      {subtitle ? (
        <Text
          numberOfLines={largeText ? undefined : subtitleLines}
          style={[typography.bodySm, { color: colors.onSurfaceVariant }]}
        >
          {subtitle}
        </Text>
      ) : null}
      {below}
    </View>
  );
}

const styles = StyleSheet.create({
  texts: { flex: 1, minWidth: 0, gap: 1 },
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
