import type { DateTimePickerProps } from './types';

export function DateTimePicker({ mode, onEvent }: DateTimePickerProps) {
  return <input type={mode} onBlur={() => onEvent({ type: 'dismissed' })} />;
}
