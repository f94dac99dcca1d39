import { useEffect, useEffectEvent, useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { appConfig } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { evaluatePermissionHealth } from '@/notifications/permissionHealth';
import {
  createInitialPermissionsSnapshot,
  getAppPermissionsSnapshot,
  openNotificationSettings,
  openSystemAppSettings,
  requestCameraAccess,
  requestNotificationsAccess,
} from '@/notifications/permissions';
import { appState } from '@/platform/appState';
import { systemSettings } from '@/platform/systemSettings';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { keepReset } from './keepReset';
import { isGranted, isMissing } from './readiness';

/** The toast is gone by then, so that it does not lie beside the system's request. */
const AFTER_TOAST_MS = 80;
/** One request closes before the next one opens. */
const BETWEEN_REQUESTS_MS = 260;

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** What the system has a request for, in the order in which it is asked. */
const REQUESTS = { notifications: requestNotificationsAccess, camera: requestCameraAccess };
const REQUESTED = ['notifications', 'camera'] as const;
type Requested = (typeof REQUESTED)[number];

/** The state of all permissions, read anew at each return to the app, and the requests for them. */
export function usePermissionsSetup() {
  const { t } = useAppTranslation('auth');
  const remindersEnabled = useKalvioStore(({ snapshot }) => snapshot.reminderSettings.enabled);
  const showFullScreenBanner = useKalvioStore(
    ({ snapshot }) => snapshot.reminderSettings.showFullScreenBanner !== false,
  );
  const [permissions, setPermissions] = useState(
    () => useKalvioStore.getState().permissionsSnapshot ?? createInitialPermissionsSnapshot(),
  );
  const [health, setHealth] = useState(() => useKalvioStore.getState().permissionHealth);
  /** A request was refused or is no longer shown: only the system's settings help. */
  const [needsSettings, setNeedsSettings] = useState(false);
  const { running, run } = useSingleFlight<Requested | 'all'>();
  const showToast = useKalvioStore((state) => state.showToast);
  const refreshPermissionsHealth = useKalvioStore((state) => state.refreshPermissionsHealth);
  const registerDevicePushToken = useKalvioStore((state) => state.registerDevicePushToken);

  const refresh = async () => {
    const [probe, report] = await Promise.all([getAppPermissionsSnapshot(), refreshPermissionsHealth()]);
    const current =
      report ??
      evaluatePermissionHealth(probe, {
        remindersEnabled,
        showFullScreenBanner,
        baseline: null,
        currentBuildNumber: appConfig.buildNumber,
        platformOS: 'android',
      });
    setPermissions(probe);
    setHealth((previous) => keepReset(previous, current));
    if (isGranted(probe.notifications)) inBackground(() => registerDevicePushToken());
    if (REQUESTED.some((name) => !probe[name].canAskAgain)) setNeedsSettings(true);
  };

  const refreshInBackground = useEffectEvent(() => inBackground(refresh));
  useEffect(() => {
    refreshInBackground();
    return appState.onChange((state) => {
      if (state === 'active') refreshInBackground();
    });
  }, [remindersEnabled, showFullScreenBanner]);

  const openOrTellWhere = async (open: () => Promise<boolean>) => {
    if (!(await open())) showToast(t('permissions.toasts.openSettingsHint'));
  };
  const openAppSettings = () => openOrTellWhere(openSystemAppSettings);

  const clearToast = async () => {
    showToast(null);
    await wait(AFTER_TOAST_MS);
  };

  const request = async (name: Requested) => {
    const answer = await REQUESTS[name]();
    setPermissions((present) => ({ ...present, [name]: answer }));
    return answer;
  };

  const requestOne = async (name: Requested) => {
    await clearToast();
    if (permissions[name].canAskAgain) {
      const answer = await request(name);
      if (isGranted(answer)) return refresh();
      setNeedsSettings(true);
      if (answer.canAskAgain || !systemSettings.isSupported) return;
    }
    await (name === 'notifications'
      ? openOrTellWhere(() => openNotificationSettings(null))
      : openAppSettings());
  };

  const requestAll = async () => {
    await clearToast();
    const probe = await getAppPermissionsSnapshot();
    const missing = REQUESTED.filter((name) => isMissing(probe[name]));
    const askable = missing.filter((name) => probe[name].canAskAgain);
    let isRefused = askable.length < missing.length;
    for (const name of askable) {
      if (name !== askable[0]) await wait(BETWEEN_REQUESTS_MS);
      if (!isGranted(await request(name))) isRefused = true;
    }
    await refresh();

    if (isRefused) {
      setNeedsSettings(true);
      return;
    }
    const needsSwitch =
      [probe.fullScreenIntent, probe.exactAlarms].some(isMissing) || probe.disabledChannels.length > 0;
    showToast(t(needsSwitch ? 'permissions.toasts.coreGrantedNeedSpecial' : 'permissions.toasts.allReady'));
  };

  return {
    permissions,
    health,
    showFullScreenBanner,
    needsSettings,
    running,
    handleRequestNotifications: () =>
      inBackground(() => run('notifications', () => requestOne('notifications'))),
    handleRequestCamera: () => inBackground(() => run('camera', () => requestOne('camera'))),
    handleRequestAllSequentially: () => inBackground(() => run('all', requestAll)),
    handleOpenSettings: () => inBackground(openAppSettings),
  };
}
