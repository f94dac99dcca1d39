import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import { useTheme } from '@/design';

const DIMMED = 0.65;

interface StockRowProps {
  title: string;
  note?: string;
  /** What it holds, at the end of the line. */
  content: ReactNode;
  /** Of the texts, and of the border when something is wrong. */
  color?: string;
  borderColor?: string;
  dimmed?: boolean;
  icon?: 'sys-edit' | 'sys-delete';
  /** Absent for who may not change the stock. */
  onPress: (() => void) | undefined;
}

/** A pack or a batch. Pressing it opens it in the stock sheet. */
export function StockRow({
  title,
  note,
  content,
  color,
  borderColor,
  dimmed = false,
  icon = 'sys-edit',
  onPress,
}: StockRowProps) {
  const { colors, componentSizes, radius, spacing, typography } = useTheme().theme;
  const box = [
    styles.row,
    {
      gap: spacing.sm,
      minHeight: componentSizes.touchMin,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.sm,
      borderRadius: radius.sm,
      borderColor: borderColor ?? colors.outlineVariant,
    },
    dimmed && { opacity: DIMMED },
  ];
  const inner = (
    <>
      <View style={styles.texts}>
        <Text style={[typography.bodyMd, { color: color ?? colors.onSurface }]}>{title}</Text>
        {note && <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{note}</Text>}
      </View>
      {/* A badge by itself would stand at the top. */}
      <View>{content}</View>
      {onPress && <DecorativeIcon name={icon} size={16} color={colors.primary} appearance="glyph" />}
    </>
  );
  if (!onPress) return <View style={box}>{inner}</View>;
  return (
    <PressArea onPress={onPress} style={box}>
      {inner}
    </PressArea>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', borderWidth: 1 },
  texts: { ...restOfRow(100), gap: 2 },
});
