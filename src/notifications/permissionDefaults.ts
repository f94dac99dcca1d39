import type { PermissionItem, PermissionsSnapshot } from './types';

/** "done" once the permission setup was finished, put off or found complete. It outlives a sign-out. */
export const PERMISSIONS_SETUP_PREF_KEY = 'kalvio_permissions_setup_v1';
/** What was granted last, so that a withdrawn permission is noticed. It outlives a sign-out. */
export const PERMISSIONS_BASELINE_PREF_KEY = 'kalvio_permissions_baseline_v1';

/** For permissions that this phone or build does not have. */
export const UNSUPPORTED_PERMISSION_ITEM: PermissionItem = { status: 'unsupported', canAskAgain: false };

/** What screens show before the first probe. */
export function createInitialPermissionsSnapshot(): PermissionsSnapshot {
  return {
    notifications: { status: 'undetermined', canAskAgain: true },
    camera: { status: 'undetermined', canAskAgain: true },
    fullScreenIntent: UNSUPPORTED_PERMISSION_ITEM,
    exactAlarms: UNSUPPORTED_PERMISSION_ITEM,
    batteryOptimization: UNSUPPORTED_PERMISSION_ITEM,
    installPackages: UNSUPPORTED_PERMISSION_ITEM,
    disabledChannels: [],
    manufacturer: '',
    sdkInt: 0,
    dndActive: false,
  };
}
