/** What SQLite and SQLCipher say of a file that the key does not open. */
const WRONG_KEY = /not a database|sqlite_notadb|hmac check failed/;

/** Words of the same kind of failure, but also of a driver's name or a quoted statement. */
const ABOUT_ENCRYPTION = /cipher|decrypt/;

/** Failures that pass, or that the user can mend: locked, unreadable, full, out of memory, not permitted. */
const OTHER_REASON =
  /busy|locked|i\/o|ioerr|full|no space|memory|nomem|permission|sqlite_perm|denied|read-?only|unable to open|cannot open|cantopen/;

/** Tells whether the key does not fit the file, or its beginning is damaged: then no further try will open it. */
export function isSqlCipherDecryptionError(error: unknown): boolean {
  const text = describe(error).toLowerCase();
  return WRONG_KEY.test(text) || (ABOUT_ENCRYPTION.test(text) && !OTHER_REASON.test(text));
}

/** The error's message with its code, where the driver gives one. */
function describe(error: unknown): string {
  if (!(error instanceof Error)) return String(error);
  return 'code' in error ? `${error.message} ${error.code}` : error.message;
}
