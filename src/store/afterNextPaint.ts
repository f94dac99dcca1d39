import { appState } from '@/platform/appState';

/** A page that nobody looks at may draw nothing although it counts as visible. */
const LONGEST_WAIT_MS = 100;

/**
 * Waits until the user has seen the result of his tap. An app in the background draws nothing and may be
 * ended at any moment, so there, and on the way there, the wait is over at once.
 */
export function afterNextPaint(): Promise<void> {
  if (typeof requestAnimationFrame === 'undefined' || appState.current() !== 'active') {
    return Promise.resolve();
  }
  return new Promise((resolve) => {
    const stopWatching = appState.onChange(finish);
    const longestWait = setTimeout(finish, LONGEST_WAIT_MS);
    // The frame is drawn after its callbacks, and the next task follows the drawing.
    requestAnimationFrame(() => setTimeout(finish, 0));

    function finish() {
      stopWatching();
      clearTimeout(longestWait);
      resolve();
    }
  });
}
