import { router } from 'expo-router';
import { doublePressOver } from '@/components/presses/pressOnce';
import { useLeaveOnce } from '@/components/presses/useLeaveOnce';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import { PERMISSIONS_SETUP_PREF_KEY } from '@/notifications/permissions';
import { safeGoBack } from '@/platform/navigation';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { inBackground } from '@/store/inBackground';

/**
 * The ways out. Opened from a screen that sends people here, this one goes back there; opened by the app itself, it
 * gives way to Today.
 */
export function useLeaveSetup() {
  const { from } = useRouteParams<'from'>();
  const returns = from === 'settings' || from === 'banner';
  const leaveOnce = useLeaveOnce();
  const { running, run } = useSingleFlight<'finish'>();

  return {
    returns,
    goBack: () => leaveOnce(() => safeGoBack(router, '/(tabs)/profile')),
    isFinishing: running !== null,
    /** From then on the app no longer opens the setup by itself. */
    finishAndContinue: () =>
      inBackground(() =>
        run('finish', async () => {
          const { savePreference } = secureSessionStorage;
          await Promise.all([savePreference(PERMISSIONS_SETUP_PREF_KEY, 'done'), doublePressOver()]);
          leaveOnce(() => (returns ? safeGoBack(router) : router.dismissTo('/(tabs)/today')));
        }),
      ),
  };
}
