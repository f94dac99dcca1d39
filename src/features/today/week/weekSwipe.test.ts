/*
 * Pins the limits of the swipe arithmetic with values on or just past them, so a changed constant
 * or comparison shows up here.
 */
import { expect, it, test } from 'vitest';
import { followFinger, isWeekSwipe, slideDistances, turnOnRelease } from './weekSwipe';

// Both bounds are strict: 16 pixels are not yet enough, and 25 across with 20 down fails because
// 1.25 * 20 is exactly 25.
it.each([
  { move: 'sideways', dx: 20, dy: 5, taken: true },
  { move: 'too short', dx: -16, dy: 0, taken: false },
  { move: 'aslant', dx: 25, dy: 20, taken: false },
  { move: 'down', dx: 10, dy: 80, taken: false },
])('leaves all but sideways moves to the screen: $move', ({ dx, dy, taken }) => {
  expect(isWeekSwipe(dx, dy)).toBe(taken);
});

it.each([
  { release: 'far to the left', dx: -39, vx: 0, turn: 1 },
  { release: 'a fast flick to the left', dx: -20, vx: -0.5, turn: 1 },
  { release: 'far to the right', dx: 39, vx: 0, turn: -1 },
  { release: 'a fast flick to the right', dx: 20, vx: 0.5, turn: -1 },
  { release: 'a short slow drag', dx: 30, vx: 0.2, turn: null },
])('turns the week by distance or speed: $release', ({ dx, vx, turn }) => {
  expect(turnOnRelease(dx, vx)).toBe(turn);
});

test('the strip follows the finger up to a limit, and fades on the way', () => {
  expect(followFinger(0, 400)).toEqual({ offset: 0, opacity: 1 });
  // The limit is 400 * 0.56 = 224. Half of it fades the strip by half of 0.45, to 0.775.
  expect(followFinger(-112, 400)).toEqual({ offset: -112, opacity: 0.775 });
  expect(followFinger(900, 400).offset).toBeCloseTo(224);
  // 110 * 0.56 is 61.6, so the lower bound of 120 applies.
  expect(followFinger(900, 110).offset).toBe(120);
});

test('a week slides by a share of the strip, within bounds', () => {
  // 340 * 0.74 = 251.6 gives 252, and 252 * 0.78 = 196.56 gives 197.
  expect(slideDistances(340)).toEqual({ out: 252, in: 197 });
  expect(slideDistances(1200).out).toBe(260);
  expect(slideDistances(120).out).toBe(120);
});
