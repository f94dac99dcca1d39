import type { AppState, ForegroundState } from './types';

function current(): ForegroundState {
  return typeof document !== 'undefined' && document.visibilityState === 'hidden' ? 'background' : 'active';
}

export const appState: AppState = {
  current,
  onChange(listener) {
    if (typeof document === 'undefined') return () => {};
    const report = () => listener(current());
    document.addEventListener('visibilitychange', report);
    return () => document.removeEventListener('visibilitychange', report);
  },
};
