import { useEffect } from 'react';
import type { ViewProps } from 'react-native';
import { notePressEnd, notePressStart } from './pressOnce';

/** A browser sees each press as a click. */
export function useWatchedPresses(): ViewProps {
  useEffect(() => {
    window.addEventListener('click', watch, true);
    return () => window.removeEventListener('click', watch, true);
  }, []);
  return {};
}

function watch({ timeStamp: at, clientX: x, clientY: y, detail: count, pointerType }: PointerEvent): void {
  if (count === 0) notePressStart({ at });
  else notePressStart({ at, place: { x, y }, isRest: restByCount(count, pointerType) });
  // Once the click has reached what it is meant for.
  setTimeout(notePressEnd);
}

/**
 * A browser counts the clicks of a mouse that belong together, by the user's own settings. A finger's may each count
 * as the first.
 */
function restByCount(count: number, pointerType: string): boolean | undefined {
  return count > 1 || (pointerType === 'mouse' ? false : undefined);
}
