import { appConfig, isDevSandboxHost } from '@/core/appConfig';
import { permissions } from '@/platform/permissions';
import type { PermissionAnswer } from '@/platform/permissions/types';
import { systemSettings } from '@/platform/systemSettings';
import { notificationAdapter } from './notificationAdapter';
import { createInitialPermissionsSnapshot, UNSUPPORTED_PERMISSION_ITEM } from './permissionDefaults';
import type { AlarmCapabilities, PermissionItem, PermissionsSnapshot } from './types';

export {
  createInitialPermissionsSnapshot,
  PERMISSIONS_BASELINE_PREF_KEY,
  PERMISSIONS_SETUP_PREF_KEY,
} from './permissionDefaults';

/** The Android versions that brought each permission. Before, the app simply may. */
const SDK_WITH = {
  batteryOptimization: 23,
  installPackages: 26,
  exactAlarms: 31,
  notifications: 33,
  fullScreenIntent: 34,
} as const;

/** Probes everything that reminders and the scanner depend on. A probe that fails reads as not known yet. */
export function getAppPermissionsSnapshot(): Promise<PermissionsSnapshot> {
  return probePermissions(permissions.read('camera'));
}

/** The same with the camera not known yet: a browser takes its time to look for one. */
export function getReminderPermissionsSnapshot(): Promise<PermissionsSnapshot> {
  return probePermissions(Promise.resolve(null));
}

async function probePermissions(
  cameraAnswer: Promise<PermissionAnswer | null>,
): Promise<PermissionsSnapshot> {
  const unknown = () => null;
  const [notifications, camera, capabilities] = await Promise.all([
    permissions.read('notifications').catch(unknown),
    cameraAnswer.catch(unknown),
    notificationAdapter.getNativeAlarmCapabilities().catch(unknown),
  ]);
  return describePermissions({
    notifications,
    camera,
    capabilities,
    isSandbox: isDevSandboxHost(),
    installsPackages: appConfig.enableDirectApkUpdater,
  });
}

export function describePermissions(probe: {
  notifications: PermissionAnswer | null;
  camera: PermissionAnswer | null;
  capabilities: AlarmCapabilities | null;
  isSandbox: boolean;
  installsPackages: boolean;
}): PermissionsSnapshot {
  const initial = createInitialPermissionsSnapshot();
  const sdkInt = probe.capabilities?.sdkInt ?? 0;
  const notifications = toItem(probe.notifications) ?? initial.notifications;
  const camera = toItem(probe.camera) ?? initial.camera;
  const phone = probe.isSandbox || sdkInt <= 0 ? null : probe.capabilities;
  if (!phone) return { ...initial, notifications, camera, sdkInt };

  return {
    notifications:
      phone.notificationsEnabled === false
        ? { status: 'denied', canAskAgain: sdkInt >= SDK_WITH.notifications && notifications.canAskAgain }
        : notifications,
    camera,
    fullScreenIntent: sinceSdk('fullScreenIntent', sdkInt, phone.canUseFullScreenIntent),
    exactAlarms: sinceSdk('exactAlarms', sdkInt, phone.canScheduleExactAlarms),
    batteryOptimization: whenReported('batteryOptimization', sdkInt, phone.isIgnoringBatteryOptimizations),
    installPackages: probe.installsPackages
      ? whenReported('installPackages', sdkInt, phone.canRequestPackageInstalls)
      : UNSUPPORTED_PERMISSION_ITEM,
    disabledChannels: phone.disabledChannels ?? [],
    manufacturer: phone.manufacturer ?? '',
    sdkInt,
    dndActive: phone.dndActive ?? false,
  };
}

/** Shows the system's request, unless the permission is granted or the system would show none. */
export function requestNotificationsAccess(): Promise<PermissionItem> {
  return requestAccess('notifications');
}

export function requestCameraAccess(): Promise<PermissionItem> {
  return requestAccess('camera');
}

export function openSystemAppSettings(): Promise<boolean> {
  return systemSettings.openApp();
}

// Each opens its own page of the system's settings, or else the app's.

export async function openNotificationSettings(channelId?: string | null): Promise<boolean> {
  return (await notificationAdapter.openNotificationSettings(channelId ?? null)) || openSystemAppSettings();
}

export async function openFullScreenIntentSettings(): Promise<boolean> {
  return (await notificationAdapter.openFullScreenIntentSettings()) || openSystemAppSettings();
}

export async function openExactAlarmSettings(): Promise<boolean> {
  return (await notificationAdapter.openExactAlarmSettings()) || openSystemAppSettings();
}

export async function openBatteryOptimizationSettings(): Promise<boolean> {
  return (await notificationAdapter.openBatteryOptimizationSettings()) || openSystemAppSettings();
}

export async function openUnknownSourcesSettings(): Promise<boolean> {
  return (await notificationAdapter.openUnknownSourcesSettings()) || openSystemAppSettings();
}

export async function openOemAutoStartSettings(): Promise<boolean> {
  return (await notificationAdapter.openOemAutoStartSettings()) || openSystemAppSettings();
}

async function requestAccess(name: 'notifications' | 'camera'): Promise<PermissionItem> {
  const refused: PermissionItem = { status: 'denied', canAskAgain: false };
  try {
    const present = await permissions.read(name);
    if (!present.granted && !present.canAskAgain) return refused;
    return toItem(present.granted ? present : await permissions.request(name)) ?? refused;
  } catch {
    return refused;
  }
}

function toItem(answer: PermissionAnswer | null): PermissionItem | null {
  if (!answer) return null;
  return answer.granted
    ? { status: 'granted', canAskAgain: true }
    : { status: answer.status, canAskAgain: answer.canAskAgain };
}

function sinceSdk(name: keyof typeof SDK_WITH, sdkInt: number, isAllowed: boolean): PermissionItem {
  return sdkInt < SDK_WITH[name] ? { status: 'granted', canAskAgain: true } : settingItem(isAllowed);
}

function whenReported(
  name: keyof typeof SDK_WITH,
  sdkInt: number,
  isAllowed: boolean | undefined,
): PermissionItem {
  return sdkInt < SDK_WITH[name] || isAllowed === undefined
    ? UNSUPPORTED_PERMISSION_ITEM
    : settingItem(isAllowed);
}

/** The user changes it on a page of the settings; the system has no request for it. */
function settingItem(isAllowed: boolean): PermissionItem {
  return { status: isAllowed ? 'granted' : 'denied', canAskAgain: false };
}
