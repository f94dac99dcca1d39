/*
 * Draws the button of the day view that stays in place above the content, with one action for a
 * press and another for a long press. Its look comes from the theme, its distance from the edges
 * from the screen's width, and its outline from whether it has keyboard focus.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useBreakpoint, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';

interface AddButtonProps {
  /**
   * Called without the press event. A long press calls onLongPress instead, as Pressable does not
   * report a press after it.
   */
  onPress: () => void;
  /** Offers more than the button itself does. */
  onLongPress: () => void;
}

/** Floats over the day in its lower right corner. */
export function AddButton({ onPress, onLongPress }: AddButtonProps) {
  const { theme } = useTheme();
  const { colors, elevation, radius, typography, zIndex } = theme;
  const { isCompact } = useBreakpoint();
  const { t } = useAppTranslation('today');
  const { focused, focusHandlers } = useFocusRing();
  // Used for the right and the bottom edge alike: 16 on a compact screen, otherwise 24.
  const fromEdge = isCompact ? 16 : 24;
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={t('fab.accessibilityLabel')}
      testID="today-quick-add-btn"
      onPress={() => onPress()}
      onLongPress={() => onLongPress()}
      style={({ pressed }) => [
        styles.button,
        elevation.lg,
        {
          right: fromEdge,
          bottom: fromEdge,
          zIndex: zIndex.fab,
          borderRadius: radius.full,
          backgroundColor: colors.primary,
        },
        pressed && { opacity: theme.opacity.pressed },
        pressed && !theme.reduceMotion && styles.pressed,
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <DecorativeIcon name="sys-add" size={22} color={colors.onPrimary} appearance="glyph" />
      <Text style={[typography.labelLg, styles.label, { color: colors.onPrimary }]}>{t('fab.course')}</Text>
    </Pressable>
  );
}

/**
 * Holds only what no theme or screen width changes. The shrinking of `pressed` is skipped under
 * reduceMotion, where the lower opacity alone shows the press.
 */
const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 56,
    paddingHorizontal: 20,
  },
  pressed: { transform: [{ scale: 0.97 }] },
  label: { fontWeight: '600' },
});
