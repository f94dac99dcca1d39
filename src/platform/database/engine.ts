import type initSqlite from '@evolu/sqlite-wasm';
import { INVALID_KEY_MESSAGE, isValidRaw256BitHexKey } from './keyPragma';
import type { SqlValue } from './types';

export type Sqlite = Awaited<ReturnType<typeof initSqlite>>;
type OpenDatabase = InstanceType<Sqlite['oo1']['DB']>;

/** Members that the package's types leave out: addresses of the file system's functions. */
type FileSystemCalls = InstanceType<Sqlite['capi']['sqlite3_vfs']> & Record<'$xAccess' | '$xDelete', number>;

export interface Statement {
  sql: string;
  params: readonly SqlValue[];
}

interface OpenFile {
  name: string;
  keyHex: string | undefined;
  database: OpenDatabase;
}

export interface OpenedFile {
  handle: number;
  cipherVersion: string | null;
}

/** Large pages: a saved family is one text of megabytes, which small pages would scatter over hundreds of writes. */
const PAGE_SIZE = 65_536;

/** Before SQLite is loaded: it would write to the console what its callers learn from the error anyway. */
export function silenceSqlite(): void {
  Object.assign(globalThis, { sqlite3ApiConfig: { warn() {}, error() {} } });
}

/** The encrypted SQLite itself, without any waiting: the browser runs it in a worker, tests in their own process. */
export class DatabaseEngine {
  private readonly files = new Map<number, OpenFile>();
  private lastHandle = 0;

  constructor(
    private readonly sqlite: Sqlite,
    /** Name of the file system below the encryption, which has one of its own above each. */
    private fileSystem: string,
    /**
     * "EXCLUSIVE" where a file has one connection at a time. Otherwise SQLite looks at the file and its journal again
     * before every statement.
     */
    private readonly lockingMode: 'NORMAL' | 'EXCLUSIVE',
  ) {}

  open(name: string, keyHex: string | undefined): OpenedFile {
    const database = this.connect(name, keyHex);
    this.lastHandle += 1;
    this.files.set(this.lastHandle, { name, keyHex, database });
    const cipherVersion =
      keyHex === undefined ? null : String(database.selectValue('SELECT sqlite3mc_version()'));
    return { handle: this.lastHandle, cipherVersion };
  }

  /** Has all that is open lie in another file system, which holds the same files. The former one has lost its own. */
  moveTo(fileSystem: string): void {
    this.fileSystem = fileSystem;
    for (const [handle, file] of this.files) {
      file.database.close();
      // Gone when the user has cleared the browser's data. An empty file would pass for a family whose key is lost.
      if (this.exists(file.name)) file.database = this.connect(file.name, file.keyHex);
      else this.files.delete(handle);
    }
  }

  private connect(name: string, keyHex: string | undefined): OpenDatabase {
    if (keyHex !== undefined && !isValidRaw256BitHexKey(keyHex)) throw new Error(INVALID_KEY_MESSAGE);
    const database = new this.sqlite.oo1.DB({
      filename: `/${name}`,
      flags: 'c',
      vfs: `multipleciphers-${this.fileSystem}`,
    });
    try {
      // ChaCha20 rather than the phone's AES: without help from the processor it takes half the time.
      if (keyHex !== undefined) database.exec(`PRAGMA cipher = 'chacha20'; PRAGMA key = 'raw:${keyHex}'`);
      database.exec(`PRAGMA page_size = ${PAGE_SIZE}; PRAGMA locking_mode = ${this.lockingMode}`);
      // Deleted rows are overwritten: they hold a family's health. Whoever opened the file set this for one connection only.
      database.exec('PRAGMA secure_delete = ON');
      // The first read, which fails when the key does not fit the file. Write-ahead logging is not for these file systems.
      database.exec('PRAGMA journal_mode = TRUNCATE; SELECT count(*) FROM sqlite_master');
      return database;
    } catch (error) {
      database.close();
      throw error;
    }
  }

  exec(handle: number, sql: string): void {
    this.get(handle).exec(sql);
  }

  run(handle: number, { sql, params }: Statement): number {
    return Number(this.get(handle).exec({ sql, bind: params }).changes());
  }

  all(handle: number, { sql, params }: Statement): unknown[] {
    return this.get(handle).selectObjects(sql, params);
  }

  transaction(handle: number, statements: readonly Statement[]): void {
    const database = this.get(handle);
    database.exec('BEGIN');
    try {
      for (const { sql, params } of statements) database.exec({ sql, bind: params });
      database.exec('COMMIT');
    } catch (error) {
      try {
        database.exec('ROLLBACK');
      } catch {
        // A full disk, for one, has ended the transaction already. What counts is the first reason.
      }
      throw error;
    }
  }

  close(handle: number): void {
    this.files.get(handle)?.database.close();
    this.files.delete(handle);
  }

  exists(name: string): boolean {
    const { capi, wasm } = this.sqlite;
    const answer = wasm.alloc(8);
    try {
      const code = this.callFileSystem('$xAccess', name, capi.SQLITE_ACCESS_EXISTS, answer);
      return code === capi.SQLITE_OK && wasm.peek32(answer) !== 0;
    } finally {
      wasm.dealloc(answer);
    }
  }

  /** Deletes the file with its companions; absent ones are passed over. */
  delete(name: string): void {
    for (const suffix of ['', '-wal', '-shm', '-journal']) this.callFileSystem('$xDelete', name + suffix, 0);
  }

  private get(handle: number): OpenDatabase {
    const file = this.files.get(handle);
    if (!file) throw new Error('The database is closed');
    return file.database;
  }

  /** SQLite offers no call that finds or deletes a file, but every file system it runs on has both. */
  private callFileSystem(operation: '$xAccess' | '$xDelete', name: string, ...rest: number[]): number {
    const { capi, wasm } = this.sqlite;
    const pointer = capi.sqlite3_vfs_find(this.fileSystem);
    const fileSystem = new capi.sqlite3_vfs(pointer) as FileSystemCalls;
    const path = wasm.allocCString(`/${name}`, false);
    try {
      return wasm.functionEntry(fileSystem[operation])?.(pointer, path, ...rest);
    } finally {
      wasm.dealloc(path);
      fileSystem.dispose();
    }
  }
}
