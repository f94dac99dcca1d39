/*
 * Picks the look of an inbox item from its data alone: an icon name from what it is about, and two
 * theme colours from its severity.
 */
import type { Palette } from '@/design';
import type { InboxItem, NotificationSeverity } from '@/notifications/types';

/**
 * The first match wins, so these categories outrank route and id: a FAMILY item keeps its icon
 * even if it leads to '/profile/updates'.
 */
export function inboxItemIcon({ id, category, careEventId, actionRoute }: InboxItem): string {
  if (category === 'FAMILY') return 'nav-family';
  if (category === 'CABINET') return 'nav-medications';
  if (category === 'INTAKE') return careEventId ? 'fam-care-event' : 'nav-schedule';
  if (actionRoute?.pathname === '/profile/updates') return 'sys-ota';
  if (id.startsWith('sys:perm:') || id === 'sys:auth_expired') return 'sys-security';
  return 'nav-notifications';
}

interface SeverityColors {
  tile: string;
  /** Marks what is unread. */
  mark: string;
}

/**
 * Success and info share the same mark and differ only in the tile.
 */
export function severityColors(severity: NotificationSeverity, colors: Palette): SeverityColors {
  switch (severity) {
    case 'error':
      return { tile: colors.errorContainer, mark: colors.error };
    case 'warning':
      return { tile: colors.warningContainer, mark: colors.warning };
    case 'success':
      return { tile: colors.successContainer, mark: colors.primary };
    case 'info':
      return { tile: colors.primarySoft, mark: colors.primary };
  }
}
