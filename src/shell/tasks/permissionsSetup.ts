import type { ImperativeRouter } from 'expo-router';
import { getReminderPermissionsSnapshot, PERMISSIONS_SETUP_PREF_KEY } from '@/notifications/permissions';
import type { PermissionItem, PermissionsSnapshot } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import type { TargetOpener } from '../links/targetOpener';
import type { ShellServices } from '../shellServices';

const DONE = 'done';
const TODAY_PATHS = ['/today', '/(tabs)/today'];

/** Opens the permissions setup above Today, once for each sign-in, when reminders could not ring as they are. */
export function createPermissionsSetup(
  { getState, preferences }: ShellServices,
  opener: Pick<TargetOpener, 'isBusy'>,
  router: Pick<ImperativeRouter, 'push'>,
  probe: () => Promise<PermissionsSnapshot> = getReminderPermissionsSnapshot,
) {
  let permissionsSetupChecked = false;
  let visiblePath = '';

  const mayOpen = () => !opener.isBusy() && TODAY_PATHS.includes(visiblePath);

  async function openWhenNeeded(): Promise<void> {
    if ((await preferences.readPreference(PERMISSIONS_SETUP_PREF_KEY)) === DONE) return;
    const permissions = await probe();
    if (canRemind(permissions, getState().snapshot.reminderSettings.showFullScreenBanner)) {
      await preferences.savePreference(PERMISSIONS_SETUP_PREF_KEY, DONE);
    } else if (mayOpen()) {
      router.push('/permissions-setup');
    } else {
      // An invitation, say, has been opened meanwhile, and would be lost beneath. Today looks again on the way back.
      permissionsSetupChecked = false;
    }
  }

  return {
    /** To be called when the visible path or the user has changed. */
    maybeOpenPermissionsSetup(pathname: string): void {
      visiblePath = pathname;
      const { initialized, authMode } = getState();
      if (authMode === 'unauthenticated') permissionsSetupChecked = false;
      else if (initialized && !permissionsSetupChecked && mayOpen()) {
        permissionsSetupChecked = true;
        inBackground(openWhenNeeded);
      }
    },
  };
}

function canRemind(permissions: PermissionsSnapshot, showFullScreenBanner: boolean): boolean {
  const isReady = ({ status }: PermissionItem) => status === 'granted' || status === 'unsupported';
  return (
    // A browser without any has the setup say so.
    permissions.notifications.status === 'granted' &&
    permissions.disabledChannels.length === 0 &&
    (showFullScreenBanner === false || isReady(permissions.fullScreenIntent)) &&
    isReady(permissions.exactAlarms)
  );
}
