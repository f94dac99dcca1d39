/*
 * Builds the inbox feed from store values, the clock and the current user, and returns `open`
 * together with the props of the sheet. The feed is derived at each drawing and not kept, so a
 * change in the store or a new minute shows without further steps. Only the visibility is state of
 * its own.
 */
import { useDeferredValue, useState } from 'react';
import { useNowTimeHHmm, useTodayIso } from '@/core/useClock';
import type { FamilyMember } from '@/domain/records/member';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { buildNotificationInboxFeed, countUnreadInboxNotifications } from '@/notifications/inboxFeed';
import type { InboxItem } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { acknowledgeReminder, clearInboxLog, openInboxItem } from '../todayActions';

/** The inbox behind the bell. */
export function useTodayInbox(currentUser: FamilyMember | undefined) {
  const [visible, setVisible] = useState(false);
  const logEntries = useKalvioStore((state) => state.notificationLog);
  const readIds = useKalvioStore((state) => state.notificationReadIds);
  const familyReminders = useKalvioStore((state) => state.familyReminders);
  const availableUpdate = useKalvioStore((state) => state.availableUpdate);
  const permissionHealth = useKalvioStore((state) => state.permissionHealth);
  const syncStatus = useKalvioStore((state) => state.syncStatus);
  const snapshot = useKalvioStore((state) => state.snapshot);
  const today = useTodayIso();
  const nowTime = useNowTimeHHmm();

  // It looks through the whole family: the day, or a marked intake, is painted first.
  const shownSnapshot = useDeferredValue<AppSnapshot | null>(snapshot, null);
  // The first drawing has no deferred snapshot yet, so the list is empty and the unread count is 0
  // until the next one.
  const items = !shownSnapshot
    ? []
    : buildNotificationInboxFeed({
        logEntries,
        readIds,
        familyReminders,
        snapshot: shownSnapshot,
        currentUser,
        availableUpdate,
        permissionHealth,
        syncStatus,
        todayIsoStr: today,
        nowTimeHHmmStr: nowTime,
      });
  const close = () => setVisible(false);
  return {
    // The sheet opens at once with what the store holds; the refresh is not waited for.
    open() {
      setVisible(true);
      inBackground(() => useKalvioStore.getState().refreshNotificationInbox());
    },
    sheet: {
      visible,
      items,
      unreadCount: countUnreadInboxNotifications(items),
      hasLocalLog: logEntries.length > 0,
      onClose: close,
      // Closes first, so that the modal doesn't stay above what the item opens.
      onPressItem(item: InboxItem) {
        close();
        openInboxItem(item);
      },
      onAckFamilyReminder: acknowledgeReminder,
      // Sends the ids of the items as last drawn, of all categories. One that arrives later stays
      // unread.
      onMarkAllRead: () =>
        inBackground(() => useKalvioStore.getState().markAllNotificationsRead(items.map((item) => item.id))),
      onClearLog: clearInboxLog,
    },
  };
}
