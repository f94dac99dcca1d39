export interface PressStart {
  x: number;
  y: number;
  /** The system knows it for a press of its own, however soon after the last one it comes. */
  isSeparate?: boolean;
}

export const DOUBLE_PRESS_MS = 400;
/** Two presses this close are one finger's, in pixels. */
const FINGER_WIDTH = 28;

/**
 * Tells a press from the rest of a double press. Marking an intake puts the next one under the finger, so the
 * second tap would mark that as well.
 *
 * 1. A press within moments of the last one, at the same place, belongs to it. So does each that follows it
 *    as fast, also a key that is held down.
 * 2. Presses at different places count each, however fast.
 */
export function createPressGuard(now: () => number = Date.now) {
  let start: PressStart | null = null;
  let last: { start: PressStart | null; at: number } | null = null;

  return {
    /** Called when a press begins, with null for one without a place: the keyboard's. */
    noteStart(place: PressStart | null): void {
      start = place;
    },

    /** False for a press that must not count. */
    accepts(): boolean {
      const press = { start, at: now() };
      const repeats =
        last !== null &&
        !start?.isSeparate &&
        press.at - last.at < DOUBLE_PRESS_MS &&
        isSamePlace(start, last.start);
      start = null;
      last = press;
      return !repeats;
    },
  };
}

function isSamePlace(a: PressStart | null, b: PressStart | null): boolean {
  // A key acts where the focus is, which stays where it was.
  if (!a || !b) return a === b;
  return Math.hypot(a.x - b.x, a.y - b.y) < FINGER_WIDTH;
}
