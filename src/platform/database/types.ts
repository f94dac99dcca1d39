export type SqlValue = string | number | null;

export interface DatabaseOptions {
  /** 64 lower-case hexadecimal digits: the raw key. Without it the file is opened as a plain database. */
  keyHex?: string;
}

/** Collects the write statements of one transaction; nothing runs before the task has ended. */
export interface TransactionStatements {
  run(sql: string, params?: readonly SqlValue[]): void;
}

/**
 * One open database file. Calls run one after another in the order they were made.
 * The connection chooses the journal mode itself: callers issue no "PRAGMA journal_mode".
 */
export interface DatabaseConnection {
  /** The cipher library's version, or null for a file without a key or a build without the library. */
  readonly cipherVersion: string | null;
  /** Runs one or several statements that take no parameters. */
  exec(sql: string): Promise<void>;
  /** Runs one statement and gives the number of rows it changed. */
  run(sql: string, params?: readonly SqlValue[]): Promise<number>;
  all<Row>(sql: string, params?: readonly SqlValue[]): Promise<Row[]>;
  first<Row>(sql: string, params?: readonly SqlValue[]): Promise<Row | null>;
  /** Runs everything that the task collects, or nothing: a failure rolls all of it back. */
  transaction(task: (statements: TransactionStatements) => void): Promise<void>;
  close(): Promise<void>;
}

/** Another tab of the browser holds the database files; only one can. */
export class DatabaseInUseError extends Error {
  override readonly name = 'DatabaseInUseError';
  constructor() {
    super('The data is open in another tab');
  }
}
