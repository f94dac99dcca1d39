import { findReminders, type ReminderSources } from './plannedReminders';
import { toReminderAlarm } from './reminderAlarm';
import { isInQuietHours } from './reminderTiming';
import type { ReminderAlarm, ReminderPlan } from './types';

export { isInQuietHours };

export const DEFAULT_REMINDER_HORIZON_MS = 7 * 86_400_000;
/** Phones refuse a few hundred pending alarms, and other parts of the app need some too. */
export const ANDROID_MAX_PENDING_WINDOW = 160;
const DEFAULT_MAX_PENDING = 200;
/** Longer than a year: what comes again after one may have been ticked off some weeks early. */
const CARE_HORIZON_MS = 400 * 86_400_000;
/** Two for each week's visit. They come on top of the doses: neither takes the other's place. */
const MOST_CARE_ALARMS = 104;

export interface ReminderPlanInput extends ReminderSources {
  nowMillis: number;
  /** The most alarms to keep; the earliest are kept. */
  maxPending?: number;
  horizonMs?: number;
}

/**
 * Plans the alarms that the device raises from now on: everything in the coming week, as far as the number of
 * alarms allows. What rings later comes from the recurring templates, until the next plan.
 */
export function computeReminderPlan(input: ReminderPlanInput): ReminderPlan {
  const { settings, nowMillis, maxPending = DEFAULT_MAX_PENDING } = input;
  const horizonEnd = nowMillis + (input.horizonMs ?? DEFAULT_REMINDER_HORIZON_MS);
  if (!settings.enabled) return { alarms: [], plannedThroughMillis: horizonEnd };
  const reminders = findReminders(input, nowMillis, horizonEnd);
  const kept = resolveBoundaryFenceMillis(reminders, maxPending, horizonEnd);
  return { ...kept, alarms: kept.alarms.map((reminder) => toReminderAlarm(reminder, settings)) };
}

export function computeReminderAlarms(input: ReminderPlanInput): ReminderAlarm[] {
  return computeReminderPlan(input).alarms;
}

/**
 * Plans the alarms of the care events alone, for a year: no template rings for them later, and a family without a daily
 * medicine may not open the app before the next one.
 */
export function computeCareAlarms(input: ReminderPlanInput): ReminderAlarm[] {
  return computeReminderAlarms({
    ...input,
    intakeSlots: [],
    medicationsById: new Map(),
    horizonMs: CARE_HORIZON_MS,
    maxPending: MOST_CARE_ALARMS,
  });
}

/**
 * Keeps the earliest alarms, and tells up to which instant none is missing. Where the cut goes between alarms
 * of one instant, that instant is not covered: the templates ring for it again, rather than nobody.
 */
export function resolveBoundaryFenceMillis<Alarm extends { triggerAtMillis: number }>(
  sortedAlarms: readonly Alarm[],
  maxPending: number,
  plannedThroughMillis: number,
): { alarms: Alarm[]; plannedThroughMillis: number } {
  const alarms = sortedAlarms.slice(0, maxPending);
  if (alarms.length === sortedAlarms.length) return { alarms, plannedThroughMillis };
  const firstDropped = sortedAlarms[maxPending].triggerAtMillis;
  const lastKept = alarms.at(-1)?.triggerAtMillis ?? firstDropped;
  return {
    alarms,
    plannedThroughMillis: firstDropped === lastKept ? Math.max(0, lastKept - 1) : lastKept,
  };
}
