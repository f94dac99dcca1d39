import { type GestureResponderEvent, Pressable, StyleSheet, type ViewStyle } from 'react-native';
import type { Palette } from '@/design/palettes';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringBorder, useFocusRing } from '@/design/useFocusRing';
import { once } from '../presses/pressOnce';
import { DecorativeIcon } from './DecorativeIcon';

const ICON_SIZE = 22;

type IconButtonVariant = 'ghost' | 'primary' | 'tonal';

export interface IconButtonProps {
  icon: string;
  /** A double press calls it once, and not at all where its first half fell on something else. */
  onPress: (event: GestureResponderEvent) => void;
  /** For leafing: each press counts, however fast. */
  repeatable?: boolean;
  accessibilityLabel: string;
  variant?: IconButtonVariant;
  active?: boolean;
  disabled?: boolean;
  testID?: string;
}

function fillOf(variant: IconButtonVariant, pressed: boolean, colors: Palette): string {
  if (variant === 'primary') return colors.primary;
  if (variant === 'tonal') return colors.glass.cardFill;
  return pressed ? colors.glass.cardSubtleFill : 'transparent';
}

function iconColorOf(variant: IconButtonVariant, active: boolean, colors: Palette): string {
  if (variant === 'primary') return colors.onPrimary;
  return active ? colors.primary : colors.onSurface;
}

export function IconButton({
  icon,
  onPress,
  repeatable = false,
  accessibilityLabel,
  variant = 'ghost',
  active = false,
  disabled = false,
  testID,
}: IconButtonProps) {
  const { theme } = useTheme();
  const { colors, componentSizes, opacity, radius } = theme;
  const { focused, focusHandlers } = useFocusRing();

  const border = (): ViewStyle | undefined => {
    if (focused) return ringBorder(colors);
    if (variant !== 'tonal') return undefined;
    return { borderWidth: 1, borderColor: colors.glass.rimBorder, borderTopColor: colors.glass.rimLight };
  };
  const motion = (pressed: boolean): ViewStyle => {
    if (disabled) return { opacity: opacity.disabled };
    if (!pressed) return { opacity: 1 };
    return { opacity: opacity.pressed, transform: theme.reduceMotion ? undefined : [{ scale: 0.96 }] };
  };

  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={accessibilityLabel}
      disabled={disabled}
      onPress={repeatable ? onPress : once(onPress)}
      testID={testID}
      style={({ pressed }) => [
        styles.button,
        noBrowserRing,
        {
          width: componentSizes.touchMin,
          height: componentSizes.touchMin,
          borderRadius: radius.full,
          backgroundColor: fillOf(variant, pressed, colors),
        },
        border(),
        motion(pressed),
      ]}
    >
      <DecorativeIcon
        name={icon}
        size={ICON_SIZE}
        active={active}
        color={iconColorOf(variant, active, colors)}
        appearance={variant === 'primary' ? 'glyph' : 'auto'}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
});
