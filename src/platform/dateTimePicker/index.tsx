import NativePicker from '@react-native-community/datetimepicker';
import type { ReactNode } from 'react';
import type { DateTimePickerProps } from './types';

export function DateTimePicker({
  mode,
  value,
  minimumDate,
  maximumDate,
  onEvent,
}: DateTimePickerProps): ReactNode {
  return (
    <NativePicker
      mode={mode}
      value={value}
      minimumDate={minimumDate}
      maximumDate={maximumDate}
      is24Hour
      display="default"
      onValueChange={(_, date) => onEvent({ type: 'set', date })}
      onDismiss={() => onEvent({ type: 'dismissed' })}
    />
  );
}
