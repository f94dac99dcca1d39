import type { TextKey } from '@/core/textKeys';
import { systemSettings } from '@/platform/systemSettings';
import type { PermissionStatus } from './types';

/** The browser no longer asks, and a page cannot open its settings: all that is left is to say where they are. */
export function isBlockedInBrowser({ canAskAgain }: { canAskAgain?: boolean }): boolean {
  return canAskAgain === false && !systemSettings.isSupported;
}

/** What to say of notifications then. */
export function whyNotificationsAreBlocked(status?: PermissionStatus): TextKey<'auth'> {
  return status === 'unsupported' ? 'permissions.noNotifications' : 'permissions.blockedInBrowser';
}

/** What to say of the camera then. */
export function whyCameraIsBlocked(status?: PermissionStatus): TextKey<'auth'> {
  return status === 'unsupported' ? 'permissions.noCamera' : 'permissions.blockedInBrowser';
}
