import { useEffect, useState } from 'react';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import type { SystemSound } from '@/platform/nativeModules/types';

/** The phone's own sounds, asked for once; null until they are known. */
export function usePhoneSounds(hasPicker: boolean): SystemSound[] | null {
  const [sounds, setSounds] = useState<SystemSound[] | null>(null);
  const isNeeded = hasPicker && sounds === null;
  useEffect(() => {
    if (!isNeeded) return;
    let isCurrent = true;
    const keep = (found: SystemSound[]) => {
      if (isCurrent) setSounds(found);
    };
    notificationAdapter.listSystemSounds().then(keep, () => keep([]));
    return () => {
      isCurrent = false;
    };
  }, [isNeeded]);
  return sounds;
}
