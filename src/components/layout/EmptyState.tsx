import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { Button } from '../controls/Button';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { Card } from './Card';

export interface EmptyStateProps {
  icon: string;
  title: string;
  description?: string;
  /** The action is shown only together with what it does. */
  actionLabel?: string;
  onAction?: () => void;
}

/** Stands in place of a list that has nothing to show. */
export function EmptyState({ icon, title, description, actionLabel, onAction }: EmptyStateProps) {
  const { colors, elevation, spacing, typography } = useTheme().theme;
  const { glass } = colors;
  return (
    <Card tone="glass" style={[styles.card, { gap: spacing.md, paddingVertical: spacing.xxl }]}>
      <View
        style={[
          styles.tile,
          elevation.md,
          { backgroundColor: glass.hero3dFill, borderColor: glass.rimBorder, borderTopColor: glass.rimLight },
        ]}
      >
        <DecorativeIcon name={icon} size={42} color={colors.primary} active appearance="3d" />
      </View>
      <Text style={[typography.titleLg, styles.text, { color: colors.onSurface }]}>{title}</Text>
      {description ? (
        <Text
          style={[typography.bodyMd, styles.text, styles.description, { color: colors.onSurfaceVariant }]}
        >
          {description}
        </Text>
      ) : null}
      {actionLabel && onAction ? <Button label={actionLabel} onPress={() => onAction()} /> : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center' },
  tile: {
    width: 72,
    height: 72,
    borderRadius: 24,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: { textAlign: 'center' },
  description: { maxWidth: 360 },
});
