import { appState } from '@/platform/appState';

/** A page that nobody looks at may draw nothing although it counts as visible. */
const LONGEST_WAIT_MS = 100;
/** Somebody who scrolls at once leaves the app no rest. */
const LONGEST_WAIT_FOR_REST_MS = 600;

/** Waits until the user has seen the result of his tap. */
export function afterNextPaint(): Promise<void> {
  if (typeof requestAnimationFrame === 'undefined') return Promise.resolve();
  // The frame is drawn after its callbacks, and the next task follows the drawing.
  return waitInForeground(LONGEST_WAIT_MS, (finish) => requestAnimationFrame(() => setTimeout(finish, 0)));
}

/** Waits until the app has drawn all that it is about to, however many pictures that takes. */
export async function afterDrawing(): Promise<void> {
  await afterNextPaint();
  if (typeof requestIdleCallback === 'undefined') return afterNextPaint();
  return waitInForeground(LONGEST_WAIT_FOR_REST_MS, (finish) => requestIdleCallback(finish));
}

/**
 * An app in the background draws nothing and may be ended at any moment, so there, and on the way there, a wait is
 * over at once.
 */
function waitInForeground(longestMs: number, begin: (finish: () => void) => void): Promise<void> {
  if (appState.current() !== 'active') return Promise.resolve();
  return new Promise((resolve) => {
    const stopWatching = appState.onChange(finish);
    const longestWait = setTimeout(finish, longestMs);
    begin(finish);

    function finish() {
      stopWatching();
      clearTimeout(longestWait);
      resolve();
    }
  });
}
