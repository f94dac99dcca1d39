import type { ReactNode } from 'react';
import { type GestureResponderEvent, Pressable, StyleSheet, Text, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme';
import { FOCUS_RING_WIDTH, noBrowserRing, ringBorder, useFocusRing } from '@/design/useFocusRing';
import { DecorativeIcon } from './DecorativeIcon';

const ICON_SIZE = 18;
/** Inner space beside a leading element, which is round and sits closer to the edge than a text. */
const LEADING_SPACE = 6;

export interface ChipProps {
  label?: string;
  selected?: boolean;
  onPress?: (event: GestureResponderEvent) => void;
  icon?: string;
  /** Any element to show first, such as a member's avatar. */
  leading?: ReactNode;
  accessibilityLabel?: string;
  testID?: string;
}

export function Chip({
  label,
  selected = false,
  onPress,
  icon,
  leading,
  accessibilityLabel = label,
  testID,
}: ChipProps) {
  const { theme } = useTheme();
  const { colors, spacing } = theme;
  const { focused, focusHandlers } = useFocusRing();
  const hasLabel = Boolean(label?.trim());
  const leadingOnly = Boolean(leading) && !hasLabel && !icon;
  const selectedContent = colors.onSecondaryContainer;

  const restingWidth = selected && leadingOnly ? 2 : 1;
  const border: ViewStyle = focused
    ? ringBorder(colors)
    : {
        borderWidth: restingWidth,
        borderColor: selected ? colors.primary : colors.glass.rimBorder,
        borderTopColor: selected ? colors.primary : colors.glass.rimLight,
      };
  // The inner space gives way to the focus ring, so that focus moves nothing.
  const ringGrowth = focused ? FOCUS_RING_WIDTH - restingWidth : 0;

  const motion = (pressed: boolean): ViewStyle | undefined =>
    pressed
      ? { opacity: theme.opacity.pressed, transform: theme.reduceMotion ? undefined : [{ scale: 0.97 }] }
      : undefined;

  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={accessibilityLabel}
      // The phone announces "selected"; a browser knows a button only as pressed or not.
      accessibilityState={{ selected }}
      aria-pressed={selected}
      onPress={onPress}
      testID={testID}
      style={({ pressed }) => [
        styles.chip,
        noBrowserRing,
        {
          minWidth: leadingOnly ? theme.componentSizes.touchMin : undefined,
          minHeight: theme.componentSizes.touchMin,
          gap: hasLabel ? spacing.sm : 0,
          paddingLeft: (leading ? LEADING_SPACE : spacing.lg) - ringGrowth,
          paddingRight: (leadingOnly ? LEADING_SPACE : spacing.lg) - ringGrowth,
          borderRadius: theme.radius.full,
          backgroundColor: selected ? colors.secondaryContainer : colors.glass.cardFill,
        },
        border,
        selected && theme.elevation.sm,
        motion(pressed),
      ]}
    >
      {leading}
      {selected && !icon && !leading && (
        <DecorativeIcon name="sys-confirm" size={ICON_SIZE} color={selectedContent} />
      )}
      {icon && (
        <DecorativeIcon
          name={icon}
          size={ICON_SIZE}
          active={selected}
          color={selected ? selectedContent : colors.onSurfaceVariant}
        />
      )}
      {hasLabel && (
        <Text
          style={[
            theme.typography.labelLg,
            styles.label,
            { color: selected ? selectedContent : colors.onSurface },
          ]}
        >
          {label}
        </Text>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    maxWidth: '100%',
    paddingVertical: 6,
  },
  label: { flexShrink: 1 },
});
