import { useEffect, useState } from 'react';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import type { AlarmCapabilities } from '@/notifications/types';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { createMelodyActions, type MelodyActions } from './melodyActions';
import { createSoundPreview, makePlayToken } from './soundPreview';
import { usePhoneSounds } from './usePhoneSounds';

/** The chosen melody, what plays at the moment, and what can be done with both. */
export function useMelodyPicker(capabilities: AlarmCapabilities) {
  const settings = useKalvioStore((state) => state.snapshot.reminderSettings);
  const [playToken, setPlayToken] = useState<string | null>(null);
  const [preview] = useState(() => createSoundPreview(notificationAdapter, setPlayToken));
  const [isOpen, setIsOpen] = useState(false);
  useEffect(() => preview.open(), [preview]);

  const actions = createMelodyActions(
    { getState: useKalvioStore.getState, notifications: notificationAdapter, preview },
    capabilities,
  );
  return {
    settings,
    capabilities,
    phoneSounds: usePhoneSounds(capabilities.supportsSystemSoundPicker),
    isPlaying: (...sound: Parameters<typeof makePlayToken>) => playToken === makePlayToken(...sound),
    isOpen,
    handleToggleSoundSpoiler() {
      if (isOpen) preview.stopActivePreview();
      setIsOpen(!isOpen);
    },
    /** Starts one of the actions. */
    act: (action: (actions: MelodyActions) => Promise<void>) => startSaving(() => action(actions)),
  };
}

export type Melody = ReturnType<typeof useMelodyPicker>;
