import { Pressable, StyleSheet } from 'react-native';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { RadioMark } from './ChoiceMarks';
import { DecorativeIcon } from './DecorativeIcon';
import { RowTexts } from './RowTexts';
import { pressOnSpace } from './spaceKey';

export interface RadioButtonProps {
  label: string;
  selected: boolean;
  onSelect: () => void;
  subtitle?: string;
  icon?: string;
}

export function RadioButton({ label, selected, onSelect, subtitle, icon }: RadioButtonProps) {
  const { colors, componentSizes, iconSizes, radius, spacing, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();

  return (
    <Pressable
      {...focusHandlers}
      {...pressOnSpace(onSelect)}
      role="radio"
      accessibilityState={{ selected }}
      aria-checked={selected}
      onPress={() => onSelect()}
      style={[
        styles.row,
        { minHeight: componentSizes.touchMin, gap: spacing.md, borderRadius: radius.xs },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <RadioMark selected={selected} />
      {icon && (
        <DecorativeIcon
          name={icon}
          size={iconSizes.md}
          active={selected}
          color={selected ? colors.primary : colors.onSurfaceVariant}
        />
      )}
      <RowTexts
        label={label}
        labelStyle={typography.titleSm}
        subtitle={subtitle}
        subtitleStyle={typography.bodyMd}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingVertical: 4 },
});
