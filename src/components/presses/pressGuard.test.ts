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
  const accepted = presses.map(([at, x, isRest]) => {
    guard.noteStart({ at, isRest, ...(x !== null && { place: { x, y: 0 } }) });
    return guard.accepts();
  });
  expect(accepted).toEqual(expected);
});

it('goes by the clock where it did not see a press begin', () => {
  let now = 0;
  const guard = createPressGuard(() => now);
  const accepted = [0, 200, 900].map((at) => {
    now = at;
    return guard.accepts();
  });
  expect(accepted).toEqual([true, false, true]);
});

it('knows the rest of a press on something that it does not guard', () => {
  const guard = createPressGuard();
  const place = { x: 0, y: 0 };
  guard.noteStart({ at: 0, place });
  guard.noteStart({ at: 150, place });
  expect(guard.accepts()).toBe(false);
});

it.each([true, false])('lets what a double press has started go on later (%s)', (isGuarded) => {
  const guard = createPressGuard();
  const accepted: boolean[] = [];
  for (const at of [0, 150]) {
    guard.noteStart({ at, place: { x: 0, y: 0 } });
    // The second half falls on the button while it is disabled.
    if (isGuarded && at === 0) accepted.push(guard.accepts());
    guard.noteEnd();
  }
  expect([...accepted, guard.accepts()]).not.toContain(false);
});

it('takes what comes without a press, as from a screen reader, for no rest of the last one', () => {
  const guard = createPressGuard();
  const place = { x: 0, y: 0 };
  const isRest = [0, 150].map((at) => {
    guard.noteStart({ at, place });
    const answer = guard.isHandlingRest();
    guard.noteEnd();
    return answer;
  });
  expect([...isRest, guard.isHandlingRest()]).toEqual([false, true, false]);
});
