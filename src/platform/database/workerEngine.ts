import type { DatabaseEngine } from './engine';
import type { CallEngine, EngineAnswer, EngineMethod, EngineRequest } from './engineCalls';
import { DatabaseInUseError } from './types';

declare global {
  interface Window {
    /** Started by the page of a build, while the app's code is still loading. */
    databaseWorker?: Worker;
  }
}

interface Waiting {
  resolve(result: unknown): void;
  reject(error: Error): void;
}

/** Runs the engine in a worker: only there does the browser offer files that are written without waiting. */
export function startWorkerEngine(): CallEngine {
  // The bundler recognises a worker by this very form.
  const worker = window.databaseWorker ?? new Worker(new URL('./database.worker', window.location.href));
  // Until now it ended the worker that the page had started: see tools/speedUpStart.mjs.
  window.onbeforeunload = null;
  const waiting = new Map<number, Waiting>();
  let lastId = 0;
  let failure: Error | undefined;

  worker.onmessage = ({ data: answer }: MessageEvent<EngineAnswer>) => {
    const request = waiting.get(answer.id);
    waiting.delete(answer.id);
    if ('failure' in answer) request?.reject(toError(answer.failure));
    else request?.resolve(answer.result);
  };
  // The worker answers for the errors of its requests: one that arrives here means that it did not start.
  worker.onerror = (event) => {
    failure = new Error(`The database worker did not start: ${event.message}`);
    for (const { reject } of waiting.values()) reject(failure);
    waiting.clear();
  };

  // Safari keeps a page that was left for its back button, and with it the files: the app opened anew would wait for them
  // in vain. Brought back as it was, the page would write over what that one has saved.
  addEventListener('pagehide', ({ persisted }) => {
    if (!persisted) return;
    // The last change is saved once the page is hidden, which it is after this event.
    if (document.visibilityState === 'hidden') leave();
    else addEventListener('visibilitychange', leave, { once: true });
  });
  // In the place of the page's own, which a build sets for as long as it loads.
  window.onpageshow = ({ persisted }) => persisted && location.reload();

  function leave() {
    failure = new Error('The page was left');
    worker.postMessage('leave');
  }

  function send(method: EngineMethod, args: unknown[]): Promise<unknown> {
    if (failure) return Promise.reject(failure);
    return new Promise((resolve, reject) => {
      lastId += 1;
      waiting.set(lastId, { resolve, reject });
      worker.postMessage({ id: lastId, method, args } satisfies EngineRequest);
    });
  }

  return async <Method extends EngineMethod>(method: Method, ...args: Parameters<DatabaseEngine[Method]>) =>
    (await send(method, args)) as ReturnType<DatabaseEngine[Method]>;
}

function toError({ name, message }: { name: string; message: string }): Error {
  return name === 'DatabaseInUseError'
    ? new DatabaseInUseError()
    : Object.assign(new Error(message), { name });
}
