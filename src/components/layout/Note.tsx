import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from '../controls/DecorativeIcon';

type NoteTone = 'plain' | 'success' | 'warning';

interface NoteProps {
  icon: string;
  text: string;
  tone?: NoteTone;
}

/** A remark with an icon, in a box of its own. */
export function Note({ icon, text, tone = 'plain' }: NoteProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const look = {
    plain: { fill: colors.glass.cardSubtleFill, icon: colors.primary, text: colors.onSurfaceVariant },
    success: {
      fill: colors.successContainer,
      icon: colors.onSuccessContainer,
      text: colors.onSuccessContainer,
    },
    warning: {
      fill: colors.warningContainer,
      icon: colors.onWarningContainer,
      text: colors.onWarningContainer,
    },
  }[tone];
  return (
    <View
      style={[
        styles.box,
        { gap: spacing.sm, padding: spacing.md, borderRadius: radius.md, backgroundColor: look.fill },
      ]}
    >
      <DecorativeIcon name={icon} size={20} color={look.icon} />
      <Text style={[typography.bodyMd, styles.text, { color: look.text }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'flex-start' },
  text: { flex: 1 },
});
