import initSqlite from '@evolu/sqlite-wasm';
import wasmAddress from '@evolu/sqlite-wasm/wasm';
import { DatabaseEngine, type Sqlite, silenceSqlite } from './engine';
import { type EngineAnswer, type EngineRequest, runInEngine } from './engineCalls';
import { haveFilesClosed, installFilePool } from './filePool';
import { DatabaseInUseError } from './types';

/** A page that is loaded again waits for its former self to let go of the files; another tab never does. */
const WAIT_FOR_FILES_MS = 3000;

let starting: Promise<DatabaseEngine> | undefined;
let sqlite: Sqlite | undefined;
let engine: DatabaseEngine | undefined;

/**
 * A failed start is tried again with the next request: the other tab may be closed by then. Files that the browser has
 * closed are opened anew before a request meets them: repeated after it failed on them, it could be done twice.
 */
function getEngine(): Promise<DatabaseEngine> {
  if (haveFilesClosed()) starting = undefined;
  starting ??= startEngine().catch((error) => {
    starting = undefined;
    throw error;
  });
  return starting;
}

async function startEngine(): Promise<DatabaseEngine> {
  // Pages without HTTPS have neither, nor do some browsers.
  if (!navigator.locks || !navigator.storage)
    throw new DOMException('The browser gives this page no files', 'SecurityError');
  [sqlite] = await Promise.all([sqlite ?? loadSqlite(), claimFiles()]);
  const fileSystem = await installFilePool(sqlite);
  engine ??= new DatabaseEngine(sqlite, fileSystem, 'EXCLUSIVE');
  engine.moveTo(fileSystem);
  return engine;
}

async function loadSqlite() {
  silenceSqlite();
  // The module asks for import.meta.url, which the bundler replaces by this registry; a worker starts without one.
  Object.assign(globalThis, { __ExpoImportMetaRegistry: { url: self.location.href } });
  const options = {
    print() {},
    printErr() {},
    wasmBinary: await (await fetch(wasmAddress)).arrayBuffer(),
  };
  return initSqlite(options);
}

let areFilesOurs = false;

/** Keeps the files for this tab until it closes, also when the start fails after it: the next one would wait for itself. */
function claimFiles(): Promise<void> {
  return new Promise((resolve, reject) => {
    if (areFilesOurs) return resolve();
    const signal = AbortSignal.timeout(WAIT_FOR_FILES_MS);
    navigator.locks
      .request('kalvio-database', { signal }, () => {
        areFilesOurs = true;
        resolve();
        return new Promise<never>(() => {});
      })
      // A browser that lets the page store nothing refuses at once: no other tab is to blame.
      .catch((error) => reject(signal.aborted ? new DatabaseInUseError() : error));
  });
}

// Starts before the first request, while the page still draws. A failure is told to the requests.
getEngine().catch(() => {});

self.onmessage = async ({ data }: MessageEvent<EngineRequest | 'leave'>) => {
  // It comes after the last save, and lets go of the files. At once: Safari halts a worker that waits for something, such as
  // files that are being opened anew, and would keep them.
  if (data === 'leave') return self.close();
  const { id, method, args } = data;
  let answer: EngineAnswer;
  try {
    answer = { id, result: runInEngine(await getEngine(), method, args) };
  } catch (error) {
    const { name, message } = error instanceof Error ? error : new Error(String(error));
    answer = { id, failure: { name, message } };
  }
  self.postMessage(answer);
};
