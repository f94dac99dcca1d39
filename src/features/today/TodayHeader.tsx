import type { AuthMode, SyncStatus } from '@/store/storeState';

export interface TodayHeaderProps {
  selectedDateIso: string;
  today: string;
  spaceName: string;
  authMode: AuthMode;
  syncStatus: SyncStatus;
  /** Changes that wait to be sent. */
  outboxCount: number;
  unreadCount: number;
  notificationsOpen: boolean;
  /** Signs in again when the session has expired, else synchronises. */
  onPressSync: () => void;
  onOpenNotifications: () => void;
}

/** The line above the day that stays when the day scrolls. */
export function TodayHeader(_props: TodayHeaderProps) {
  return null;
}
