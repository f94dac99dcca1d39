import { useIsFocused } from 'expo-router';
import { useState, useSyncExternalStore } from 'react';
import { appState } from '@/platform/appState';

/**
 * Which of the banners may stand above the day. One that comes while Today is looked at would push "Taken" away from
 * under the finger: it waits below the day, and moves up once the user has been elsewhere.
 */
export function useBannersOnTop<Kind>(present: readonly Kind[]): readonly Kind[] {
  const isFocused = useIsFocused();
  const isInForeground = useSyncExternalStore(appState.onChange, appState.current) === 'active';
  const [onTop, setOnTop] = useState(present);
  const next = isFocused && isInForeground ? onTop.filter((kind) => present.includes(kind)) : present;
  if (next.length === onTop.length && next.every((kind) => onTop.includes(kind))) return onTop;
  setOnTop(next);
  return next;
}
