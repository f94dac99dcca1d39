import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useBreakpoint, useTheme } from '@/design/theme';
import { IconButton } from '../controls/IconButton';
import { GlassBar } from './GlassBar';
import { restOfRow } from './restOfRow';
import { ScreenTitle } from './ScreenTitle';
import { useLargeText } from './useLargeText';

const SMALLEST_TITLE = 0.82;
/** A phone's line holds this many letters of the smallest title. */
const LETTERS_IN_A_LINE = 26;

interface ScreenHeaderProps {
  title: string;
  subtitle?: string;
  onBack?: () => void;
  rightAction?: ReactNode;
}

/** The title bar of a screen that lies on top of another. */
export function ScreenHeader({ title, subtitle, onBack, rightAction }: ScreenHeaderProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const largeText = useLargeText();
  const { isCompact } = useBreakpoint();
  const wraps = largeText || (isCompact && title.length > LETTERS_IN_A_LINE);
  const titleStyle = [
    wraps ? typography.titleMd : typography.titleLg,
    styles.title,
    { color: colors.onSurface },
  ];
  return (
    <GlassBar
      edge="top"
      style={[styles.bar, { gap: spacing.sm, paddingHorizontal: spacing.lg, paddingVertical: spacing.md }]}
    >
      <View style={[styles.start, { gap: spacing.xs }]}>
        {onBack && (
          <IconButton
            icon="sys-back"
            accessibilityLabel={t('common.back')}
            // The screen below has its own button at this very place.
            onPress={() => onBack()}
          />
        )}
        <View style={styles.texts}>
          <ScreenTitle title={title} wraps={wraps} minimumScale={SMALLEST_TITLE} style={titleStyle} />
          {subtitle ? (
            <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{subtitle}</Text>
          ) : null}
        </View>
      </View>
      {rightAction}
    </GlassBar>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', width: '100%' },
  start: { ...restOfRow(150), flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  title: { fontWeight: '600' },
});
