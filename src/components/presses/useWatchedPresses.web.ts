import { useEffect } from 'react';
import type { ViewProps } from 'react-native';
import { isSecondHalf, notePressEnd, notePressStart } from './pressOnce';

/** A browser sees each press as a click. */
export function useWatchedPresses(): ViewProps {
  useEffect(() => {
    const stop = new AbortController();
    const options = { capture: true, signal: stop.signal };
    window.addEventListener('click', watch, options);
    window.addEventListener('keydown', watchKey, options);
    window.addEventListener('keyup', watchKey, options);
    return () => stop.abort();
  }, []);
  return {};
}

/** A browser makes a click of each repetition of a key, the first one long after the press. */
let isKeyHeld = false;

function watchKey({ repeat }: KeyboardEvent): void {
  isKeyHeld = repeat;
}

const PRESSABLE = 'button, a, label, input, textarea, select, [tabindex]';
/** What the present press, double or not, began on, and where that was. */
let begunOn: Element | null = null;
let area: DOMRect | undefined;

function watch(event: PointerEvent): void {
  const { timeStamp: at, clientX: x, clientY: y, detail: count, pointerType, target } = event;
  if (count === 0) notePressStart({ at, isRest: isKeyHeld || undefined });
  else notePressStart({ at, place: { x, y }, isRest: restByCount(count, pointerType) });
  // Once the click has reached what it is meant for.
  setTimeout(notePressEnd);

  const pressed = target instanceof Element ? target.closest(PRESSABLE) : null;
  if (!isSecondHalf()) {
    begunOn = pressed;
    area = pressed?.getBoundingClientRect();
  } else if (count > 0 && pressed !== begunOn && area && holds(area, x, y)) {
    // It fell on what has taken the place of the first half's: a dialog's answer, the row below a list that closed.
    event.preventDefault();
    event.stopPropagation();
  }
}

const holds = ({ left, right, top, bottom }: DOMRect, x: number, y: number) =>
  x >= left && x <= right && y >= top && y <= bottom;

/**
 * A browser counts the clicks of a mouse that belong together, by the user's own settings. A finger's may each count
 * as the first.
 */
function restByCount(count: number, pointerType: string): boolean | undefined {
  return count > 1 || (pointerType === 'mouse' ? false : undefined);
}
