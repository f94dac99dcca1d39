/*
 * Connects a date kept as text with a picker that works with Date objects. The text is formatted
 * for display and parsed for the picker's start, and the picked date is turned back into text for
 * onChange.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { formatFullDateLocalized, isValidIsoDate, parseIsoDate, todayIso } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { PressArea } from '../controls/PressArea';
import { PickerField } from './PickerField';

const NOON = 12;

export interface DatePickerFieldProps {
  label: string;
  /** "YYYY-MM-DD", or empty for none. */
  value: string;
  /**
   * Gets an empty string when the date is cleared.
   */
  onChange: (dateIso: string) => void;
  placeholder?: string;
  /** The date can be taken out again. */
  optional?: boolean;
  error?: string | null;
  minimumDate?: Date;
  maximumDate?: Date;
  containerStyle?: StyleProp<ViewStyle>;
  testID?: string;
}

/** At noon, so that no change of the clocks can move the day. */
function pickerStart(value: string): Date {
  // An empty value starts at today, and one that cannot be parsed at the present moment. Date
  // counts months from 0, so "2024-03-05" becomes new Date(2024, 2, 5, 12).
  const date = parseIsoDate(value || todayIso());
  return date ? new Date(date.year, date.month - 1, date.day, NOON) : new Date();
}

export function DatePickerField({ value, onChange, placeholder, optional, ...field }: DatePickerFieldProps) {
  const { t, locale } = useAppTranslation('ui');
  // An invalid value is treated like none: the placeholder shows, and there is no clear button.
  const valid = isValidIsoDate(value);
  return (
    <PickerField
      {...field}
      mode="date"
      shown={valid ? formatFullDateLocalized(value, locale) : null}
      placeholder={placeholder ?? t('pickers.selectDate')}
      icon="sys-calendar"
      iconSize={18}
      gap={8}
      sideSpace={12}
      startAt={() => pickerStart(value)}
      onPick={(date) => onChange(todayIso(date))}
      beside={optional && valid && <ClearButton onPress={() => onChange('')} />}
    />
  );
}

function ClearButton({ onPress }: { onPress: () => void }) {
  const { colors, radius } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  return (
    <PressArea
      aria-label={t('pickers.clearDate')}
      onPress={onPress}
      ringInside
      style={[styles.clear, { borderRadius: radius.sm }]}
    >
      <DecorativeIcon name="sys-close" size={16} color={colors.onSurfaceVariant} />
    </PressArea>
  );
}

/**
 * The icon is only 16 wide, so the least width of 44 makes the button easy to hit.
 */
const styles = StyleSheet.create({
  clear: { minWidth: 44, alignItems: 'center', justifyContent: 'center' },
});
