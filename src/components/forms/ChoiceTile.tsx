/*
 * Draws a pressable box with the radio role, whose content comes from the caller. It keeps no
 * state: the parent says whether it is selected and learns of a press through onSelect.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme';
import { PressArea } from '../controls/PressArea';

interface ChoiceTileProps {
  /**
   * Read out by screen readers in place of the children, so it has to say what they show.
   */
  label: string;
  selected: boolean;
  onSelect: () => void;
  /**
   * Applied last, so a padding given here also overrides the one that evens out the thicker
   * border.
   */
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children: ReactNode;
}

/** One of several boxes of which one is chosen. */
export function ChoiceTile({ label, selected, onSelect, style, testID, children }: ChoiceTileProps) {
  const { colors, radius } = useTheme().theme;
  return (
    <PressArea
      role="radio"
      accessibilityState={{ selected }}
      aria-checked={selected}
      aria-label={label}
      testID={testID}
      onPress={onSelect}
      style={[
        styles.tile,
        {
          borderRadius: radius.md,
          borderColor: selected ? colors.primary : colors.outlineVariant,
          backgroundColor: selected ? colors.primarySoft : colors.glass.cardFill,
        },
        // The border grows inwards, so that the choice moves nothing.
        selected && styles.selected,
        style,
      ]}
    >
      {children}
    </PressArea>
  );
}

/**
 * Border and padding add up to 12 either way: 1 + 11 or 2 + 10.
 */
const styles = StyleSheet.create({
  tile: { flexDirection: 'row', alignItems: 'center', gap: 10, padding: 11, borderWidth: 1 },
  selected: { borderWidth: 2, padding: 10 },
});
