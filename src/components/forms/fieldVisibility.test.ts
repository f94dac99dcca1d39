import { expect, it } from 'vitest';
import { offsetThatShowsField } from './fieldVisibility';

const window800 = { windowHeight: 800, height: 60, scrollOffset: 0 };

it.each([
  // The keyboard has not reported: the visible part ends at 428.
  { bottom: 428, keyboardHeight: 336, scrollOffset: 0, expected: null },
  { bottom: 438, keyboardHeight: 336, scrollOffset: 0, expected: 58 },
  // It has: the visible part ends at 464.
  { bottom: 494, keyboardHeight: 300, scrollOffset: 200, expected: 278 },
  // On a zoomed page little is left above the keyboard: the field stays below the form's upper edge,
  { bottom: 190, keyboardHeight: 600, formTop: 100, scrollOffset: 200, expected: 230 },
  // and shows its end where not all of it can.
  { bottom: 190, keyboardHeight: 660, formTop: 100, scrollOffset: 200, expected: 250 },
  // A form never scrolls back by itself.
  { bottom: 100, keyboardHeight: 300, scrollOffset: 200, expected: null },
  { bottom: Number.NaN, keyboardHeight: 300, scrollOffset: 0, expected: null },
])('a field that ends at $bottom above a keyboard of $keyboardHeight', ({ bottom, expected, ...rest }) => {
  expect(offsetThatShowsField({ ...window800, ...rest, y: bottom - window800.height })).toBe(expected);
});
