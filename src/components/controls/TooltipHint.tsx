/*
 * Shows a help text beside an icon in a tinted box. It is part of the layout and stays visible,
 * with no hover or press needed.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from './DecorativeIcon';

export function TooltipHint({ text }: { text: string }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  return (
    <View
      style={[
        styles.box,
        {
          gap: spacing.sm,
          padding: spacing.md,
          borderRadius: radius.sm,
          backgroundColor: colors.surfaceLow,
        },
      ]}
    >
      <DecorativeIcon name="sys-help" size={18} color={colors.primary} />
      <Text style={[typography.bodyMd, styles.text, { color: colors.onSurfaceVariant }]}>{text}</Text>
    </View>
  );
}

/**
 * Aligned to the top, so that the icon stays beside the first line when the text wraps.
 */
const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'flex-start' },
  text: { flex: 1 },
});
