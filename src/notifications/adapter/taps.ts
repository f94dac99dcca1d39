import type { NotificationTap } from '@/platform/notifications/types';
import { buildNotificationResponseDedupKey } from '../targets';
import type { NotificationAdapter } from '../types';
import type { Device } from './device';

/** A tap may be delivered twice: as the one that opened the app, and to the listener. */
const SAME_TAP_MS = 10_000;
const MOST_REMEMBERED_TAPS = 50;

export function createTaps({ notifications }: Device): Pick<NotificationAdapter, 'subscribeNotificationTap'> {
  return {
    subscribeNotificationTap(listener) {
      const handledAt = new Map<string, number>();
      let isActive = true;

      function isRepeated({ actionIdentifier, notification }: NotificationTap): boolean {
        const now = Date.now();
        const key = buildNotificationResponseDedupKey({
          identifier: notification.identifier,
          actionIdentifier,
          notificationDate: notification.dateMs,
          data: notification.data,
        });
        if (Math.abs(now - (handledAt.get(key) ?? Number.NEGATIVE_INFINITY)) < SAME_TAP_MS) return true;
        handledAt.set(key, now);
        if (handledAt.size > MOST_REMEMBERED_TAPS) {
          for (const [old, time] of handledAt) if (now - time >= SAME_TAP_MS) handledAt.delete(old);
        }
        return false;
      }

      function handle(tap: NotificationTap): void {
        const { identifier, data } = tap.notification;
        if (!isActive || !data || isRepeated(tap)) return;
        if (identifier) notifications.dismiss(identifier).catch(() => {});
        // Or the next start would open the same place again.
        notifications.clearLaunchTap().catch(() => {});
        listener({ ...data });
      }

      const stop = notifications.onTap(handle);
      notifications.getLaunchTap().then(
        (tap) => tap && handle(tap),
        () => {},
      );
      return () => {
        isActive = false;
        stop();
      };
    },
  };
}
