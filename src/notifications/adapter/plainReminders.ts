import { fallbackIdentifier } from '../slotIdentifiers';
import type { ReminderAlarm, TestAlarm } from '../types';
import { channelId, describeChannel, notificationSoundOf } from './channels';
import type { Device } from './device';

/** An alarm that is due or late still gets this much time to be posted. */
const SHORTEST_DELAY_SECONDS = 2;

/** Posts every alarm as a plain notification of its time. One that fails is reported after the others are posted. */
export async function postPlainReminders(device: Device, alarms: readonly ReminderAlarm[]): Promise<number> {
  const failures: unknown[] = [];
  for (const alarm of alarms) {
    const delaySeconds = Math.max(
      SHORTEST_DELAY_SECONDS,
      Math.round((alarm.triggerAtMillis - Date.now()) / 1000),
    );
    const suffix = alarm.isPreReminder ? 'pre' : alarm.isRepeat ? 'rep' : 'pri';
    const identifier = fallbackIdentifier(alarm.slotId, suffix);
    await postPlainReminder(device, alarm, { delaySeconds, identifier }).catch((error) =>
      failures.push(error),
    );
  }
  if (failures.length > 0) throw failures[0];
  return alarms.length;
}

/** Shows the test alarm of the settings screen where the alarm module does not, asking for the permission first. */
export async function postTestReminder(device: Device, alarm: TestAlarm): Promise<boolean> {
  const { permissions } = device;
  const isAllowed =
    (await permissions.read('notifications')).granted || (await permissions.request('notifications')).granted;
  if (isAllowed) await postPlainReminder(device, alarm, { delaySeconds: 1 });
  return isAllowed;
}

async function postPlainReminder(
  { notifications, isSandbox }: Device,
  { slotId, medicationId, title, body, isSilent, vibrationEnabled, ...alarm }: TestAlarm,
  posting: { delaySeconds: number; identifier?: string },
): Promise<void> {
  const chosen = isSilent ? 'SILENT' : alarm.sound;
  // The development host has no melodies, so its channel is the one of the phone's own sound.
  const key = isSandbox() && chosen !== 'SILENT' ? 'SYSTEM' : chosen;
  const sound = notificationSoundOf(key, isSandbox());
  const id = channelId('kalvio_fb', key.toLowerCase(), vibrationEnabled, 'v4');
  await notifications
    .setChannel(describeChannel('intakes', { id, sound, vibrates: vibrationEnabled, showOnLockScreen: true }))
    // It was probably made before.
    .catch(() => {});
  await notifications.post({ ...posting, title, body, data: { slotId, medicationId }, sound, channelId: id });
}
