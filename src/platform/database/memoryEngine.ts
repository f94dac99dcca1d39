import { DatabaseEngine, silenceSqlite } from './engine';
import { type CallEngine, type EngineMethod, runInEngine } from './engineCalls';

/** Runs the engine right here, with files in memory that live as long as the process: for tests. */
export function startMemoryEngine(): CallEngine {
  let loading: Promise<DatabaseEngine> | undefined;
  return async <Method extends EngineMethod>(method: Method, ...args: Parameters<DatabaseEngine[Method]>) => {
    loading ??= loadEngine();
    return runInEngine(await loading, method, args) as ReturnType<DatabaseEngine[Method]>;
  };
}

async function loadEngine(): Promise<DatabaseEngine> {
  silenceSqlite();
  // Left out of the browser build, where the worker carries the engine.
  const { default: initSqlite } = await import(/* @metro-ignore */ '@evolu/sqlite-wasm');
  // Tests look into a file through a second connection.
  return new DatabaseEngine(await initSqlite(), 'unix-none', 'NORMAL');
}
