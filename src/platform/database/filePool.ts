import type { Sqlite } from './engine';
import { type FileAccess, mendHeader } from './fileHeader';

/*
 * SQLite's file system for the browser, with those of its faults mended that cost a family its data. Look at them
 * again when the package is updated; tests/browser/database.spec.ts shows whether they are still there.
 */

export const FILE_POOL = 'opfs-sahpool';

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

export async function installFilePool(sqlite: Sqlite): Promise<void> {
  await leavingFilesOnFailure(async () => {
    const pool = await sqlite.installOpfsSAHPoolVfs({ initialCapacity: POOL_CAPACITY });
    // A first start that was cut off has made only some of the places, and the pool would settle for those.
    await pool.reserveMinimumCapacity(Math.max(POOL_CAPACITY, pool.getFileCount() + FREE_PLACES));
  });
  takeBackBrokenSaves(sqlite);
}

/**
 * When one of its files does not open, the pool clears up by deleting its whole folder. And it keeps hold of the files
 * that open after that one, so that no later try could have them.
 */
async function leavingFilesOnFailure(install: () => Promise<void>): Promise<void> {
  const folders = FileSystemDirectoryHandle.prototype;
  const files = FileSystemFileHandle.prototype;
  const { removeEntry } = folders;
  const { createSyncAccessHandle } = files;
  const opened: ReturnType<typeof createSyncAccessHandle>[] = [];

  folders.removeEntry = async function (name, options) {
    if (!options?.recursive) await removeEntry.call(this, name);
  };
  files.createSyncAccessHandle = async function () {
    const opening = createSyncAccessHandle.call(this);
    opened.push(opening);
    const file = await opening;
    mendHeader(file);
    return file;
  };
  try {
    await install();
  } catch (error) {
    await Promise.allSettled(opened.map(async (opening) => (await opening).close()));
    throw error;
  } finally {
    folders.removeEntry = removeEntry;
    files.createSyncAccessHandle = createSyncAccessHandle;
  }
}

/**
 * A tab that is closed while it saves leaves a half-written file, and the journal with which SQLite takes that back.
 * SQLite asks first whether somebody is still writing, and the pool always says yes. Here nobody ever is: one tab holds
 * the files, and each transaction ends in the call that began it.
 */
function takeBackBrokenSaves({ capi, wasm }: Sqlite): void {
  const nobodyWrites = wasm.installFunction('i(pp)', (_file: number, answer: number) => {
    wasm.poke32(answer, 0);
    return capi.SQLITE_OK;
  });
  const fileSystem = new capi.sqlite3_vfs(capi.sqlite3_vfs_find(FILE_POOL));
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
