import { expect, it } from 'vitest';
import { createPressGuard } from './pressGuard';

it.each<[string, Array<[ms: number, x: number | null]>, boolean[]]>([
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
])('%s', (_case, presses, expected) => {
  let now = 0;
  const guard = createPressGuard(() => now);
  const accepted = presses.map(([ms, x]) => {
    now = ms;
    if (x !== null) guard.noteStart({ x, y: 0 });
    return guard.accepts();
  });
  expect(accepted).toEqual(expected);
});

it('takes the system at its word for a press of its own', () => {
  const guard = createPressGuard(() => 0);
  const press = (isSeparate: boolean) => {
    guard.noteStart({ x: 0, y: 0, isSeparate });
    return guard.accepts();
  };
  expect([press(true), press(true), press(false)]).toEqual([true, true, false]);
});
