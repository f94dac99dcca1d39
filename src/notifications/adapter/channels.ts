import { tCore } from '@/core/texts';
import type { ReminderSound } from '@/domain/records/enumerations';
import type { NotificationChannel, NotificationSound } from '@/platform/notifications/types';
import { isBuiltInReminderSound, SOUND_META_BY_KEY } from '../sounds';

export type ChannelSubject = 'intakes' | 'family' | 'updates';

const LIGHT_COLOR = '#006A6A';

const SUBJECTS = {
  intakes: {
    nameKey: 'notificationsNative.channelIntakes',
    importance: 'max',
    vibrationPattern: [0, 260, 140, 260],
  },
  family: {
    nameKey: 'notificationsNative.channelFamily',
    importance: 'high',
    vibrationPattern: [0, 250, 150, 250],
  },
  updates: {
    nameKey: 'notificationsNative.channelUpdates',
    importance: 'default',
    vibrationPattern: [0, 180],
  },
} as const;

/** A channel of the phone's settings, named in the current language. */
export function describeChannel(
  subject: ChannelSubject,
  channel: { id: string; sound: NotificationSound; vibrates: boolean; showOnLockScreen: boolean },
): NotificationChannel {
  const { nameKey, importance } = SUBJECTS[subject];
  return {
    id: channel.id,
    name: tCore(nameKey, { ns: 'platform' }),
    importance,
    sound: channel.sound,
    vibrationPattern: vibrationPatternOf(subject, channel.vibrates),
    lightColor: LIGHT_COLOR,
    showOnLockScreen: channel.showOnLockScreen,
  };
}

export function vibrationPatternOf(subject: ChannelSubject, vibrates: boolean): readonly number[] | null {
  return vibrates ? SUBJECTS[subject].vibrationPattern : null;
}

/** Gives the sound of a notification: a melody's file, or "default" for the phone's own sound. */
export function notificationSoundOf(key: ReminderSound, isSandbox: boolean): NotificationSound {
  if (key === 'SILENT') return null;
  return isBuiltInReminderSound(key) && !isSandbox ? SOUND_META_BY_KEY[key].fileName : 'default';
}

/** The phone fixes a channel's sound and vibration when it is made: each choice of them is a channel of its own. */
export function channelId(prefix: string, soundPart: string, vibrates: boolean, version: string): string {
  return `${prefix}_${soundPart}_${vibrates ? 'vib' : 'novib'}_${version}`;
}
