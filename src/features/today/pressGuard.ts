interface Place {
  x: number;
  y: number;
}

const DOUBLE_PRESS_MS = 400;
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
  let started: Place | null = null;
  let last: { place: Place | null; at: number } | null = null;

  return {
    /** Called when a finger or the mouse goes down; a press without a place comes from the keyboard. */
    notePlace(place: Place): void {
      started = place;
    },

    /** False for a press that must not count. */
    accepts(): boolean {
      const press = { place: started, at: now() };
      const repeats =
        last !== null && press.at - last.at < DOUBLE_PRESS_MS && isSamePlace(press.place, last.place);
      started = null;
      last = press;
      return !repeats;
    },
  };
}

function isSamePlace(a: Place | null, b: Place | null): boolean {
  // The keyboard acts where the focus is, which is where the press before it was.
  return !a || !b || Math.hypot(a.x - b.x, a.y - b.y) < FINGER_WIDTH;
}
