import { tCore } from '@/core/texts';
import type { ReminderSound } from '@/domain/records/enumerations';
import { getReminderSoundSummary } from '@/notifications/sounds';
import type { AlarmCapabilities, NotificationAdapter } from '@/notifications/types';
import type { SystemSound } from '@/platform/nativeModules/types';
import type { StoreGet } from '@/store/storeState';
import type { SoundPreview } from './soundPreview';

interface MelodyServices {
  getState: StoreGet;
  notifications: Pick<NotificationAdapter, 'pickSystemSound'>;
  preview: SoundPreview;
}

/** What the controls of the melody picker do. A choice that could not be saved rejects, and is not played. */
export function createMelodyActions(
  { getState, notifications, preview }: MelodyServices,
  capabilities: Pick<AlarmCapabilities, 'supportsSystemSoundPicker' | 'supportedBuiltInSounds'>,
) {
  const settings = () => getState().snapshot.reminderSettings;

  /** Without an address, "SYSTEM" is the phone's sound that is chosen. */
  function handleTogglePlaySound(sound: ReminderSound, uri?: string | null): Promise<void> {
    const { systemSoundUri, systemSoundTitle } = settings();
    const chosen = uri === undefined ? systemSoundUri : uri;
    const { durationMs } = getReminderSoundSummary(sound, systemSoundTitle);
    return preview.toggle(sound, sound === 'SYSTEM' ? (chosen ?? null) : null, durationMs);
  }

  async function choosePhoneSound(sound: SystemSound | null): Promise<void> {
    const isWanted = preview.takeTurn();
    await getState().updateReminderSettings({
      sound: 'SYSTEM',
      systemSoundUri: sound?.uri ?? null,
      systemSoundTitle: sound?.title ?? null,
    });
    if (isWanted()) await handleTogglePlaySound('SYSTEM', sound?.uri ?? null);
    say(
      sound?.title
        ? tCore('reminders.soundPhoneSelectedToast', { ns: 'profile', title: sound.title })
        : tCore('reminders.soundPhoneDefaultSelectedToast', { ns: 'profile' }),
    );
  }

  const say = (message: string) => getState().showToast(message);

  return {
    handleTogglePlaySound,
    handleSelectSystemLibraryItem: choosePhoneSound,

    async handleSelectSound(sound: ReminderSound, withPreview = false): Promise<void> {
      if (!isSupported(sound, capabilities)) {
        say(tCore('reminders.soundRequiresApkPwaToast', { ns: 'profile' }));
        return;
      }
      if (sound === 'SILENT') preview.stopActivePreview();
      const isWanted = preview.takeTurn();
      await getState().updateReminderSettings({ sound });
      if (withPreview && isWanted()) await handleTogglePlaySound(sound);
    },

    async handlePickSystemSound(): Promise<void> {
      if (!capabilities.supportsSystemSoundPicker) {
        say(tCore('reminders.soundPhonePickerAndroidOnlyToast', { ns: 'profile' }));
        return;
      }
      preview.stopActivePreview();
      const picked = await notifications.pickSystemSound(settings().systemSoundUri);
      if (picked) await choosePhoneSound(picked);
    },
  };
}

/** Older alarm modules lack some of the melodies. The phone's own sounds and silence are always there. */
export function isSupported(
  sound: ReminderSound,
  { supportedBuiltInSounds }: Pick<AlarmCapabilities, 'supportedBuiltInSounds'>,
): boolean {
  return sound === 'SYSTEM' || sound === 'SILENT' || supportedBuiltInSounds.includes(sound);
}

export type MelodyActions = ReturnType<typeof createMelodyActions>;
