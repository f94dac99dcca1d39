/*
 * Draws a rounded search box with an icon, a text input and a button that clears it. The text
 * belongs to the caller: typing and clearing both go out through onChangeText and come back as
 * value. Only the focus is remembered here, to colour the box.
 */
import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { IconButton, useTheme } from '@/design';
import { noBrowserRing } from '@/design/useFocusRing';

interface SearchFieldProps {
  /** Also its placeholder. */
  label: string;
  /**
   * The input shows exactly this, so the caller has to hand back each change or typing won't
   * stick.
   */
  value: string;
  onChangeText: (text: string) => void;
}

export function SearchField({ label, value, onChangeText }: SearchFieldProps) {
  const { colors, componentSizes, radius, spacing, typography } = useTheme().theme;
  // The clear button's label is among the "report" texts, not the "cabinet" ones. The field's own
  // label arrives translated.
  const { t } = useAppTranslation('report');
  // The input's style includes noBrowserRing, so the box's border and the icon's colour are what
  // shows the focus.
  const [focused, setFocused] = useState(false);
  // The clear button appears as soon as value isn't empty, and a single space is enough for that.
  return (
    <View
      style={[
        styles.box,
        {
          minHeight: componentSizes.inputMin,
          gap: spacing.sm,
          paddingLeft: spacing.md,
          borderRadius: radius.full,
          backgroundColor: colors.glass.cardFill,
          borderColor: focused ? colors.glass.focusRing : colors.glass.rimBorder,
        },
      ]}
    >
      <DecorativeIcon
        name="sys-search"
        size={20}
        color={focused ? colors.primary : colors.onSurfaceVariant}
        appearance="glyph"
      />
      <TextInput
        aria-label={label}
        placeholder={label}
        placeholderTextColor={colors.outline}
        value={value}
        onChangeText={onChangeText}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        inputMode="search"
        returnKeyType="search"
        autoCorrect={false}
        testID="cabinet-search"
        style={[typography.bodyLg, styles.input, noBrowserRing, { color: colors.onSurface }]}
      />
      {value !== '' && (
        <IconButton
          icon="sys-close"
          accessibilityLabel={t('scanner.catalog.clearSearch')}
          onPress={() => onChangeText('')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'center', borderWidth: 1 },
  // A browser's input has a width of its own, which would push the box open.
  input: { flex: 1, minWidth: 0, minHeight: 44, paddingVertical: 0, paddingHorizontal: 0 },
});
