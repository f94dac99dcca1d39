/*
 * Puts a label and an optional subtitle beside a switch, which takes the label as its accessible
 * name. The value stays with the caller, who hears of each change through `onValueChange`. While
 * disabled, the whole row fades, not just the switch.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { RowTexts } from './RowTexts';
import { SwitchControl } from './SwitchControl';

const DISABLED_ROW_OPACITY = 0.6;

export interface ToggleSwitchProps {
  label: string;
  /**
   * Shown as given: a press alone does not change it.
   */
  value: boolean;
  onValueChange: (value: boolean) => void;
  subtitle?: string;
  disabled?: boolean;
  testID?: string;
}

/** A row whose texts only explain: the switch alone reacts. */
export function ToggleSwitch({
  label,
  value,
  onValueChange,
  subtitle,
  disabled = false,
  testID,
}: ToggleSwitchProps) {
  const { componentSizes, spacing, typography } = useTheme().theme;
  return (
    <View
      style={[
        styles.row,
        { minHeight: componentSizes.touchMin, gap: spacing.md },
        disabled && { opacity: DISABLED_ROW_OPACITY },
      ]}
    >
      <RowTexts
        label={label}
        labelStyle={typography.titleSm}
        subtitle={subtitle}
        subtitleStyle={typography.bodyMd}
      />
      <SwitchControl
        value={value}
        onValueChange={onValueChange}
        disabled={disabled}
        accessibilityLabel={label}
        testID={testID}
      />
    </View>
  );
}

/**
 * Wrapping lets the switch move to a line of its own when it no longer fits beside the texts.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', paddingVertical: 4 },
});
