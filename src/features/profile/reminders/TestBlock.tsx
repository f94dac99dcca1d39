/*
 * Lays out an icon, a title with an optional badge, a subtitle and, below them, whatever the
 * caller puts in. It holds no state and runs no test: the buttons, their handlers and the results
 * come in as children.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { ROW_SIDE_SPACE, rowDivider } from '@/components/settings/rowParts';
import { Badge, SettingsIconTile, useTheme } from '@/design';

interface TestBlockProps {
  icon: string;
  /**
   * Colours the icon tile and the badge alike, so the two can't tell different states.
   */
  tone: 'primary' | 'success' | 'warning' | 'error';
  title: string;
  subtitle: string;
  badgeLabel?: string;
  /** Buttons, and what came of them. */
  children?: ReactNode;
}

/** A part of a settings group in which something is tried out. */
export function TestBlock({ icon, tone, title, subtitle, badgeLabel, children }: TestBlockProps) {
  const { theme } = useTheme();
  const { colors, spacing, typography } = theme;
  // The divider style comes first, so the padding of the block wins where both set one.
  return (
    <View style={[rowDivider(theme, false), styles.block, { gap: spacing.md }]}>
      <View style={[styles.line, { gap: spacing.md }]}>
        <SettingsIconTile icon={icon} tone={tone} />
        <View style={styles.texts}>
          <View style={[styles.line, { gap: spacing.sm }]}>
            <Text style={[typography.titleSm, styles.texts, { color: colors.onSurface }]}>{title}</Text>
            {badgeLabel && <Badge label={badgeLabel} tone={tone} />}
          </View>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{subtitle}</Text>
        </View>
      </View>
      {children}
    </View>
  );
}

/**
 * The title uses texts as well as the column around it: its flex takes up the free width and moves
 * the badge to the end of the line.
 */
const styles = StyleSheet.create({
  block: { padding: ROW_SIDE_SPACE },
  line: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 1 },
});
