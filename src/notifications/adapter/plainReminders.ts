import { tCore } from '@/core/texts';
import type { NotificationToPost } from '@/platform/notifications/types';
import { ANDROID_MAX_PENDING_WINDOW } from '../reminderPlan';
import { fallbackIdentifier } from '../slotIdentifiers';
import type { ReminderAlarm, TestAlarm } from '../types';
import { channelId, describeChannel, notificationSoundOf, vibrationPatternOf } from './channels';
import type { Device } from './device';

/** An alarm that is due or late still gets this much time to be posted. */
const SHORTEST_DELAY_SECONDS = 2;

/** The last notification of a plan, which asks to open the app. */
export const PLAN_END_IDENTIFIER = 'kalvio_plan_end';

type Content = Pick<NotificationToPost, 'identifier' | 'title' | 'body' | 'data'>;

/**
 * Posts every alarm as a plain notification of its time. One that fails is reported after the others are posted.
 *
 * Nothing goes on ringing where they end. So when intakes lie beyond the plan, a last notification asks to open the
 * app, in the place and with the sound of the first alarm that is not posted.
 */
export async function postPlainReminders(
  device: Device,
  alarms: readonly ReminderAlarm[],
  firstUnplanned: ReminderAlarm | null,
): Promise<number> {
  const end = firstUnplanned && (alarms[ANDROID_MAX_PENDING_WINDOW - 1] ?? firstUnplanned);
  // The alarms of one instant go together: some of a morning's pills would pass for all of them.
  const posted = end ? alarms.filter((alarm) => alarm.triggerAtMillis < end.triggerAtMillis) : alarms;

  const failures: unknown[] = [];
  const post = (alarm: ReminderAlarm, content: Content) =>
    postPlainReminder(device, alarm, { ...content, delaySeconds: secondsUntil(alarm) }).catch((error) =>
      failures.push(error),
    );
  for (const alarm of posted) await post(alarm, { ...contentOf(alarm), identifier: identifierOf(alarm) });
  if (end) await post(end, planEndContent());
  if (failures.length > 0) throw failures[0];
  return posted.length;
}

/** Shows the test alarm of the settings screen where the alarm module does not, asking for the permission first. */
export async function postTestReminder(device: Device, alarm: TestAlarm): Promise<boolean> {
  const { permissions } = device;
  const isAllowed =
    (await permissions.read('notifications')).granted || (await permissions.request('notifications')).granted;
  if (isAllowed) await postPlainReminder(device, alarm, { ...contentOf(alarm), delaySeconds: 1 });
  return isAllowed;
}

function secondsUntil({ triggerAtMillis }: ReminderAlarm): number {
  return Math.max(SHORTEST_DELAY_SECONDS, Math.round((triggerAtMillis - Date.now()) / 1000));
}

function identifierOf({ slotId, isPreReminder, isRepeat }: ReminderAlarm): string {
  return fallbackIdentifier(slotId, isPreReminder ? 'pre' : isRepeat ? 'rep' : 'pri');
}

function contentOf({ title, body, slotId, medicationId }: TestAlarm): Content {
  return { title, body, data: { slotId, medicationId } };
}

function planEndContent(): Content {
  return {
    identifier: PLAN_END_IDENTIFIER,
    title: tCore('notificationsNative.planEndTitle', { ns: 'platform' }),
    body: tCore('notificationsNative.planEndBody', { ns: 'platform' }),
    data: { route: '/today' },
  };
}

async function postPlainReminder(
  { notifications, isSandbox }: Device,
  { isSilent, vibrationEnabled, ...alarm }: TestAlarm,
  posting: Content & { delaySeconds: number },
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
  const vibrationPattern = vibrationPatternOf('intakes', vibrationEnabled);
  await notifications.post({ ...posting, sound, vibrationPattern, channelId: id });
}
