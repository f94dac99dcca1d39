import type { DatabaseEngine } from './engine';

export type EngineMethod = 'open' | 'exec' | 'run' | 'all' | 'transaction' | 'close' | 'exists' | 'delete';

/** Calls a method of the engine, wherever it runs. */
export type CallEngine = <Method extends EngineMethod>(
  method: Method,
  ...args: Parameters<DatabaseEngine[Method]>
) => Promise<ReturnType<DatabaseEngine[Method]>>;

/** What the page sends to the worker. */
export interface EngineRequest {
  id: number;
  method: EngineMethod;
  args: unknown[];
}

/** What the worker answers. An error crosses over as its name and message. */
export type EngineAnswer =
  { id: number; result: unknown } | { id: number; failure: { name: string; message: string } };

export function runInEngine(engine: DatabaseEngine, method: EngineMethod, args: unknown[]): unknown {
  return Reflect.apply(engine[method], engine, args);
}
