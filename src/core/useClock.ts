import { useSyncExternalStore } from 'react';
import { nowTimeHHmm, todayIso } from './dates';

const MINUTE_MS = 60_000;

/**
 * Today's date, for components. They can't call `todayIso` themselves: the compiler memoises a call whose
 * arguments stay the same, so the screen would keep the day on which it was opened.
 */
export function useTodayIso(): string {
  return useSyncExternalStore(subscribeToMinutes, readToday);
}

/** The time of day as "HH:mm", for components, for the same reason. */
export function useNowTimeHHmm(): string {
  return useSyncExternalStore(subscribeToMinutes, readTime);
}

const readToday = () => todayIso();
const readTime = () => nowTimeHHmm();

const listeners = new Set<() => void>();
let timer: ReturnType<typeof setTimeout> | undefined;

/** One timer serves all. A phone that slept calls back as soon as it wakes. */
function subscribeToMinutes(onMinute: () => void): () => void {
  listeners.add(onMinute);
  timer ??= waitForNextMinute();
  return () => {
    listeners.delete(onMinute);
    if (listeners.size > 0) return;
    clearTimeout(timer);
    timer = undefined;
  };
}

function waitForNextMinute() {
  return setTimeout(
    () => {
      timer = waitForNextMinute();
      for (const notify of listeners) notify();
    },
    MINUTE_MS - (Date.now() % MINUTE_MS),
  );
}
