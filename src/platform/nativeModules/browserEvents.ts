import type { NativeEventName } from './types';

const listeners = new Map<NativeEventName, Set<(payload: string) => void>>();

/** Listens on the channel of the native modules, whether or not one is present, until the returned function is called. */
export function onNativeEvent(name: NativeEventName, listener: (payload: string) => void): () => void {
  const group = listeners.get(name) ?? new Set();
  listeners.set(name, group.add(listener));
  return () => void group.delete(listener);
}

/** Tells whether the app runs so far in this page that it hears the event. */
export function hasNativeListeners(name: NativeEventName): boolean {
  return Boolean(listeners.get(name)?.size);
}

/** What a module that lives in the page sends its events with. */
export function emitNativeEvent(name: NativeEventName, payload: string): void {
  for (const listener of [...(listeners.get(name) ?? [])]) listener(payload);
}
