let last: Promise<unknown> = Promise.resolve();

/**
 * Runs the calls to the phone's databases one after another: a statement that slipped into a running transaction would
 * be rolled back with it.
 *
 * A restart of the app's code takes its turn here, too. It does not close the files: a transaction that it cut off would
 * lock them until the phone ends the app, and nothing could be saved.
 */
export function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  const result = last.then(work);
  last = result.catch(() => {});
  return result;
}
