/*
 * Runs the two tests that take place on the device itself, the notification and the intake card.
 * Both build their alarm from the current snapshot and language and hand it to the adapter. The
 * first reports by toast, the second falls back to the banner state in the store.
 */
import { getActiveLocale, tCore } from '@/core/texts';
import type { NotificationAdapter } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import type { StoreGet } from '@/store/storeState';
import { buildPreviewAlarm } from './previewAlarm';

interface DeliveryTestServices {
  getState: StoreGet;
  notifications: Pick<
    NotificationAdapter,
    'sendTestIntakeNotification' | 'showTestIntakeBanner' | 'previewSound'
  >;
}

/** Lets the device remind of an intake now, with the settings as they are saved. */
export async function handleTestNotif({ getState, notifications }: DeliveryTestServices): Promise<void> {
  const alarm = buildPreviewAlarm(getState().snapshot, getActiveLocale());
  const isSent = await notifications.sendTestIntakeNotification(alarm);
  // Read after the sending, so it reflects what the store knows by then. Without a permissions
  // snapshot this is false and isSent decides the text.
  const hasNone = getState().permissionsSnapshot?.notifications.status === 'unsupported';
  getState().showToast(
    hasNone
      ? tCore('permissions.noNotifications', { ns: 'auth' })
      : tCore(isSent ? 'reminders.testNotifSentToast' : 'reminders.testNotifNoPermToast', { ns: 'profile' }),
  );
}

/** Shows the intake card. Where the device has none of its own, the app's is shown. */
export async function handleTestBanner({ getState, notifications }: DeliveryTestServices): Promise<void> {
  const alarm = buildPreviewAlarm(getState().snapshot, getActiveLocale());
  if (await notifications.showTestIntakeBanner(alarm)) return;
  // Not awaited, so the card doesn't wait for the sound.
  if (!alarm.isSilent) inBackground(() => notifications.previewSound(alarm.sound, alarm.systemSoundUri));
  const { slotId, medicationName, doseLabel, mealLabel, memberName, scheduledTime, medicationForm } = alarm;
  // isTest marks the card as a trial, apart from that of a real intake.
  getState().setLiveIntakeBanner({
    slotId,
    medicationName,
    doseLabel,
    mealLabel,
    memberName,
    scheduledTime,
    medicationForm,
    isTest: true,
  });
}
