import { useAppTranslation } from '@/core/useAppTranslation';
import type { ReminderSound } from '@/domain/records/enumerations';
import { reminderReach } from '@/notifications/reminderReach';
import { useKalvioStore } from '@/store/useKalvioStore';
import { isSupported } from './melodyActions';
import { PlayButton } from './PlayButton';
import type { Melody } from './useMelodyPicker';

interface PreviewButtonProps {
  melody: Melody;
  sound: ReminderSound;
  /** Of a phone's sound; null is the phone's default one. */
  uri?: string | null;
  title: string;
  /** Stands for "Play" and the title. */
  playLabel?: string;
}

/** Lets the user listen to a sound before choosing it. On a phone, only the alarm module can play one. */
export function PreviewButton({ melody, sound, uri = null, title, playLabel }: PreviewButtonProps) {
  const { t } = useAppTranslation('profile');
  if (reminderReach() === 'notifications') return null;
  const isHere = isSupported(sound, melody.capabilities);
  const isPlaying = melody.isPlaying(sound, uri);
  const play = () => {
    if (isHere) melody.act((actions) => actions.handleTogglePlaySound(sound, uri));
    else useKalvioStore.getState().showToast(t('reminders.soundRequiresApkToast'));
  };
  return (
    <PlayButton
      isPlaying={isPlaying}
      label={
        isPlaying
          ? t('reminders.soundStopA11y', { title })
          : (playLabel ?? t('reminders.soundPlayA11y', { title }))
      }
      isFaded={!isHere}
      onPress={play}
    />
  );
}
