import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from '../controls/DecorativeIcon';

interface TimelineSectionHeaderProps {
  title: string;
  icon?: string;
  countLabel?: string;
  muted?: boolean;
}

export function TimelineSectionHeader({
  title,
  icon,
  countLabel,
  muted = false,
}: TimelineSectionHeaderProps) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <View style={[styles.line, { gap: spacing.sm }]}>
      <View style={[styles.start, { gap: spacing.sm }]}>
        {icon && (
          <DecorativeIcon
            name={icon}
            size={18}
            active
            color={muted ? colors.onSurfaceVariant : colors.primary}
          />
        )}
        <Text
          role="heading"
          aria-level={2}
          style={[
            typography.titleMd,
            styles.title,
            { color: muted ? colors.onSurfaceVariant : colors.onSurface },
          ]}
        >
          {title}
        </Text>
      </View>
      {countLabel ? (
        <Text
          style={[typography.labelMd, typography.tabular, styles.count, { color: colors.onSurfaceVariant }]}
        >
          {countLabel}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingTop: 6,
    paddingBottom: 2,
  },
  start: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
  title: { flexShrink: 1 },
  count: { flexShrink: 0 },
});
