import { router } from 'expo-router';
import { isUpdatedByHand } from '@/core/appConfig';
import {
  openBatteryOptimizationSettings,
  openExactAlarmSettings,
  openFullScreenIntentSettings,
  openNotificationSettings,
  openUnknownSourcesSettings,
  requestNotificationsAccess,
} from '@/notifications/permissions';
import type { PermissionIssue } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Leads to where the permission is given: the system's own question or page, or the app's list of all. */
export function resolvePermissionIssue(issue: PermissionIssue, showAll: boolean): void {
  inBackground(async () => {
    switch (showAll ? null : issue.key) {
      case 'fullScreenIntent':
        return openFullScreenIntentSettings();
      case 'exactAlarms':
        return openExactAlarmSettings();
      case 'notificationChannels':
        return openNotificationSettings(issue.channelId ?? null);
      case 'batteryOptimization':
        return openBatteryOptimizationSettings();
      case 'installPackages':
        return openUnknownSourcesSettings();
      case 'notifications':
        return askForNotifications();
      default:
        router.push({ pathname: '/permissions-setup', params: { from: 'banner' } });
    }
  });
}

async function askForNotifications(): Promise<unknown> {
  const { permissionsSnapshot, refreshPermissionsHealth } = useKalvioStore.getState();
  if (!permissionsSnapshot?.notifications.canAskAgain) return openNotificationSettings(null);
  await requestNotificationsAccess();
  return refreshPermissionsHealth();
}

/** Starts the download of a new package, or shows the one that runs. Other updates have their own screen. */
export function startUpdate(): void {
  const { availableUpdate: update, apkDownload, ...store } = useKalvioStore.getState();
  if (!update) return;
  if (update.kind !== 'apk-required' || isUpdatedByHand()) {
    openUpdates();
  } else if (apkDownload.status === 'downloading' || apkDownload.status === 'ready') {
    store.expandApkDownloadModal();
  } else {
    store.startInAppApkDownload(update).catch(openUpdates);
  }
}

function openUpdates(): void {
  router.push('/profile/updates');
}
