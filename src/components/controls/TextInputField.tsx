/*
 * Frames a text input with a label above, an optional icon beside it, and an error or else a hint
 * below. The focus kept here drives the border and the icon's colour. On focus the field first
 * updates itself, then asks the enclosing form to keep it in view, and calls the caller's handler
 * last. The remaining props are spread before the handlers and the style, so they cannot replace
 * these.
 */
import { type Ref, useRef, useState } from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '@/design/theme';
import { noBrowserRing } from '@/design/useFocusRing';
import { DecorativeIcon } from './DecorativeIcon';
import { useKeyboardFormContext } from './keyboardFormContext';

const ICON_SIZE = 20;
/**
 * Width of the border while the field is focused or invalid; at rest it is 1.
 */
const LOUD_BORDER = 1.5;

/** Everything that a text input takes goes on to the input. */
export interface TextInputFieldProps extends TextInputProps {
  /**
   * Also names the input for screen readers, unless `accessibilityLabel` is given.
   */
  label: string;
  /**
   * Takes the place of the hint and is announced as an alert; null and an empty text count as no
   * error.
   */
  error?: string | null;
  /** Marks the field although its error stands elsewhere. */
  invalid?: boolean;
  hint?: string;
  leadingIcon?: string;
  containerStyle?: StyleProp<ViewStyle>;
  /**
   * Travels with the remaining props to the input itself, not to the outer view.
   */
  ref?: Ref<TextInput>;
}

export function TextInputField({
  label,
  error,
  invalid = Boolean(error),
  hint,
  leadingIcon,
  containerStyle,
  accessibilityLabel = label,
  style,
  onFocus,
  onBlur,
  ...inputProps
}: TextInputFieldProps) {
  const { theme } = useTheme();
  const { colors, typography } = theme;
  // Null outside a form; focusing then asks nobody to scroll.
  const form = useKeyboardFormContext();
  // The outer view, so that the form can bring label, box and message into view together.
  const block = useRef<View>(null);
  const [focused, setFocused] = useState(false);

  // An error outranks focus: an invalid field keeps the error colour while somebody types in it.
  // The resting colour is a parameter because the top edge has a lighter one than the other sides.
  const restingOr = (restingColor: string) => {
    if (invalid) return colors.error;
    return focused ? colors.glass.focusRing : restingColor;
  };

  return (
    // The phone drops views that only group others; this one must stay, because the form measures it.
    <View ref={block} collapsable={false} style={[{ gap: theme.spacing.xs }, containerStyle]}>
      <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{label}</Text>
      <View
        style={[
          styles.box,
          {
            minHeight: theme.componentSizes.inputMin,
            gap: theme.spacing.sm,
            paddingHorizontal: theme.spacing.md,
            borderRadius: theme.radius.md,
            backgroundColor: colors.glass.cardFill,
            borderWidth: focused || invalid ? LOUD_BORDER : 1,
            borderColor: restingOr(colors.glass.rimBorder),
            borderTopColor: restingOr(colors.glass.rimLight),
          },
        ]}
      >
        {leadingIcon && (
          <DecorativeIcon
            name={leadingIcon}
            size={ICON_SIZE}
            color={focused ? colors.primary : colors.onSurfaceVariant}
          />
        )}
        <TextInput
          aria-label={accessibilityLabel}
          aria-invalid={invalid}
          placeholderTextColor={colors.outline}
          {...inputProps}
          onFocus={(event) => {
            setFocused(true);
            form?.ensureVisible(block.current);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
          style={[
            typography.bodyLg,
            styles.input,
            noBrowserRing,
            {
              color: colors.onSurface,
              paddingVertical: theme.spacing.sm,
              minHeight: theme.componentSizes.inputMin - 4,
            },
            style,
          ]}
        />
      </View>
      {error ? (
        <Text role="alert" style={[typography.labelMd, { color: colors.error }]}>
          {error}
        </Text>
      ) : (
        hint && <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{hint}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'center' },
  // A browser's input has a width of its own, which would push the box open.
  input: { flex: 1, minWidth: 0, paddingHorizontal: 0 },
});
