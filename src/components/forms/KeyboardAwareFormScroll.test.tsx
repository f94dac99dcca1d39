import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { TextInputField } from '../controls/TextInputField';
import { KeyboardAwareFormScroll } from './KeyboardAwareFormScroll';

let reportHeight = (_height: number) => {};
vi.mock('@/platform/keyboard', () => ({
  softKeyboard: {
    onHeightChange(listener: (height: number) => void) {
      reportHeight = listener;
      return () => {};
    },
    dismiss() {},
  },
}));

const scroll = vi.fn();
beforeEach(() => {
  vi.useFakeTimers();
  Element.prototype.scroll = scroll;
  scroll.mockReset();
  // jsdom lays nothing out. Here the window above the keyboard is 500 high, and every field ends at 750.
  vi.spyOn(document.documentElement, 'clientHeight', 'get').mockReturnValue(500);
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 690, 300, 60));
  window.dispatchEvent(new Event('resize'));
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function form() {
  return (
    <KeyboardAwareFormScroll>
      <TextInputField label="Name" />
    </KeyboardAwareFormScroll>
  );
}

it('scrolls the field above the keyboard as soon as that has shown', () => {
  render(form());
  fireEvent.focus(screen.getByLabelText('Name'));
  act(() => reportHeight(300));
  expect(scroll).not.toHaveBeenCalled();
  act(() => void vi.advanceTimersByTime(100));
  // 750 less the visible 464, and 48 further.
  expect(scroll).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ top: 334 }));
});

it('checks nothing any more when the form has gone', () => {
  const { unmount } = render(form());
  act(() => reportHeight(300));
  fireEvent.focus(screen.getByLabelText('Name'));
  unmount();
  vi.runAllTimers();
  expect(scroll).not.toHaveBeenCalled();
});
