import { useEffect } from 'react';
import type { ViewProps } from 'react-native';
import { forgetPress, isSecondHalf, notePressEnd, notePressStart } from './pressOnce';

/** A browser sees each press as a click. */
export function useWatchedPresses(): ViewProps {
  useEffect(() => {
    const stop = new AbortController();
    const options = { capture: true, signal: stop.signal };
    window.addEventListener('click', watch, options);
    window.addEventListener('keydown', watchKey, options);
    window.addEventListener('keyup', watchKey, options);
    window.addEventListener('focusin', watchFocus, options);
    return () => stop.abort();
  }, []);
  return {};
}

/** A browser makes a click of each repetition of a key, the first one long after the press. */
let isKeyHeld = false;

function watchKey({ key, repeat }: KeyboardEvent): void {
  isKeyHeld = repeat;
  // Whoever moves on in between means the next press.
  if (key !== 'Enter' && key !== ' ') forgetPress();
}

/** So does who moves the focus otherwise, as with voice control. A dialog that opens or closes moves it by itself. */
function watchFocus({ target, relatedTarget }: FocusEvent): void {
  const [to, from] = [target, relatedTarget].map((node) => (node instanceof Element ? node : null));
  if (to && from && to.matches(':focus-visible') && to.closest('dialog') === from.closest('dialog'))
    forgetPress();
}

const PRESSABLE = 'button, a, input, textarea, [tabindex]:not(dialog)';
/** What a second press turns back. */
const TOGGLE = '[aria-checked], [aria-expanded], [aria-pressed]';
/** What the present press, double or not, began on, and where. */
let begun: { on: Element | null; x: number; y: number } = { on: null, x: 0, y: 0 };
let clickedAt = Number.NEGATIVE_INFINITY;

function watch(event: PointerEvent): void {
  const { timeStamp: at, clientX: x, clientY: y, detail: count, target } = event;
  if (count === 0) notePressStart({ at, isRest: isKeyHeld || undefined });
  else notePressStart({ at, place: { x, y }, isRest: restByCount(event) });
  clickedAt = at;
  // Once the click has reached what it is meant for.
  setTimeout(notePressEnd);

  const pressed = pressableOf(target);
  // Small things stand close together, as the days of a week: where the first one still is, its neighbour is meant.
  if (isSecondHalf() && pressed !== begun.on && isStillThere(begun)) notePressEnd();
  if (!isSecondHalf()) {
    begun = { on: pressed, x, y };
  } else if (pressed !== begun.on || pressed?.matches(TOGGLE)) {
    // Something else has come under the finger: a dialog's answer, what lay beneath it, the next row of a list.
    event.preventDefault();
    event.stopPropagation();
  }
}

const pressableOf = (node: unknown) => (node instanceof Element ? node.closest(PRESSABLE) : null);

// Where nothing is drawn, as in tests, the page does not know what lies at a place.
const isStillThere = ({ on, x, y }: typeof begun) => pressableOf(document.elementFromPoint?.(x, y)) === on;

/** Some let the clicks of a double one lie seconds apart, and would have to wait as long before each next step. */
const SLOWEST_DOUBLE_CLICK_MS = 1500;

/**
 * A browser counts the clicks of a mouse that belong together, by the user's own settings. A finger's may each count
 * as the first.
 */
function restByCount({ timeStamp, detail: count, pointerType }: PointerEvent): boolean | undefined {
  if (count > 1 && timeStamp - clickedAt < SLOWEST_DOUBLE_CLICK_MS) return true;
  return pointerType === 'mouse' ? false : undefined;
}
