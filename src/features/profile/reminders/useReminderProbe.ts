import { useEffect, useState } from 'react';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import { getAppPermissionsSnapshot } from '@/notifications/permissions';
import { BUILT_IN_SOUND_KEYS } from '@/notifications/sounds';
import type { AlarmCapabilities, PermissionStatus } from '@/notifications/types';
import { appState } from '@/platform/appState';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';

interface NotificationAccess {
  status: PermissionStatus | 'checking';
  canAskAgain: boolean;
}

/** Until the device has answered, nothing is complained about. */
const HOPEFUL: AlarmCapabilities = {
  canScheduleExactAlarms: true,
  canUseFullScreenIntent: true,
  sdkInt: 0,
  supportsSystemSoundPicker: false,
  supportedBuiltInSounds: [...BUILT_IN_SOUND_KEYS],
};

const store = useKalvioStore.getState;

/** What the device lets the reminders do, asked anew whenever the user comes back from its settings. */
export function useReminderProbe() {
  const isSignedIn = useKalvioStore((state) => state.authMode === 'authenticated');
  const [access, setAccess] = useState<NotificationAccess>({ status: 'checking', canAskAgain: true });
  const [capabilities, setCapabilities] = useState(HOPEFUL);

  useEffect(() => {
    let isCurrent = true;
    async function probe() {
      const [permissions, found] = await Promise.all([
        getAppPermissionsSnapshot(),
        notificationAdapter.getNativeAlarmCapabilities(),
      ]);
      if (!isCurrent) return;
      setAccess(permissions.notifications);
      setCapabilities(found);
      inBackground(() => store().refreshPermissionsHealth());
      if (isSignedIn && permissions.notifications.status === 'granted') {
        inBackground(() => store().registerDevicePushToken());
      }
    }
    const start = () => {
      probe().catch(() => {
        if (isCurrent) setAccess(({ canAskAgain }) => ({ status: 'unsupported', canAskAgain }));
      });
    };
    start();
    const stopListening = appState.onChange((state) => {
      if (state === 'active') start();
    });
    return () => {
      isCurrent = false;
      stopListening();
    };
  }, [isSignedIn]);

  return { access, setAccess, capabilities };
}

export type ReminderProbe = ReturnType<typeof useReminderProbe>;
