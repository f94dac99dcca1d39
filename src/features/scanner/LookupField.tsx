import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { useKeyboardFormContext, useTheme } from '@/design';
import { noBrowserRing } from '@/design/useFocusRing';

interface LookupFieldProps extends Pick<TextInputProps, 'inputMode' | 'testID'> {
  /** Also its placeholder. */
  label: string;
  value: string;
  onChangeText: (text: string) => void;
  onSubmit: () => void;
  /** Every character counts. */
  isCode?: boolean;
  /** At the end, within the field. */
  children?: ReactNode;
}

/** A line of text that something is looked up by, with the keyboard's search key. */
export function LookupField({ label, onSubmit, isCode, children, ...input }: LookupFieldProps) {
  const { colors, componentSizes, radius, spacing, typography } = useTheme().theme;
  const form = useKeyboardFormContext();
  const block = useRef<View>(null);
  const [focused, setFocused] = useState(false);
  return (
    <View
      ref={block}
      collapsable={false}
      style={[
        styles.box,
        {
          minHeight: componentSizes.inputMin,
          paddingLeft: spacing.lg,
          borderRadius: radius.full,
          backgroundColor: colors.glass.cardFill,
          borderColor: focused ? colors.glass.focusRing : colors.glass.rimBorder,
        },
      ]}
    >
      <TextInput
        {...input}
        aria-label={label}
        placeholder={label}
        placeholderTextColor={colors.outline}
        onSubmitEditing={onSubmit}
        onFocus={() => {
          setFocused(true);
          form?.ensureVisible(block.current);
        }}
        onBlur={() => setFocused(false)}
        returnKeyType="search"
        autoCorrect={false}
        autoCapitalize="none"
        style={[
          isCode ? typography.monoMd : typography.bodyLg,
          styles.input,
          noBrowserRing,
          { color: colors.onSurface },
        ]}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', borderWidth: 1 },
  // A browser's input has a width of its own, which would push the box open.
  input: { flex: 1, minWidth: 0, minHeight: 44, paddingVertical: 0, paddingHorizontal: 0 },
});
