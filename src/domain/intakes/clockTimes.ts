import { isValidHHmm, MINUTES_PER_DAY, timeToMinutes } from '@/core/dates';
import { slotTime } from '@/domain/intakes/slotMoment';
import type { IntakeSlot } from '@/domain/records/course';
import { trimmed } from '@/domain/records/storedTexts';
import { takenAtOf } from './takenTime';

/**
 * Writes a stored time as "HH:mm". Older versions and other devices left "8:05", "08:05:30" and whole dates with a
 * time as well. Null when the text holds none.
 */
export function normalizeClockTime(text: string | null | undefined): string | null {
  const time = trimmed(text);
  const [, hour, minute] = /^(\d{1,2}):(\d{2})/.exec(time) ?? /T(\d{2}):(\d{2})/.exec(time) ?? [];
  return hour && minute ? `${hour.padStart(2, '0')}:${minute}` : null;
}

/** Like `normalizeClockTime`, for what must be a time of day: not "24:10". */
export function readClockTime(text: string | null | undefined): string | null {
  const time = normalizeClockTime(text);
  return isValidHHmm(time) ? time : null;
}

/**
 * Gives the minutes by which an intake was taken late, negative when it was early. Null when it wasn't taken, or when no
 * time is known. Only the times are compared: the nearer way around midnight is taken for the true one.
 */
export function computeSlotDelayMinutes(slot: IntakeSlot): number | null {
  if (slot.status !== 'TAKEN') return null;
  const planned = readClockTime(slotTime(slot));
  const taken = readClockTime(takenAtOf(slot));
  if (!planned || !taken) return null;
  const delay = timeToMinutes(taken) - timeToMinutes(planned);
  if (delay > MINUTES_PER_DAY / 2) return delay - MINUTES_PER_DAY;
  return delay < -MINUTES_PER_DAY / 2 ? delay + MINUTES_PER_DAY : delay;
}
