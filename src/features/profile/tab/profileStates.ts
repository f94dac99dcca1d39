import type { BadgeTone } from '@/components/controls/Badge';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { getEffectiveMemberVisibility } from '@/domain/members/access';
import type { FamilyMember } from '@/domain/records/member';
import type { ReminderSettings } from '@/domain/records/settings';
import type { PermissionHealth } from '@/notifications/types';
import type { SyncStatus } from '@/store/storeState';
import { DEFAULT_PRE_REMINDER_MINUTES } from '../reminders/preReminder';
import { quietWindow } from '../reminders/quietHours';

/* What the rows of the profile tab say of the settings behind them. */

interface SyncLook {
  label: TextKey<'profile'>;
  tone: BadgeTone;
  icon: string;
}

const SYNCED: SyncLook = { label: 'main.syncSynced', tone: 'success', icon: 'status-taken' };

const SYNC_LOOKS: Record<SyncStatus, SyncLook> = {
  auth_expired: { label: 'main.syncSignIn', tone: 'error', icon: 'status-attention' },
  error: { label: 'main.syncError', tone: 'error', icon: 'status-missed' },
  offline: { label: 'main.syncOffline', tone: 'warning', icon: 'sys-offline' },
  syncing: { label: 'main.syncSyncing', tone: 'primary', icon: 'sys-sync' },
  idle: SYNCED,
  synced: SYNCED,
  // The next synchronisation settles it by itself.
  conflict: SYNCED,
};

export function syncLook(isSignedIn: boolean, status: SyncStatus): SyncLook {
  return isSignedIn ? SYNC_LOOKS[status] : { label: 'main.syncLocal', tone: 'neutral', icon: 'sys-offline' };
}

/** Names the most telling of the reminder settings: the quiet hours, else the early reminder, else the banner. */
export function remindersSummary(settings: ReminderSettings, lng: string): string {
  const texts = { ns: 'profile' as const, lng };
  if (settings.quietHoursEnabled) {
    const { start, end } = quietWindow(settings);
    return `${start}–${end}`;
  }
  if (settings.preReminderEnabled) {
    const mins = settings.preReminderMinutes ?? DEFAULT_PRE_REMINDER_MINUTES;
    return tCore('main.remindersPreStatus', { ...texts, mins });
  }
  return tCore(
    settings.showFullScreenBanner === false ? 'main.remindersConfigureStatus' : 'main.remindersBannerStatus',
    texts,
  );
}

export function remindersSubtitle({ enabled, repeatAfterMinutes }: ReminderSettings, lng: string): string {
  const texts = { ns: 'profile' as const, lng };
  if (!enabled) return tCore('main.remindersPaused', texts);
  if (!repeatAfterMinutes) return tCore('main.remindersEnabled', texts);
  return tCore('main.repeatEveryMins', { ...texts, mins: repeatAfterMinutes });
}

export function privacySummary(member: FamilyMember | undefined): TextKey<'profile'> {
  const visibility = member && getEffectiveMemberVisibility(member);
  if (visibility === 'PRIVATE') return 'main.visibilityPrivate';
  return visibility === 'FAMILY_SUPERVISED' ? 'main.visibilitySupervised' : 'main.visibilityDefault';
}

interface PermissionsLook {
  iconTone: 'neutral' | 'warning' | 'error';
  badgeLabel?: string;
  badgeTone?: BadgeTone;
}

/** The worst comes first: what was taken away, what is missing, what would help. */
export function permissionsLook(health: PermissionHealth | null, lng: string): PermissionsLook {
  const texts = { ns: 'profile' as const, lng };
  if (!health) return { iconTone: 'neutral' };
  if (health.revokedKeys.length > 0) {
    return { iconTone: 'error', badgeLabel: tCore('main.permRevoked', texts), badgeTone: 'error' };
  }
  const count = health.criticalIssues.length;
  if (count > 0) {
    const badgeLabel = tCore('main.permNeededCount', { ...texts, count });
    return { iconTone: 'warning', badgeLabel, badgeTone: 'warning' };
  }
  return health.recommendedIssues.length > 0
    ? { iconTone: 'neutral', badgeLabel: tCore('main.permTip', texts), badgeTone: 'warning' }
    : { iconTone: 'neutral', badgeLabel: tCore('main.permOk', texts), badgeTone: 'success' };
}
