import type { ReminderSettings } from '@/domain/records/settings';

/** Tells whether the moment falls into the quiet hours, which may run past midnight. Equal ends mean none. */
export function isWithinQuietHoursNow(
  settings: ReminderSettings,
  moment: number | Date = Date.now(),
): boolean {
  if (!settings.quietHoursEnabled) return false;
  const local = new Date(moment);
  const minute = local.getHours() * 60 + local.getMinutes();
  const start = settings.quietStartHour * 60 + settings.quietStartMinute;
  const end = settings.quietEndHour * 60 + settings.quietEndMinute;
  return start <= end ? start <= minute && minute < end : minute >= start || minute < end;
}
