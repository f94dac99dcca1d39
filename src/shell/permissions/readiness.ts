import type { PermissionItem, PermissionsSnapshot } from '@/notifications/types';

/** How far reminders can be relied on. Battery, camera and package installs never count. */
export interface Readiness {
  readyCount: number;
  /** Without anything to grant, everything is ready. */
  totalCount: number;
  percent: number;
  isReady: boolean;
}

export function readinessOf(snapshot: PermissionsSnapshot, showFullScreenBanner: boolean): Readiness {
  const { notifications, fullScreenIntent, exactAlarms } = snapshot;
  const counted = [
    { item: notifications, isReady: areNotificationsReady(snapshot) },
    ...(showFullScreenBanner ? [{ item: fullScreenIntent, isReady: isGranted(fullScreenIntent) }] : []),
    { item: exactAlarms, isReady: isGranted(exactAlarms) },
  ].filter(({ item }) => isSupported(item));

  const totalCount = counted.length;
  const readyCount = counted.filter(({ isReady }) => isReady).length;
  return {
    readyCount,
    totalCount,
    percent: totalCount === 0 ? 100 : Math.round((readyCount / totalCount) * 100),
    isReady: readyCount === totalCount,
  };
}

/** A muted channel drops its notifications although the app may post them. */
export function areNotificationsReady({ notifications, disabledChannels }: PermissionsSnapshot): boolean {
  return !isMissing(notifications) && disabledChannels.length === 0;
}

/** The system would still show its request for at least one of the two that it has a request for. */
export function canAskForAny({ notifications, camera }: PermissionsSnapshot): boolean {
  return [notifications, camera].some((item) => isMissing(item) && item.canAskAgain);
}

export function isGranted({ status }: PermissionItem): boolean {
  return status === 'granted';
}

export function isSupported({ status }: PermissionItem): boolean {
  return status !== 'unsupported';
}

export function isMissing(item: PermissionItem): boolean {
  return isSupported(item) && !isGranted(item);
}
