import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { DateTimePicker } from './index';
import type { DateTimePickerProps } from './types';

function open(mode: 'date' | 'time', props: Partial<DateTimePickerProps> = {}) {
  const onEvent = vi.fn();
  const view = render(
    <DateTimePicker mode={mode} value={new Date(2024, 0, 31, 12)} onEvent={onEvent} {...props} />,
  );
  const input = document.querySelector<HTMLInputElement>('dialog input')!;
  return { onEvent, input, ...view };
}

it.each([
  ['date', '2024-01-31', ['0002-02-03', '2025-02-03'], new Date(2025, 1, 3, 12)],
  ['time', '12:00', ['07:00', '07:05'], new Date(2024, 0, 31, 7, 5)],
] as const)('reports a %s once it is confirmed, and keeps the rest', async (mode, shown, typed, date) => {
  const change = (input: HTMLInputElement, value: string) => fireEvent.change(input, { target: { value } });
  const pressed = open(mode);
  expect(pressed.input.value).toBe(shown);
  for (const value of typed) change(pressed.input, value);
  expect(pressed.onEvent).not.toHaveBeenCalled();
  fireEvent.click(screen.getByRole('button', { name: '✓' }));
  await vi.waitFor(() => expect(pressed.onEvent).toHaveBeenCalledExactlyOnceWith({ type: 'set', date }));

  const { input, onEvent } = open(mode);
  input.focus();
  // Firefox waits with the last digit until the field is left.
  input.onblur = () => change(input, typed[1]);
  fireEvent.keyDown(input, { key: 'Enter' });
  await vi.waitFor(() => expect(onEvent).toHaveBeenCalledExactlyOnceWith({ type: 'set', date }));
});

it("is dismissed by the browser's back button, which then leaves the screen alone", async () => {
  const navigation = Object.assign(new EventTarget(), { currentEntry: { index: 1 } });
  vi.stubGlobal('navigation', navigation);
  const { onEvent } = open('date');
  const back = Object.assign(new Event('navigate', { cancelable: true }), {
    navigationType: 'traverse',
    userInitiated: true,
    destination: { index: 0 },
  });
  navigation.dispatchEvent(back);
  vi.unstubAllGlobals();
  expect(back.defaultPrevented).toBe(true);
  await vi.waitFor(() => expect(onEvent).toHaveBeenCalledWith({ type: 'dismissed' }));
});

it('reports a dismissal, refuses what is no day within the bounds, and says nothing once it is gone', async () => {
  const { onEvent, input, unmount } = open('date', { maximumDate: new Date(2024, 1, 1) });
  // Too late, a year that is half typed, and one that the browser's own calendar has cleared.
  for (const value of ['2024-02-02', '0202-01-31', '']) {
    fireEvent.change(input, { target: { value } });
    fireEvent.click(screen.getByRole('button', { name: '✓' }));
    expect(document.querySelector('dialog')).not.toBeNull();
  }
  fireEvent.click(screen.getByRole('button', { name: '✕' }));
  await vi.waitFor(() => expect(onEvent).toHaveBeenCalledWith({ type: 'dismissed' }));
  unmount();

  const gone = open('date');
  gone.unmount();
  await Promise.resolve();
  expect(document.querySelector('dialog')).toBeNull();
  expect(gone.onEvent).not.toHaveBeenCalled();
});
