export type ForegroundState = 'active' | 'inactive' | 'background';

export interface AppState {
  current(): ForegroundState;
  /** Calls back on every change, until the returned function is called. */
  onChange(listener: (state: ForegroundState) => void): () => void;
}
