import { computeSnoozeTarget, type SnoozeTarget } from '@/core/dates';

/** In the order in which they are offered, in minutes. */
export const SNOOZE_CHOICES = [15, 30, 60, 120] as const;
export type SnoozeMinutes = (typeof SNOOZE_CHOICES)[number];

/**
 * What a pressed choice means. It is the time that stood on it, unless that has gone by, as when the phone slept with
 * the choices open: a reminder for the past would never ring.
 */
export function pressedSnoozeTarget(
  minutes: SnoozeMinutes,
  shown: SnoozeTarget,
  today: string,
  now: string,
): SnoozeTarget {
  const isAhead = shown.dateIso > today || (shown.dateIso === today && shown.timeHHmm > now);
  return isAhead ? shown : computeSnoozeTarget(today, now, minutes);
}
