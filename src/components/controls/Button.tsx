import {
  ActivityIndicator,
  type GestureResponderEvent,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '@/design/theme';
import { noBrowserRing, useFocusRing } from '@/design/useFocusRing';
import { useLargeText } from '../layout/useLargeText';
import { once } from '../presses/pressOnce';
import { type ButtonVariant, buttonColors, buttonEdges, buttonShadow } from './buttonLook';
import { DecorativeIcon } from './DecorativeIcon';
import { FittedText } from './FittedText';

const ICON_SIZE = 18;
const SMALLEST_LABEL = 0.8;
/** A label with more letters would have to shrink beyond reading on a phone: it takes a second line instead. */
const LONGEST_LINE = 30;
const PRESSED_OPACITY = 0.9;

export interface ButtonProps {
  label: string;
  /** A double press calls it once, and not at all where its first half fell on something else. */
  onPress: (event: GestureResponderEvent) => void;
  /** For a stepper: each press counts, however fast. */
  repeatable?: boolean;
  variant?: ButtonVariant;
  icon?: string;
  trailingIcon?: string;
  /** Work is under way: a spinner stands for the leading icon, and the button cannot be pressed. */
  loading?: boolean;
  disabled?: boolean;
  fullWidth?: boolean;
  size?: 'sm' | 'md' | 'lg';
  /** For a button that its container sizes or places: with a style it no longer keeps to its label's width. */
  style?: StyleProp<ViewStyle>;
  testID?: string;
  accessibilityLabel?: string;
}

export function Button({
  label,
  onPress,
  repeatable = false,
  variant = 'primary',
  icon,
  trailingIcon,
  loading = false,
  disabled = false,
  fullWidth = false,
  size = 'md',
  style,
  testID,
  accessibilityLabel = label,
}: ButtonProps) {
  const { theme } = useTheme();
  const { focused, focusHandlers } = useFocusRing();
  const inactive = disabled || loading;
  const raised = variant !== 'ghost' && !inactive;
  const look = buttonColors(variant, theme.colors);
  const iconProps = {
    size: ICON_SIZE,
    color: look.content,
    appearance: variant === 'primary' || variant === 'danger' ? 'glyph' : 'auto',
  } as const;
  // Even the small size keeps the least touch height.
  const minHeight = {
    sm: theme.componentSizes.touchMin,
    md: theme.componentSizes.buttonMd,
    lg: theme.componentSizes.buttonLg,
  }[size];

  // Between large letters, or in a zoomed page, a line holds a word or two.
  const wraps = useLargeText() ? label.includes(' ') : label.length > LONGEST_LINE;
  const labelStyle = [theme.typography.labelLg, styles.label, { color: look.content }];

  const motion = (pressed: boolean): ViewStyle => {
    if (inactive) return { opacity: theme.opacity.disabled };
    if (!pressed) return { opacity: 1 };
    return theme.reduceMotion
      ? { opacity: PRESSED_OPACITY }
      : { opacity: PRESSED_OPACITY, transform: [{ scale: 0.985 }, { translateY: 1 }] };
  };

  const button = (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={accessibilityLabel}
      aria-busy={loading}
      aria-disabled={inactive}
      disabled={inactive}
      onPress={repeatable ? onPress : once(onPress)}
      testID={testID}
      style={({ pressed }) => [
        styles.button,
        fullWidth && styles.stretched,
        noBrowserRing,
        { minHeight, gap: theme.spacing.sm, borderRadius: theme.radius.full, backgroundColor: look.fill },
        buttonEdges(look, { raised, focused }, theme.colors, theme.spacing.lg),
        theme.elevation[buttonShadow(variant, inactive)],
        motion(pressed),
        style,
      ]}
    >
      {loading ? (
        <View aria-hidden>
          <ActivityIndicator size="small" color={look.content} />
        </View>
      ) : (
        icon && <DecorativeIcon {...iconProps} name={icon} />
      )}
      {wraps ? (
        <Text style={labelStyle}>{label}</Text>
      ) : (
        <FittedText minimumScale={SMALLEST_LABEL} style={labelStyle}>
          {label}
        </FittedText>
      )}
      {trailingIcon && !loading && <DecorativeIcon {...iconProps} name={trailingIcon} />}
    </Pressable>
  );
  return fullWidth || style ? button : <View style={styles.line}>{button}</View>;
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', maxWidth: '100%' },
  stretched: { alignSelf: 'stretch' },
  // A column stretches this line, not the button in it. `alignSelf` would also undo a container's centring, and a
  // phone knows no width of "fit-content".
  line: { flexDirection: 'row', maxWidth: '100%', pointerEvents: 'box-none' },
  label: { fontWeight: '600', flexShrink: 1, minWidth: 0, textAlign: 'center' },
});
