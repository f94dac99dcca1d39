import { timeToMinutes } from '@/core/dates';
import type { ReminderSettings } from '@/domain/records/settings';
import { numberOr, positiveOr } from '@/domain/records/storedNumbers';

// What the reminder settings say about minutes: the plan and the templates beyond it must read them alike.

const DEFAULT_LEAD_MINUTES = 15;
export const LONGEST_LEAD_MINUTES = 180;

/** Gives how long before its time an intake is announced, in whole minutes. Older settings lack the field. */
export function preReminderLeadOf(settings: ReminderSettings): number {
  const lead =
    numberOr(settings.preReminderMinutes, null) ?? positiveOr(settings.advanceMinutes, DEFAULT_LEAD_MINUTES);
  return Math.min(Math.max(Math.round(lead), 1), LONGEST_LEAD_MINUTES);
}

/** Gives how much earlier the main alarm rings: not at all where an advance reminder announces it. */
export function mainAdvanceOf(settings: ReminderSettings): number {
  return settings.preReminderEnabled ? 0 : positiveOr(settings.advanceMinutes, 0);
}

/** Gives how long after the intake's time it rings once more; 0 for never. */
export function repeatDelayOf(settings: ReminderSettings): number {
  return positiveOr(settings.repeatAfterMinutes, 0);
}

export function quietStartOf({ quietStartHour, quietStartMinute }: ReminderSettings): number {
  return quietStartHour * 60 + quietStartMinute;
}

export function quietEndOf({ quietEndHour, quietEndMinute }: ReminderSettings): number {
  return quietEndHour * 60 + quietEndMinute;
}

/** Tells whether the time of day lies in the quiet hours, which may run past midnight. Equal ends mean none. */
export function isInQuietHours(timeHHmm: string, settings: ReminderSettings): boolean {
  if (!settings.quietHoursEnabled) return false;
  const minute = timeToMinutes(timeHHmm);
  const start = quietStartOf(settings);
  const end = quietEndOf(settings);
  return start <= end ? start <= minute && minute < end : minute >= start || minute < end;
}
