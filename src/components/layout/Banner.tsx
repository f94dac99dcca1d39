import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Palette } from '@/design/palettes';
import { useTheme } from '@/design/theme';
import { Button } from '../controls/Button';
import { DecorativeIcon } from '../controls/DecorativeIcon';

const ICON_SIZE = 22;

export type BannerTone = 'info' | 'warning' | 'error' | 'success';

export interface BannerProps {
  tone?: BannerTone;
  title?: string;
  message?: string;
  icon?: string;
  children?: ReactNode;
  /** The action is shown only together with what it does. */
  actionLabel?: string;
  onAction?: () => void;
  testID?: string;
}

const toneIcons: Record<BannerTone, string> = {
  info: 'status-attention',
  warning: 'status-overdue',
  error: 'status-missed',
  success: 'status-taken',
};

function toneColors(tone: BannerTone, colors: Palette): { fill: string; content: string } {
  switch (tone) {
    case 'info':
      return { fill: colors.infoContainer, content: colors.onInfoContainer };
    case 'warning':
      return { fill: colors.warningContainer, content: colors.onWarningContainer };
    case 'error':
      return { fill: colors.errorContainer, content: colors.onErrorContainer };
    case 'success':
      return { fill: colors.successContainer, content: colors.onSuccessContainer };
  }
}

/** A notice in the flow of a screen. */
export function Banner({
  tone = 'info',
  title,
  message,
  icon = toneIcons[tone],
  children,
  actionLabel,
  onAction,
  testID,
}: BannerProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { fill, content } = toneColors(tone, colors);
  return (
    <View
      role="alert"
      testID={testID}
      style={[
        styles.banner,
        { borderRadius: radius.md, padding: spacing.md, gap: spacing.md, backgroundColor: fill },
      ]}
    >
      <DecorativeIcon name={icon} size={ICON_SIZE} color={content} />
      <View style={[styles.texts, { gap: spacing.xs }]}>
        {title ? <Text style={[typography.titleSm, { color: content }]}>{title}</Text> : null}
        {message ? <Text style={[typography.bodyMd, { color: content }]}>{message}</Text> : null}
        {children ? <View style={styles.below}>{children}</View> : null}
        {actionLabel && onAction ? (
          <View style={[styles.below, styles.action]}>
            <Button variant="tonal" size="sm" label={actionLabel} onPress={() => onAction()} />
          </View>
        ) : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { flexDirection: 'row', alignItems: 'flex-start' },
  texts: { flex: 1 },
  below: { marginTop: 6 },
  action: { alignItems: 'flex-start' },
});
