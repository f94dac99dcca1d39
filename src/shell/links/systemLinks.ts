import { parseNotificationDeepLink } from '@/notifications/targets';
import { isInviteLink, redirectSystemPath } from './redirectSystemPath';

/** Links that the shell opens by itself, once the app can show their screen. */
export function isOpenedByShell(link: string): boolean {
  return isInviteLink(link) || parseNotificationDeepLink(link) !== null;
}

/**
 * Tells the navigation what to open for a link of the system. It leaves to the shell what that opens, or the
 * screen would open twice; a start then begins at the gate.
 */
export function routeSystemLink({ path, initial }: { path: string; initial: boolean }): string | null {
  const opened = isOpenedByShell(path) ? null : redirectSystemPath({ path });
  return opened ?? (initial ? '/' : null);
}
