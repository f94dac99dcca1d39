import { systemSettings } from '@/platform/systemSettings';

/** The browser no longer asks, and a page cannot open its settings: all that is left is to say where they are. */
export function isBlockedInBrowser({ canAskAgain }: { canAskAgain?: boolean }): boolean {
  return canAskAgain === false && !systemSettings.isSupported;
}
