const LONGEST_RESTART_MS = 5000;

let last: Promise<unknown> = Promise.resolve();

/**
 * Runs the calls to the phone's databases one after another: a statement that slipped into a running transaction would
 * be rolled back with it.
 */
export function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  const result = last.then(work);
  last = result.catch(() => {});
  return result;
}

/**
 * A restart of the app's code takes its turn, too. It does not close the files: a transaction that it cut off would
 * lock them until the phone ends the app, and nothing could be saved.
 */
export function restartInTurn(restart: () => Promise<void>): Promise<void> {
  return inTurn(async () => {
    await restart();
    // The restart follows in a moment. Until then nothing more is written.
    await new Promise((resolve) => setTimeout(resolve, LONGEST_RESTART_MS));
    throw new Error('The app did not restart');
  });
}
