import type { BadgeProps } from '@/components/controls/Badge';
import type { Translate } from '@/core/useAppTranslation';
import type { PermissionItem } from '@/notifications/types';

export interface PermissionTraits {
  /** It was granted once. */
  revoked?: boolean;
  /** No request of the system grants it: the user switches it on in the settings. */
  special?: boolean;
  /** Reminders don't need it. */
  optional?: boolean;
}

export function statusBadgeProps(
  { status, canAskAgain }: PermissionItem,
  t: Translate<'auth'>,
  { revoked, special, optional }: PermissionTraits = {},
): BadgeProps {
  const pending = (name: 'actionNeeded' | 'notEnabled'): BadgeProps => ({
    label: t(`permissions.status.${optional ? 'optional' : name}`),
    tone: optional ? 'neutral' : 'warning',
    icon: 'status-attention',
  });

  if (status === 'granted')
    return { label: t('permissions.status.enabled'), tone: 'success', icon: 'status-taken' };
  if (status === 'unsupported')
    return { label: t('permissions.status.mobileApp'), tone: 'neutral', icon: 'status-attention' };
  if (revoked) return { label: t('permissions.status.revoked'), tone: 'error', icon: 'status-missed' };
  if (special) return pending('actionNeeded');
  if (!canAskAgain)
    return { label: t('permissions.status.inSettings'), tone: 'error', icon: 'status-missed' };
  if (status === 'denied')
    return { label: t('permissions.status.denied'), tone: 'warning', icon: 'status-attention' };
  return pending('notEnabled');
}
