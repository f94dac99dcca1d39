import { StyleSheet, Text, View } from 'react-native';
import { Button, useTheme } from '@/design';

interface SectionTitleProps {
  title: string;
  actionLabel: string;
  onAction: () => void;
}

/** A heading, and the way to add to what stands below it. */
export function SectionTitle({ title, actionLabel, onAction }: SectionTitleProps) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <View style={[styles.line, { gap: spacing.sm }]}>
      <Text
        role="heading"
        aria-level={2}
        style={[typography.titleMd, styles.title, { color: colors.onSurface }]}
      >
        {title}
      </Text>
      <Button size="sm" variant="ghost" label={actionLabel} onPress={() => onAction()} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, minWidth: 0 },
});
