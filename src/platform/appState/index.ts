import { AppState as NativeAppState } from 'react-native';
import type { AppState, ForegroundState } from './types';

function toForegroundState(state: string | null): ForegroundState {
  return state === 'active' || state === 'background' ? state : 'inactive';
}

export const appState: AppState = {
  current: () => toForegroundState(NativeAppState.currentState),
  onChange(listener) {
    const subscription = NativeAppState.addEventListener('change', (state) =>
      listener(toForegroundState(state)),
    );
    return () => subscription.remove();
  },
};
