import { useEffect } from 'react';
import type { ViewProps } from 'react-native';
import { notePressStart } from './pressOnce';

/** A browser counts the clicks that belong together, by the user's own settings; a key's click counts as none. */
export function useWatchedPresses(): ViewProps {
  useEffect(() => {
    window.addEventListener('click', watch, true);
    return () => window.removeEventListener('click', watch, true);
  }, []);
  return {};
}

function watch({ clientX: x, clientY: y, detail: count }: MouseEvent): void {
  notePressStart(count === 0 ? null : { x, y, isSeparate: count === 1 });
}
