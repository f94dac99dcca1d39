import { Pressable, StyleSheet } from 'react-native';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { CheckMark } from './ChoiceMarks';
import { RowTexts } from './RowTexts';
import { pressOnSpace } from './spaceKey';

export interface CheckboxProps {
  label: string;
  checked: boolean;
  onToggle: (checked: boolean) => void;
  subtitle?: string;
  testID?: string;
}

export function Checkbox({ label, checked, onToggle, subtitle, testID }: CheckboxProps) {
  const { colors, componentSizes, radius, spacing, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  const toggle = () => onToggle(!checked);

  return (
    <Pressable
      {...focusHandlers}
      {...pressOnSpace(toggle)}
      role="checkbox"
      aria-checked={checked}
      onPress={toggle}
      testID={testID}
      style={[
        styles.row,
        { minHeight: componentSizes.touchMin, gap: spacing.md, borderRadius: radius.xs },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <CheckMark checked={checked} />
      <RowTexts
        label={label}
        labelStyle={typography.bodyMd}
        subtitle={subtitle}
        subtitleStyle={typography.labelMd}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
});
