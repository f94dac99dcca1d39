import type { Sqlite } from './engine';
import { type FileAccess, mendHeader } from './fileHeader';

/*
 * SQLite's file system for the browser, with those of its faults mended that cost a family its data. Look at them
 * again when the package is updated; tests/browser/database.spec.ts shows whether they are still there.
 */

/** Every family's files lie there, under names that the pool gives them. */
const FOLDER = '.opfs-sahpool';

/**
 * More than the files and journals that usually stand there together, which are eight: without a free place no journal
 * begins, and nothing can be saved. Each place costs an open file, and time at every start.
 */
const POOL_CAPACITY = 12;
/** Databases that were set aside keep their places. */
const FREE_PLACES = 6;

declare global {
  interface FileSystemFileHandle {
    /** Only workers have it. */
    createSyncAccessHandle(): Promise<FileAccess>;
  }
}

/** What has been opened since the last start. Some may be opening still. */
let opened: Promise<FileAccess>[] = [];
/** The files of the pool that is at work. */
let files: FileAccess[] = [];
let pools = 0;

/**
 * Safari closes them for good when the process behind them ends, as an iPhone has it end while the page is in the
 * background. Tells it once: the pool has to be installed anew.
 */
export function haveFilesClosed(): boolean {
  if (!files.some(isClosed)) return false;
  files = [];
  return true;
}

function isClosed(file: FileAccess): boolean {
  try {
    file.getSize();
    return false;
  } catch {
    return true;
  }
}

/** Answers the name of the file system. A pool can neither be opened anew nor leave its name to another one. */
export async function installFilePool(sqlite: Sqlite): Promise<string> {
  // Also those that opened after another one had failed: the pool keeps hold of them, and no later try could have them.
  await Promise.allSettled(opened.map(async (opening) => (await opening).close()));
  opened = [];
  pools += 1;
  const name = `file-pool-${pools}`;
  await leavingFilesOnFailure(async () => {
    const pool = await sqlite.installOpfsSAHPoolVfs({
      name,
      directory: FOLDER,
      initialCapacity: POOL_CAPACITY,
    });
    // A first start that was cut off has made only some of the places, and the pool would settle for those.
    await pool.reserveMinimumCapacity(Math.max(POOL_CAPACITY, pool.getFileCount() + FREE_PLACES));
  });
  takeBackBrokenSaves(sqlite, name);
  // The first one was only a trial of the pool's.
  files = (await Promise.all(opened)).slice(1);
  return name;
}

/** When one of its files does not open, the pool clears up by deleting its whole folder. */
async function leavingFilesOnFailure(install: () => Promise<void>): Promise<void> {
  const folders = FileSystemDirectoryHandle.prototype;
  const fileHandles = FileSystemFileHandle.prototype;
  const { removeEntry } = folders;
  const { createSyncAccessHandle } = fileHandles;

  folders.removeEntry = async function (name, options) {
    if (!options?.recursive) await removeEntry.call(this, name);
  };
  fileHandles.createSyncAccessHandle = async function () {
    const opening = createSyncAccessHandle.call(this);
    opened.push(opening);
    const file = await opening;
    mendHeader(file);
    return file;
  };
  try {
    await install();
  } finally {
    folders.removeEntry = removeEntry;
    fileHandles.createSyncAccessHandle = createSyncAccessHandle;
  }
}

/**
 * A tab that is closed while it saves leaves a half-written file, and the journal with which SQLite takes that back.
 * SQLite asks first whether somebody is still writing, and the pool always says yes. Here nobody ever is: one tab holds
 * the files, and each transaction ends in the call that began it.
 */
function takeBackBrokenSaves({ capi, wasm }: Sqlite, pool: string): void {
  const nobodyWrites = wasm.installFunction('i(pp)', (_file: number, answer: number) => {
    wasm.poke32(answer, 0);
    return capi.SQLITE_OK;
  });
  const fileSystem = new capi.sqlite3_vfs(capi.sqlite3_vfs_find(pool));
  const open = wasm.functionEntry(Reflect.get(fileSystem, '$xOpen'));
  // The functions that all files share can be reached only through an open one.
  fileSystem.installMethod('xOpen', (vfs: number, name: number, file: number, flags: number, out: number) => {
    const code = open?.(vfs, name, file, flags, out);
    if (code === capi.SQLITE_OK) {
      const functions = new capi.sqlite3_io_methods(new capi.sqlite3_file(file).$pMethods);
      functions.installMethod('xCheckReservedLock', nobodyWrites);
    }
    return code;
  });
}
