/** What is stored cannot be read with the key there is, or has no key any more. No further try will change that. */
export class UnreadableDataError extends Error {
  override readonly name = 'UnreadableDataError';
}

/** SQLite's own words for damage that it meets behind the beginning of a file. */
const DAMAGED = /database disk image is malformed/;

export function isDataUnreadable(error: unknown): boolean {
  return error instanceof UnreadableDataError || (error instanceof Error && DAMAGED.test(error.message));
}
