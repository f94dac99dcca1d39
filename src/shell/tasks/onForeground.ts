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
export function onNewDay(listener: () => void, readDay: () => string = todayIso): () => void {
  let day = readDay();
  const timer = setInterval(() => {
    if (readDay() === day) return;
    day = readDay();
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
