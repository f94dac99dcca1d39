import { tCore } from '@/core/texts';
import type { NotificationChannel, NotificationToPost } from '@/platform/notifications/types';
import { ANDROID_MAX_PENDING_WINDOW } from '../reminderPlan';
import { fallbackIdentifier, isCareSlotId, isFallbackIdentifier } from '../slotIdentifiers';
import type { ReminderAlarm, TestAlarm } from '../types';
import { attempt, attemptAll } from './attempt';
import { channelId, describeChannel, notificationSoundOf, vibrationPatternOf } from './channels';
import type { Device } from './device';
import { asksToOpen, PLAN_END_IDENTIFIER, planTray, TRAY_FULL_IDENTIFIER } from './tray';

type Content = Pick<NotificationToPost, 'title' | 'body' | 'data' | 'atMs'>;

interface PlainReminder {
  channel: NotificationChannel;
  notification: NotificationToPost;
}

/** Keeps the phone's plain notifications as the plan is: one for each alarm, at its time. */
export function createPlainReminders(device: Device) {
  const { notifications } = device;
  // What this run has handed over, each as text. The phone's own list is no measure: it also names what Android has
  // dropped at a forced stop.
  let posted = new Map<string, string>();
  const declaredChannels = new Map<string, string>();

  async function declare(channel: NotificationChannel): Promise<void> {
    const text = JSON.stringify(channel);
    if (declaredChannels.get(channel.id) === text) return;
    // One that fails was probably made before.
    const isDeclared = await attempt(() => notifications.setChannel(channel).then(() => true), false);
    if (isDeclared) declaredChannels.set(channel.id, text);
  }

  async function cancelAllBut(wanted: ReadonlySet<string>, known: Iterable<string>): Promise<void> {
    const scheduled = await attempt(() => notifications.getScheduled(), [...known]);
    const gone = scheduled.filter((identifier) => isOfPlan(identifier) && !wanted.has(identifier));
    await attemptAll(gone.map((identifier) => () => notifications.cancelScheduled(identifier)));
  }

  return {
    /**
     * Posts what is new or differs, the earliest first, and then cancels what is gone: the others ring, whenever the
     * app is ended. A failure is reported after that. What was just due stays as it is: a phone that holds it back has yet
     * to ring, and one that has shown it must not ring again.
     */
    async handOver(
      alarms: readonly ReminderAlarm[],
      unplanned: readonly ReminderAlarm[],
      justDue: readonly ReminderAlarm[],
    ): Promise<number> {
      const { wanted, count } = await planNotifications(device, alarms, unplanned);
      const before = posted;
      posted = new Map();
      const failures: unknown[] = [];
      for (const [identifier, { channel, notification }] of wanted) {
        const text = JSON.stringify(notification);
        try {
          if (before.get(identifier) !== text) {
            await declare(channel);
            await notifications.post({ ...notification, identifier });
          }
          posted.set(identifier, text);
        } catch (error) {
          failures.push(error);
        }
      }
      await cancelAllBut(new Set([...wanted.keys(), ...justDue.map(identifierOf)]), before.keys());
      if (failures.length > 0) throw failures[0];
      return count;
    },
    async cancelAll(): Promise<void> {
      posted.clear();
      await attempt(() => notifications.cancelAllScheduled(), undefined);
    },
  };
}

/** Shows the test alarm of the settings screen where the alarm module does not, asking for the permission first. */
export async function postTestReminder(device: Device, alarm: TestAlarm): Promise<boolean> {
  const { permissions, notifications } = device;
  const isAllowed =
    (await permissions.read('notifications')).granted || (await permissions.request('notifications')).granted;
  if (!isAllowed) return false;
  const { channel, notification } = toPlainReminder(device, alarm, {
    ...contentOf(alarm),
    atMs: Date.now() + 1000,
  });
  await attempt(() => notifications.setChannel(channel), undefined);
  await notifications.post(notification);
  return true;
}

/**
 * Nothing goes on ringing where the notifications end. So when intakes lie beyond the plan, one asks to open the app, in
 * the place and with the sound of the first alarm that is not posted. Others ask on the next days with intakes, for who
 * has wiped it away. Another one asks before the tray is full, for who lets them all lie there.
 */
async function planNotifications(
  device: Device,
  alarms: readonly ReminderAlarm[],
  unplanned: readonly ReminderAlarm[],
): Promise<{ wanted: ReadonlyMap<string, PlainReminder>; count: number }> {
  const isVisit = ({ slotId }: ReminderAlarm) => isCareSlotId(slotId);
  const [firstUnplanned] = unplanned;
  const end =
    firstUnplanned &&
    (alarms.filter((alarm) => !isVisit(alarm))[ANDROID_MAX_PENDING_WINDOW - 1] ?? firstUnplanned);
  const endsAt = end?.triggerAtMillis ?? Number.POSITIVE_INFINITY;
  // The alarms of one instant go together: some of a morning's pills would pass for all of them. A visit rings all the
  // same: it needs nothing that the app has yet to plan.
  const posted = alarms.filter((alarm) => isVisit(alarm) || alarm.triggerAtMillis < endsAt);
  const { reminders, lastWithRoom } = await planTray(device, posted);

  const inPlaceOf = (alarm: ReminderAlarm, content: Content) =>
    toPlainReminder(device, alarm, { ...content, atMs: alarm.triggerAtMillis });
  const wanted = new Map(reminders.map((alarm) => [identifierOf(alarm), inPlaceOf(alarm, contentOf(alarm))]));
  if (lastWithRoom) wanted.set(TRAY_FULL_IDENTIFIER, inPlaceOf(lastWithRoom, askingToOpen()));
  for (const alarm of end ? [end, ...unplanned] : []) {
    // Named after its instant, it stays as it is when the plan moves on.
    wanted.set(`${PLAN_END_IDENTIFIER}_${alarm.triggerAtMillis}`, inPlaceOf(alarm, askingToOpen()));
  }
  return { wanted, count: reminders.length };
}

function identifierOf({ slotId, isPreReminder, isRepeat }: ReminderAlarm): string {
  return fallbackIdentifier(slotId, isPreReminder ? 'pre' : isRepeat ? 'rep' : 'pri');
}

/** A test that is about to ring belongs to no plan. */
function isOfPlan(identifier: string): boolean {
  return isFallbackIdentifier(identifier) || asksToOpen({ identifier });
}

function contentOf({ title, body, slotId, medicationId }: TestAlarm): Content {
  return { title, body, data: { slotId, medicationId } };
}

function askingToOpen(): Content {
  return {
    title: tCore('notificationsNative.planEndTitle', { ns: 'platform' }),
    body: tCore('notificationsNative.planEndBody', { ns: 'platform' }),
    data: { route: '/today' },
  };
}

function toPlainReminder({ isSandbox }: Device, alarm: TestAlarm, content: Content): PlainReminder {
  const { isSilent, vibrationEnabled: vibrates } = alarm;
  const chosen = isSilent ? 'SILENT' : alarm.sound;
  // The development host has no melodies, so its channel is the one of the phone's own sound.
  const key = isSandbox() && chosen !== 'SILENT' ? 'SYSTEM' : chosen;
  const sound = notificationSoundOf(key, isSandbox());
  const id = channelId('kalvio_fb', key.toLowerCase(), vibrates, 'v4');
  return {
    channel: describeChannel('intakes', { id, sound, vibrates, showOnLockScreen: true }),
    notification: {
      ...content,
      sound,
      vibrationPattern: vibrationPatternOf('intakes', vibrates),
      channelId: id,
    },
  };
}
