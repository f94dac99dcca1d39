import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { useFocusRing } from '@/design/useFocusRing';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { pressOnSpace } from '../controls/spaceKey';
import { rowFocusRing, SettingsRowTexts } from './rowParts';
import { SettingsIconTile, type SettingsTone } from './SettingsIconTile';
import { UnfoldingRow, ValuePill } from './UnfoldingRow';

const ICON_SIZE = 18;

export interface SettingsDropdownOption<Key extends string = string> {
  /** The value that the option stands for. */
  key: Key;
  label: string;
  icon?: string;
  hint?: string;
  testID?: string;
}

interface SettingsDropdownRowProps<Key extends string> {
  icon: string;
  iconTone?: SettingsTone;
  title: string;
  subtitle?: string;
  /** Without an option of this key, the first one is shown and none is marked. */
  value: string;
  options: readonly SettingsDropdownOption<Key>[];
  expanded: boolean;
  onToggle: () => void;
  /** The row neither takes the value over nor folds by itself. */
  onSelect: (key: Key) => void;
  disabled?: boolean;
  isLast?: boolean;
  testID?: string;
}

/** A row that unfolds a list of which one entry holds. */
export function SettingsDropdownRow<Key extends string>({
  icon,
  iconTone,
  title,
  subtitle,
  value,
  options,
  expanded,
  onToggle,
  onSelect,
  disabled = false,
  isLast = false,
  testID,
}: SettingsDropdownRowProps<Key>) {
  const { colors } = useTheme().theme;
  const shown = options.find((option) => option.key === value) ?? options[0];
  return (
    <UnfoldingRow
      expanded={expanded}
      disabled={disabled}
      onToggle={onToggle}
      isLast={isLast}
      testID={testID}
      header={
        <>
          <SettingsIconTile icon={icon} tone={iconTone} />
          <SettingsRowTexts title={title} subtitle={subtitle}>
            <ValuePill label={shown?.label ?? ''} expanded={expanded && !disabled} chevronSize={14} />
          </SettingsRowTexts>
        </>
      }
    >
      <View
        role="radiogroup"
        aria-label={title}
        testID={testID && `${testID}-menu`}
        style={[
          styles.menu,
          { backgroundColor: colors.glass.cardSubtleFill, borderColor: colors.glass.rimBorder },
        ]}
      >
        {options.map((option, index) => (
          <OptionLine
            key={option.key}
            option={option}
            selected={option.key === value}
            isLast={index === options.length - 1}
            onPress={() => onSelect(option.key)}
            testID={option.testID ?? (testID && `${testID}-option-${option.key}`)}
          />
        ))}
      </View>
    </UnfoldingRow>
  );
}

interface OptionLineProps {
  option: SettingsDropdownOption;
  selected: boolean;
  isLast: boolean;
  onPress: () => void;
  testID?: string;
}

function OptionLine({ option, selected, isLast, onPress, testID }: OptionLineProps) {
  const { theme } = useTheme();
  const { colors, typography } = theme;
  const { focused, focusHandlers } = useFocusRing();
  const fill = (pressed: boolean) => {
    if (selected) return colors.primarySoft;
    return pressed ? colors.glass.cardFill : undefined;
  };
  return (
    <Pressable
      {...focusHandlers}
      {...pressOnSpace(onPress)}
      role="radio"
      accessibilityState={{ selected }}
      aria-checked={selected}
      testID={testID}
      onPress={onPress}
      style={({ pressed }) => [
        styles.option,
        { backgroundColor: fill(pressed) },
        !isLast && { borderBottomWidth: 1, borderBottomColor: colors.outlineVariant },
        rowFocusRing(theme, focused),
      ]}
    >
      {option.icon && (
        <DecorativeIcon
          name={option.icon}
          size={ICON_SIZE}
          color={selected ? colors.primary : colors.onSurfaceVariant}
        />
      )}
      <View style={styles.optionTexts}>
        <Text
          style={[
            typography.bodyMd,
            selected
              ? { color: colors.primary, fontWeight: '700' }
              : { color: colors.onSurface, fontWeight: '500' },
          ]}
        >
          {option.label}
        </Text>
        {option.hint ? (
          <Text style={[typography.labelSm, { color: colors.onSurfaceVariant }]}>{option.hint}</Text>
        ) : null}
      </View>
      {selected && <DecorativeIcon name="sys-confirm" size={ICON_SIZE} color={colors.primary} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  menu: { marginHorizontal: 12, marginBottom: 12, borderRadius: 14, borderWidth: 1, overflow: 'hidden' },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 44,
    paddingHorizontal: 12,
    paddingVertical: 8,
  },
  optionTexts: { flex: 1, minWidth: 0 },
});
