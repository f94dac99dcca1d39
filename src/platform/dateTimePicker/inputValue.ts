import type { DateTimePickerProps } from './types';

type Mode = DateTimePickerProps['mode'];

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}

/** A moment in the form of a date or time input: its local day, or its local time of day. */
export function toInputValue(mode: Mode, date: Date): string {
  if (mode === 'time') return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
  const year = String(date.getFullYear()).padStart(4, '0');
  return `${year}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

/** Puts the input's day or time of day into `base`, which keeps the rest; null for an empty input. */
export function fromInputValue(mode: Mode, value: string, base: Date): Date | null {
  const [first, second, third] = value.split(/[-:]/).map(Number);
  if (second === undefined) return null;
  const date = new Date(base);
  if (mode === 'time') date.setHours(first, second);
  else date.setFullYear(first, second - 1, third);
  return date;
}
