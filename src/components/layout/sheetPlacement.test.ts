import { expect, it } from 'vitest';
import { placeSheet } from './sheetPlacement';

it.each([
  { window: 800, keyboard: 0, top: 24, bottom: 0, maxHeight: 704, below: 24 },
  { window: 800, keyboard: 0, top: 24, bottom: 20, maxHeight: 704, below: 32 },
  { window: 800, keyboard: 300, top: 24, bottom: 20, maxHeight: 452, below: 16 },
  // Less than the least height is left above the keyboard.
  { window: 400, keyboard: 300, top: 24, bottom: 0, maxHeight: 240, below: 16 },
])('places a sheet in a window of $window above a keyboard of $keyboard', (given) => {
  const placed = placeSheet({
    windowHeight: given.window,
    keyboardHeight: given.keyboard,
    insets: { top: given.top, bottom: given.bottom },
  });
  expect(placed).toEqual({ maxHeight: given.maxHeight, innerSpaceBelow: given.below });
});
