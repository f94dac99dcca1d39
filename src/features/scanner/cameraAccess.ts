import { tCore } from '@/core/texts';
import { whyCameraIsBlocked } from '@/notifications/blockedInBrowser';
import type { PermissionAnswer } from '@/platform/permissions/types';
import { systemSettings } from '@/platform/systemSettings';
import type { ScannerServices } from './scannerServices';
import { hint, NO_HINT, type ScannerStore } from './scannerState';

/** A toast that is on its way out would otherwise lie over the system's request, which Android then ignores. */
const TOAST_GOES_MS = 60;

const TO_BE_TRIED_AGAIN: PermissionAnswer = { granted: false, status: 'undetermined', canAskAgain: true };

/** Asks for the camera, and shows the way to the settings once the system no longer asks. */
export function createCameraAccess(
  scanner: ScannerStore,
  { getAppState, permissions, openAppSettings }: ScannerServices,
) {
  const { getState, setState } = scanner;
  const showToast = (key: 'blockedToast' | 'deniedToast' | 'openSettingsHint') =>
    getAppState().showToast(
      systemSettings.isSupported
        ? tCore(`scanner.permissions.${key}`, { ns: 'report' })
        : tCore(whyCameraIsBlocked(getState().cameraPermission?.status), { ns: 'auth' }),
    );

  async function openSystemSettings(): Promise<void> {
    const opened = await openAppSettings().catch(() => false);
    if (!opened) showToast('openSettingsHint');
  }

  async function requestOnce(): Promise<boolean> {
    const present = await permissions.read('camera');
    const answer = present.granted || !present.canAskAgain ? present : await permissions.request('camera');
    setState({ cameraPermission: answer, permissionHintVisible: !answer.granted });
    if (answer.granted || answer.canAskAgain) return answer.granted;
    showToast(answer === present ? 'blockedToast' : 'deniedToast');
    await openSystemSettings();
    return false;
  }

  return {
    openSystemSettings,

    /** Asks nothing. The user may have changed the permission in the system's settings. */
    async readCameraPermission(): Promise<void> {
      const cameraPermission = await permissions.read('camera').catch(() => null);
      const hadFailed = getState().cameraPermission === TO_BE_TRIED_AGAIN;
      if (cameraPermission) setState({ cameraPermission, ...(hadFailed && NO_HINT) });
    },

    /** A camera can be allowed and give no picture: Firefox still asks, or another program uses it. */
    async handleCameraFailed(): Promise<void> {
      const present = await permissions.read('camera').catch(() => null);
      if (present?.granted === false) setState({ cameraPermission: present, permissionHintVisible: true });
      else setState({ cameraPermission: TO_BE_TRIED_AGAIN, ...hint('scanner.errors.cameraUnavailable') });
    },

    /** Answers whether the camera may be used. */
    async handleRequestCameraPermission(): Promise<boolean> {
      if (getState().requestingPermission) return false;
      setState({ requestingPermission: true, ...NO_HINT });
      getAppState().showToast(null);
      await new Promise((resolve) => setTimeout(resolve, TOAST_GOES_MS));
      try {
        return await requestOnce();
      } catch {
        setState({ permissionHintVisible: true });
        await openSystemSettings();
        return false;
      } finally {
        setState({ requestingPermission: false });
      }
    },
  };
}
