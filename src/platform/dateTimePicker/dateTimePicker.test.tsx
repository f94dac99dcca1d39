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

it('reports a pressed day at once, and keeps the time of day', async () => {
  const { onEvent, input } = open('date');
  expect(input.value).toBe('2024-01-31');
  fireEvent.change(input, { target: { value: '2024-02-29' } });
  await vi.waitFor(() => expect(onEvent).toHaveBeenCalledOnce());
  expect(onEvent).toHaveBeenCalledWith({ type: 'set', date: new Date(2024, 1, 29, 12) });
});

it('waits for the end of typing, and for the confirmation of a time', async () => {
  const typed = open('date');
  fireEvent.keyDown(typed.input, { key: '2' });
  fireEvent.change(typed.input, { target: { value: '0002-02-03' } });
  fireEvent.change(typed.input, { target: { value: '2025-02-03' } });
  expect(typed.onEvent).not.toHaveBeenCalled();
  fireEvent.keyDown(typed.input, { key: 'Enter' });
  await vi.waitFor(() =>
    expect(typed.onEvent).toHaveBeenCalledWith({ type: 'set', date: new Date(2025, 1, 3, 12) }),
  );

  const time = open('time');
  expect(time.input.value).toBe('12:00');
  fireEvent.change(time.input, { target: { value: '07:05' } });
  fireEvent.click(screen.getByRole('button', { name: '✓' }));
  await vi.waitFor(() =>
    expect(time.onEvent).toHaveBeenCalledWith({ type: 'set', date: new Date(2024, 0, 31, 7, 5) }),
  );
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

it('reports a dismissal, refuses a day out of bounds, and says nothing once it is gone', async () => {
  const { onEvent, input, unmount } = open('date', { maximumDate: new Date(2024, 1, 1) });
  fireEvent.change(input, { target: { value: '2024-02-02' } });
  expect(document.querySelector('dialog')).not.toBeNull();
  fireEvent.click(screen.getByRole('button', { name: '✕' }));
  await vi.waitFor(() => expect(onEvent).toHaveBeenCalledWith({ type: 'dismissed' }));
  unmount();

  const gone = open('date');
  gone.unmount();
  await Promise.resolve();
  expect(document.querySelector('dialog')).toBeNull();
  expect(gone.onEvent).not.toHaveBeenCalled();
});
