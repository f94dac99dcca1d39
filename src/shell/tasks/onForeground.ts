import { todayIso } from '@/core/dates';
import { appState } from '@/platform/appState';

const MINUTE_MS = 60_000;

/** Calls back on every return to the app, until the returned function is called. */
export function onForeground(listener: () => void): () => void {
  return appState.onChange((state) => {
    if (state === 'active') listener();
  });
}

/** Calls back when a new day begins while the app stays open, until the returned function is called. */
export function onNewDay(listener: () => void): () => void {
  let today = todayIso();
  const timer = setInterval(() => {
    if (todayIso() === today) return;
    today = todayIso();
    listener();
  }, MINUTE_MS);
  return () => clearInterval(timer);
}

/** One end for several subscriptions. */
export function endAll(...ends: (() => void)[]): () => void {
  return () => {
    for (const end of ends) end();
  };
}
