import type { ReminderSound } from '@/domain/records/enumerations';
import type { KalvioAlarmModule } from '@/platform/nativeModules/types';
import type { NotificationToPost } from '@/platform/notifications/types';
import { FAMILY_CHANNEL_ID, UPDATES_CHANNEL_ID } from '../targets';
import type { NotificationAdapter } from '../types';
import { attempt } from './attempt';
import {
  type ChannelSubject,
  channelId,
  describeChannel,
  notificationSoundOf,
  vibrationPatternOf,
} from './channels';
import type { Device } from './device';

type ChannelMembers = Pick<
  NotificationAdapter,
  'configurePushChannels' | 'setNativeLocale' | 'sendTestNotification'
>;

type ChannelChoice = Parameters<NotificationAdapter['configurePushChannels']>[0];

/** What the posting of notifications needs to know of the channels. */
export interface PushChannels {
  /** Makes the ones that always exist, unless that was done. Never fails. */
  ensureNotificationChannels(): Promise<void>;
  updatesChannelId(): string;
  /** For a notification that the app itself posts on them. */
  currentSignals(subject: ChannelSubject): Pick<NotificationToPost, 'sound' | 'vibrationPattern'>;
}

/** The channels of family reminders and of updates: those that always exist, and those of the chosen sound. */
export function createPushChannels(
  device: Device,
  alarmModule: KalvioAlarmModule | null,
): PushChannels & ChannelMembers {
  const { notifications, isSandbox } = device;
  let areDefaultsMade = false;
  let family: string = FAMILY_CHANNEL_ID;
  let updates: string = UPDATES_CHANNEL_ID;
  let soundKey: ReminderSound = 'SOFT_CHIME';
  let isVibrationOn = true;

  const currentSignals = (subject: ChannelSubject) => ({
    sound: notificationSoundOf(soundKey, isSandbox()),
    vibrationPattern: vibrationPatternOf(subject, isVibrationOn),
  });

  async function ensureNotificationChannels(): Promise<void> {
    if (areDefaultsMade) return;
    const look = {
      sound: notificationSoundOf('SOFT_CHIME', isSandbox()),
      vibrates: true,
      showOnLockScreen: false,
    };
    try {
      await notifications.setChannel(describeChannel('updates', { id: UPDATES_CHANNEL_ID, ...look }));
      await notifications.setChannel(describeChannel('family', { id: FAMILY_CHANNEL_ID, ...look }));
      areDefaultsMade = true;
    } catch {
      // The next call tries again.
    }
  }

  /** Gives the ids of the module's own channels, when it has both. */
  async function configureInModule({ sound, systemSoundUri, vibrationEnabled }: ChannelChoice) {
    const made = await alarmModule?.configurePushChannels?.(sound, systemSoundUri ?? null, vibrationEnabled);
    return made?.familyChannelId && made.updatesChannelId
      ? { family: made.familyChannelId, updates: made.updatesChannelId }
      : null;
  }

  async function makeChannels({ sound, vibrationEnabled: vibrates }: ChannelChoice) {
    const soundPart = sound === 'SYSTEM' ? 'system_0' : sound.toLowerCase();
    const made = {
      family: channelId('kalvio_family', soundPart, vibrates, 'v1'),
      updates: channelId('kalvio_updates', soundPart, vibrates, 'v1'),
    };
    const look = { sound: notificationSoundOf(sound, isSandbox()), vibrates };
    await notifications.setChannel(
      describeChannel('family', { id: made.family, ...look, showOnLockScreen: true }),
    );
    await notifications.setChannel(
      describeChannel('updates', { id: made.updates, ...look, showOnLockScreen: false }),
    );
    return made;
  }

  return {
    ensureNotificationChannels,
    updatesChannelId: () => updates,
    currentSignals,
    configurePushChannels(choice) {
      soundKey = choice.sound;
      isVibrationOn = choice.vibrationEnabled;
      return attempt(async () => {
        const made = (await configureInModule(choice)) ?? (await makeChannels(choice));
        ({ family, updates } = made);
        return { familyChannelId: made.family, updatesChannelId: made.updates, soundKey: choice.sound };
      }, null);
    },
    async setNativeLocale(locale) {
      const taker = alarmModule ?? device.findAlarmModule();
      try {
        if (taker?.setAppLocale) {
          await taker.setAppLocale(locale);
          return;
        }
      } catch {
        // Then the channels take their new names from the app.
      }
      areDefaultsMade = false;
      await ensureNotificationChannels();
    },
    async sendTestNotification(title, body) {
      await ensureNotificationChannels();
      await notifications.post({
        identifier: 'kalvio_push_test',
        title,
        body,
        data: { type: 'push_test', route: '/profile/reminders', ts: String(Date.now()) },
        ...currentSignals('family'),
        channelId: family,
        atMs: Date.now() + 1000,
        autoDismiss: true,
      });
      return true;
    },
  };
}
