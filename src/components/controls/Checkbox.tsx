import { Pressable, StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { DecorativeIcon } from './DecorativeIcon';
import { RowTexts } from './RowTexts';
import { pressOnSpace } from './spaceKey';

const TICK_SIZE = 16;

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
      <View
        style={[
          styles.box,
          checked
            ? { backgroundColor: colors.primary, borderColor: colors.primary }
            : { borderColor: colors.outline },
        ]}
      >
        {checked && <DecorativeIcon name="sys-confirm" size={TICK_SIZE} color={colors.onPrimary} />}
      </View>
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
  box: {
    width: 24,
    height: 24,
    borderRadius: 6,
    borderWidth: 1.8,
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
  },
});
