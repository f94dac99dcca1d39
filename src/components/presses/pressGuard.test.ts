import { expect, it } from 'vitest';
import { createPressGuard } from './pressGuard';

it.each<[string, Array<[at: number, x: number | null, isRest?: boolean]>, boolean[]]>([
  [
    'a double press',
    [
      [0, 100],
      [150, 104],
    ],
    [true, false],
  ],
  [
    'a key held down',
    [
      [0, null],
      [300, null],
      [600, null],
      [900, null],
    ],
    [true, false, false, false],
  ],
  [
    'two buttons pressed fast',
    [
      [0, 100],
      [60, 220],
    ],
    [true, true],
  ],
  [
    'one button pressed twice on purpose',
    [
      [0, 100],
      [700, 100],
    ],
    [true, true],
  ],
  [
    'presses that the system counts by itself',
    [
      [0, 100, false],
      [100, 100, false],
      [800, 100, true],
    ],
    [true, true, false],
  ],
])('%s', (_case, presses, expected) => {
  const guard = createPressGuard();
  const counted = presses.map(([at, x, isRest]) => {
    guard.noteStart({ at, isRest, ...(x !== null && { place: { x, y: 0 } }) });
    return !guard.isHandlingRest();
  });
  expect(counted).toEqual(expected);
});

const place = { x: 0, y: 0 };

it('takes what comes without a press for no rest: a screen reader, or what a double press has started', () => {
  const guard = createPressGuard();
  for (const at of [0, 150]) {
    guard.noteStart({ at, place });
    guard.noteEnd();
  }
  expect(guard.isHandlingRest()).toBe(false);
});

it('takes fast scrolling at one place for no press, nor what follows it', () => {
  const guard = createPressGuard();
  for (const at of [0, 150]) {
    guard.noteStart({ at, place });
    guard.forget();
  }
  expect(guard.isHandlingRest()).toBe(false);
  guard.noteStart({ at: 300, place });
  expect(guard.isHandlingRest()).toBe(false);
});
