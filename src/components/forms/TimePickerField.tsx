import type { StyleProp, ViewStyle } from 'react-native';
import { isValidHHmm, nowTimeHHmm } from '@/core/dates';
import { hhmmToLocalDate } from './hhmmToLocalDate';
import { PickerField } from './PickerField';

export interface TimePickerFieldProps {
  label: string;
  /** "HH:mm" on the 24-hour clock. */
  value: string;
  onChange: (timeHHmm: string) => void;
  /** Also where the picker starts while there is no value. */
  placeholder?: string;
  error?: string | null;
  containerStyle?: StyleProp<ViewStyle>;
  testID?: string;
}

export function TimePickerField({ value, onChange, placeholder = '09:00', ...field }: TimePickerFieldProps) {
  return (
    <PickerField
      {...field}
      mode="time"
      shown={isValidHHmm(value) ? value : null}
      placeholder={placeholder}
      icon="status-scheduled"
      iconSize={17}
      gap={6}
      sideSpace={11}
      startAt={() => hhmmToLocalDate(value || placeholder)}
      onPick={(date) => onChange(nowTimeHHmm(date))}
    />
  );
}
