export interface Press {
  /** When it was made, by the system's clock, in milliseconds. A busy app hears of it much later. */
  at: number;
  /** Absent for the keyboard's. */
  place?: { x: number; y: number };
  /** Whether it belongs to the one before, where the system counts presses itself. */
  isRest?: boolean;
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
 * 3. What comes without a press counts: a screen reader's, or what a press has started and goes on later.
 */
export function createPressGuard() {
  let last: Press | null = null;
  let isRest = false;

  return {
    /** Called when a press begins, whatever it falls on. */
    noteStart(press: Press): void {
      isRest = press.isRest ?? (last !== null && isRestOf(last, press));
      last = press;
    },

    /** Called when it has been handled. */
    noteEnd(): void {
      isRest = false;
    },

    /** Called when it was none, as with a finger that scrolls, or when the user has gone elsewhere since. */
    forget(): void {
      isRest = false;
      last = null;
    },

    /** Tells whether the press that is being handled is the rest of the one before. */
    isHandlingRest: () => isRest,
  };
}

function isRestOf(last: Press, { at, place }: Press): boolean {
  if (at - last.at >= DOUBLE_PRESS_MS) return false;
  // A key acts where the focus is, which stays where it was.
  if (!place || !last.place) return place === last.place;
  return Math.hypot(place.x - last.place.x, place.y - last.place.y) < FINGER_WIDTH;
}
