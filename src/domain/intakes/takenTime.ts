import { localDateTimeToEpochMs, nowTimeHHmm, todayIso } from '@/core/dates';
import type { IntakeSlot } from '../records/course';
import { extractTimeHHmm } from './asNeeded';
import { slotDate, slotTime } from './slotMoment';

const HALF_A_DAY_MS = 12 * 3_600_000;

/**
 * Gives the time of day at which an intake counts as taken when it is marked at the instant ("HH:mm"). Null when that says
 * nothing: whoever ticks off Monday's pill on Wednesday evening did not take it then.
 *
 * 1. An intake with a time is marked when it is taken within half a day of it.
 * 2. One without a time is so on its day.
 */
export function timeOfMark(slot: IntakeSlot, instant = Date.now()): string | null {
  const time = slotTime(slot);
  const isNear = time
    ? Math.abs(instant - localDateTimeToEpochMs(slotDate(slot), time)) < HALF_A_DAY_MS
    : slotDate(slot) === todayIso(instant);
  return isNear ? nowTimeHHmm(instant) : null;
}

/**
 * Gives the stored time at which an intake was taken, null when nobody knows it. Older versions wrote down the time of
 * every mark: one that is just that, and says nothing, is none.
 */
export function takenAtOf(slot: IntakeSlot): string | null {
  const { takenAtIso, updatedAtEpochMs } = slot;
  if (!takenAtIso || !updatedAtEpochMs) return takenAtIso || null;
  const isOfMark = extractTimeHHmm(takenAtIso) === nowTimeHHmm(updatedAtEpochMs);
  return isOfMark && timeOfMark(slot, updatedAtEpochMs) === null ? null : takenAtIso;
}
