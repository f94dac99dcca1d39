import { fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { DateTimePickerProps } from '@/platform/dateTimePicker/types';
import { DatePickerField } from './DatePickerField';
import { TimePickerField } from './TimePickerField';

let picker: DateTimePickerProps | null = null;
vi.mock('@/platform/dateTimePicker', () => ({
  DateTimePicker(props: DateTimePickerProps) {
    picker = props;
    return (
      <>
        <button
          type="button"
          aria-label="set"
          onClick={() => props.onEvent({ type: 'set', date: new Date(2025, 2, 5, 7, 5) })}
        />
        <button type="button" aria-label="dismiss" onClick={() => props.onEvent({ type: 'dismissed' })} />
      </>
    );
  },
}));

beforeEach(() => {
  picker = null;
  syncI18nLocale('en');
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 5, 1, 18, 30, 12) });
});
afterEach(() => void vi.useRealTimers());

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

describe('DatePickerField', () => {
  const show = (value: string, onChange = vi.fn()) => {
    render(<DatePickerField label="Start" value={value} onChange={onChange} optional testID="start" />);
    return onChange;
  };

  it.each([
    { value: '2025-03-05', shows: 'Mar 5, 2025', startsAt: new Date(2025, 2, 5, 12) },
    { value: '', shows: 'Select date', startsAt: new Date(2026, 5, 1, 12) },
    // No such day.
    { value: '2024-02-30', shows: 'Select date', startsAt: new Date(2026, 5, 1, 18, 30, 12) },
  ])('shows "$shows" for "$value", and starts there', ({ value, shows, startsAt }) => {
    show(value);
    expect(screen.getByTestId('start').textContent).toBe(shows);
    fireEvent.click(screen.getByTestId('start'));
    expect(picker?.value).toEqual(startsAt);
  });

  it('reports the chosen day, and nothing when the picker is dismissed', () => {
    const onChange = show('2024-02-01');
    press('Start, Feb 1, 2024');
    press('dismiss');
    expect(screen.queryByRole('button', { name: 'dismiss' })).toBeNull();
    expect(onChange).not.toHaveBeenCalled();

    press('Start, Feb 1, 2024');
    press('set');
    expect(onChange).toHaveBeenCalledExactlyOnceWith('2025-03-05');
    expect(document.activeElement).toBe(screen.getByTestId('start'));
  });

  it('is cleared without opening', () => {
    const onChange = show('2024-02-01');
    press('Clear date');
    expect(onChange).toHaveBeenCalledExactlyOnceWith('');
    expect(picker).toBeNull();
  });
});

describe('TimePickerField', () => {
  it.each([
    { value: '21:40', shows: '21:40', startsAt: [21, 40] },
    { value: '', shows: '08:30', startsAt: [8, 30] },
    // Kept by an old version; the placeholder does not stand in for it.
    { value: '9:00', shows: '08:30', startsAt: [9, 0] },
  ])('shows "$shows" for "$value", and starts at $startsAt', ({ value, shows, startsAt }) => {
    const onChange = vi.fn();
    render(
      <TimePickerField label="Time" value={value} onChange={onChange} placeholder="08:30" testID="time" />,
    );
    expect(screen.getByTestId('time').textContent).toBe(shows);
    fireEvent.click(screen.getByTestId('time'));
    expect([picker?.value.getHours(), picker?.value.getMinutes()]).toEqual(startsAt);
    press('set');
    expect(onChange).toHaveBeenCalledExactlyOnceWith('07:05');
  });
});
