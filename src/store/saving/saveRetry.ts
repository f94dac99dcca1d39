import { appState } from '@/platform/appState';

const FIRST_PAUSE_MS = 5000;
/** A try writes the whole family, and a full disk may stay full for days. */
const LONGEST_PAUSE_MS = 60_000;

/**
 * Calls back after ever longer pauses, and whenever the app leaves the foreground, where it may be ended at any
 * moment; until the returned function is called.
 */
export function keepRetrying(tryAgain: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  function wait(pauseMs: number) {
    timer = setTimeout(() => {
      wait(Math.min(2 * pauseMs, LONGEST_PAUSE_MS));
      tryAgain();
    }, pauseMs);
  }
  wait(FIRST_PAUSE_MS);
  const stopWatching = appState.onChange((state) => {
    if (state !== 'active') tryAgain();
  });
  return () => {
    clearTimeout(timer);
    stopWatching();
  };
}
