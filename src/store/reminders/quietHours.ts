import { nowTimeHHmm } from '@/core/dates';
import type { ReminderSettings } from '@/domain/records/settings';
import { isInQuietHours } from '@/notifications/reminderPlan';

export function isWithinQuietHoursNow(
  settings: ReminderSettings,
  moment: number | Date = Date.now(),
): boolean {
  return isInQuietHours(nowTimeHHmm(moment), settings);
}
