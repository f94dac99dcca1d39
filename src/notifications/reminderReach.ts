import { hasNativeKalvioAlarm } from '@/core/appConfig';
import { alarmsNeedOpenPage } from '@/platform/nativeModules';

/**
 * What reminders can do here. Screens promise and offer no more than that.
 *
 * - "alarms": the phone's alarm module rings them, with buttons and a card over the lock screen, and plays melodies.
 * - "notifications": a phone without the module posts plain notifications, a few days ahead.
 * - "openPage": a browser rings while the app's page is open, and gets no pushes.
 */
export type ReminderReach = 'alarms' | 'notifications' | 'openPage';

export function reminderReach(): ReminderReach {
  if (alarmsNeedOpenPage) return 'openPage';
  return hasNativeKalvioAlarm() ? 'alarms' : 'notifications';
}
