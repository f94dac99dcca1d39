import { appState } from '@/platform/appState';

/** Calls back on every return to the app, until the returned function is called. */
export function onForeground(listener: () => void): () => void {
  return appState.onChange((state) => {
    if (state === 'active') listener();
  });
}

/** One end for several subscriptions. */
export function endAll(...ends: (() => void)[]): () => void {
  return () => {
    for (const end of ends) end();
  };
}
