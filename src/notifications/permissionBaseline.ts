import { safeParseJsonObj } from '@/data/wire/readJson';
import { numberOr } from '@/domain/records/storedNumbers';
import type { PermissionKey, PermissionsSnapshot } from './types';

/** In the order in which missing permissions are listed. */
export const PERMISSION_KEYS: readonly PermissionKey[] = [
  'notifications',
  'notificationChannels',
  'fullScreenIntent',
  'exactAlarms',
  'batteryOptimization',
  'camera',
  'installPackages',
];

/** What was ever granted on this device: only so a permission that was taken away differs from one never given. */
export interface PermissionBaseline {
  grantedKeys: PermissionKey[];
  /** The app's build when the permissions were last looked at; 0 for none. */
  lastBuildNumber: number;
}

export function parsePermissionBaseline(stored: string | null | undefined): PermissionBaseline | null {
  const { grantedKeys, lastBuildNumber } = safeParseJsonObj(stored ?? '');
  if (!Array.isArray(grantedKeys)) return null;
  const known = grantedKeys.flatMap((stored) => PERMISSION_KEYS.find((key) => key === stored) ?? []);
  return { grantedKeys: [...new Set(known)], lastBuildNumber: numberOr(lastBuildNumber, 0) };
}

export function extractCurrentlyGrantedKeys(snapshot: PermissionsSnapshot): PermissionKey[] {
  return PERMISSION_KEYS.filter((key) =>
    key === 'notificationChannels'
      ? snapshot.notifications.status === 'granted' && snapshot.disabledChannels.length === 0
      : snapshot[key].status === 'granted',
  );
}

/** Adds what is granted now. Nothing ever leaves the baseline. */
export function mergePermissionBaseline(
  baseline: PermissionBaseline | null | undefined,
  snapshot: PermissionsSnapshot,
  currentBuildNumber: number,
): PermissionBaseline {
  const granted = [...(baseline?.grantedKeys ?? []), ...extractCurrentlyGrantedKeys(snapshot)];
  return {
    grantedKeys: [...new Set(granted)],
    lastBuildNumber: currentBuildNumber > 0 ? currentBuildNumber : (baseline?.lastBuildNumber ?? 0),
  };
}
