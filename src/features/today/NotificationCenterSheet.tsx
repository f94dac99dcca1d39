import type { InboxItem } from '@/notifications/types';

export interface NotificationCenterSheetProps {
  visible: boolean;
  onClose: () => void;
  /** Unread ones first, then the newest. */
  items: readonly InboxItem[];
  unreadCount: number;
  /** Received notifications are kept, which can be cleared. */
  hasLocalLog: boolean;
  onPressItem: (item: InboxItem) => void;
  onAckFamilyReminder: (familyReminderId: string) => void;
  onMarkAllRead: () => void;
  onClearLog: () => void;
}

export function NotificationCenterSheet(_props: NotificationCenterSheetProps) {
  return null;
}
