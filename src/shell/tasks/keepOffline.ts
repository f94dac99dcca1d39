import { keepAppOffline } from '@/platform/offline';
import { inBackground } from '@/store/inBackground';

/** Copying the whole app takes its share of the machine: the first screen is drawn by then. */
const AFTER_START_MS = 500;

/** Has a browser keep the app for the times without its server. Gives its end. */
export function startKeepingOffline(): () => void {
  const timer = setTimeout(() => inBackground(keepAppOffline), AFTER_START_MS);
  return () => clearTimeout(timer);
}
