import { extractFamilyInviteToken } from '@/domain/cabinet/codes';
import { logEntryFromOsNotification } from '@/notifications/notificationLog';
import { parseNotificationDeepLink, parseNotificationTarget } from '@/notifications/targets';
import { inBackground } from '@/store/inBackground';
import { bringInvite } from '../auth/waitingInvite';
import type { ShellServices } from '../shellServices';
import { isInviteLink } from './redirectSystemPath';
import type { TargetOpener, TargetRouter } from './targetOpener';

/** What leads into the app from outside: tapped notifications and opened links. */
export function createIncoming(
  { getState, notifications }: ShellServices,
  opener: TargetOpener,
  router: Pick<TargetRouter, 'push'>,
) {
  return {
    handleTap(data: Record<string, unknown>): void {
      const target = parseNotificationTarget(data);
      if (!target) return;
      inBackground(() => recordAsRead(data));
      if (target.kind === 'updates') inBackground(() => notifications.dismissUpdateNotifications());
      opener.open(target);
    },

    handleUrl(url: string | null): void {
      if (!url) return;
      if (isInviteLink(url)) {
        const token = extractFamilyInviteToken(url);
        if (!token) return;
        bringInvite(getState(), token);
        opener.noteOpening();
        // At once: its screen also serves those who have not signed in.
        router.push({ pathname: '/invite/[token]', params: { token } });
        return;
      }
      const target = parseNotificationDeepLink(url);
      if (target) opener.open(target);
    },
  };

  async function recordAsRead(data: Record<string, unknown>): Promise<void> {
    const text = (value: unknown) => (typeof value === 'string' ? value : null);
    const entry = logEntryFromOsNotification({ title: text(data.title), body: text(data.body), data });
    if (!entry) return;
    // A tap that starts the app comes before the inbox is there.
    await getState().bootstrap();
    await getState().recordReceivedNotification(entry);
    await getState().markNotificationRead(entry.id);
  }
}
