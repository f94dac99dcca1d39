import type { PostedNotification } from '@/platform/notifications/types';
import { logEntryFromOsNotification } from '../notificationLog';
import { isPresentedUpdateNotification } from '../targets';
import type { NotificationAdapter, NotificationLogEntry } from '../types';
import { attempt } from './attempt';
import type { Device } from './device';
import { asksToOpen } from './tray';

type UpdatePushListener = (data: Record<string, unknown>) => void;

type ReceivingMembers = Pick<
  NotificationAdapter,
  'subscribeForegroundUpdatePush' | 'subscribeIncomingNotifications' | 'getPresentedNotificationEntries'
> & { reportUpdatePush: UpdatePushListener };

/**
 * What arrives from outside. An update push while the app is in front is not shown: the app looks for the
 * update at once instead.
 */
export function createReceiving({ notifications, appState }: Device): ReceivingMembers {
  const updateListeners = new Set<UpdatePushListener>();

  function reportUpdatePush(data: Record<string, unknown>): void {
    for (const listener of [...updateListeners]) {
      try {
        listener(data);
      } catch {
        // The others still hear of it.
      }
    }
  }

  notifications.setPresentationRule((notification) => {
    if (!isPresentedUpdateNotification(notification) || appState.current() !== 'active') return true;
    reportUpdatePush({ ...notification.data });
    return false;
  });

  return {
    reportUpdatePush,
    subscribeForegroundUpdatePush(listener) {
      updateListeners.add(listener);
      return () => void updateListeners.delete(listener);
    },
    subscribeIncomingNotifications: (listener) =>
      notifications.onReceived((notification) => {
        const entry = toLogEntry(notification);
        if (entry) listener(entry);
      }),
    getPresentedNotificationEntries: () =>
      attempt(
        async () => (await notifications.getPresented()).flatMap((shown) => toLogEntry(shown) ?? []),
        [],
      ),
  };
}

function toLogEntry(notification: PostedNotification): NotificationLogEntry | null {
  // Whoever reads the inbox has opened the app.
  if (asksToOpen(notification)) return null;
  return logEntryFromOsNotification({ ...notification, dateMs: notification.dateMs ?? Date.now() });
}
