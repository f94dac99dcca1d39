import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design/theme';

interface SettingsGroupLabelProps {
  title: string;
  /** Drawn at the end of the line, where it keeps its room. */
  trailing?: ReactNode;
}

export function SettingsGroupLabel({ title, trailing }: SettingsGroupLabelProps) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <View style={[styles.line, { gap: spacing.sm }]}>
      <Text
        role="heading"
        aria-level={2}
        style={[typography.labelMd, styles.title, { color: colors.onSurfaceVariant }]}
      >
        {title}
      </Text>
      {trailing}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 6,
  },
  title: { flexShrink: 1, fontWeight: '700', letterSpacing: 0.45, textTransform: 'uppercase' },
});
