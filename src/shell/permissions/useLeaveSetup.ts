import { router, useLocalSearchParams } from 'expo-router';
import { useRef } from 'react';
import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import { PERMISSIONS_SETUP_PREF_KEY } from '@/notifications/permissions';
import { safeGoBack } from '@/platform/navigation';

/**
 * The ways out. Opened from a screen that sends people here, this one goes back there; opened by the app itself, it
 * gives way to Today.
 */
export function useLeaveSetup() {
  const { from } = useLocalSearchParams<{ from?: string }>();
  const returns = from === 'settings' || from === 'banner';
  // It stays set: a second press while the screen moves away would leave the one below as well.
  const isLeaving = useRef(false);

  const leaveOnce = (leave: () => void) => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    leave();
  };

  return {
    returns,
    goBack: () => leaveOnce(() => safeGoBack(router, '/(tabs)/profile')),
    /** From then on the app no longer opens the setup by itself. */
    finish: () =>
      leaveOnce(async () => {
        await secureSessionStorage.savePreference(PERMISSIONS_SETUP_PREF_KEY, 'done');
        if (returns) safeGoBack(router);
        else router.dismissTo('/(tabs)/today');
      }),
  };
}
