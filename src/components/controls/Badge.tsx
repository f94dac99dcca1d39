import { StyleSheet, Text, View } from 'react-native';
import type { Palette } from '@/design/palettes';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from './DecorativeIcon';

export type BadgeTone = 'neutral' | 'primary' | 'secondary' | 'success' | 'warning' | 'error' | 'info';

export interface BadgeProps {
  label: string;
  tone?: BadgeTone;
  icon?: string;
}

interface ToneColors {
  fill: string;
  content: string;
}

export function badgeColors(tone: BadgeTone, colors: Palette): ToneColors {
  switch (tone) {
    case 'neutral':
      return { fill: colors.glass.denseBadgeFill, content: colors.onSurface };
    case 'primary':
      return { fill: colors.primaryContainer, content: colors.onPrimaryContainer };
    case 'secondary':
      return { fill: colors.secondaryContainer, content: colors.onSecondaryContainer };
    case 'success':
      return { fill: colors.successContainer, content: colors.onSuccessContainer };
    case 'warning':
      return { fill: colors.warningContainer, content: colors.onWarningContainer };
    case 'error':
      return { fill: colors.errorContainer, content: colors.onErrorContainer };
    case 'info':
      return { fill: colors.infoContainer, content: colors.onInfoContainer };
  }
}

export function Badge({ label, tone = 'neutral', icon }: BadgeProps) {
  const { colors, iconSizes, radius, typography } = useTheme().theme;
  const { fill, content } = badgeColors(tone, colors);
  return (
    <View
      style={[
        styles.badge,
        { borderRadius: radius.full, backgroundColor: fill },
        tone === 'neutral' && [styles.bordered, { borderColor: colors.outlineVariant }],
      ]}
    >
      {icon && <DecorativeIcon name={icon} size={iconSizes.xs} color={content} />}
      <Text style={[typography.labelMd, typography.tabular, styles.label, { color: content }]}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    flexShrink: 0,
    maxWidth: '100%',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 4,
  },
  // As large as the others, beside which it stands.
  bordered: { borderWidth: 1, paddingHorizontal: 9, paddingVertical: 3 },
  label: { fontWeight: '600', flexShrink: 1 },
});
