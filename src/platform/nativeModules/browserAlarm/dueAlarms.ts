import type { AlarmState, FiredAlarm, PageAlarm } from './alarmRecords';
import { templateAlarmsBetween } from './templateAlarms';

const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;

/** After a sleep of the machine an alarm still rings when it is no later than this. */
const STILL_RINGS_MS = 30 * MINUTE_MS;
/** The app keeps no older ones, and a clock that leapt years ahead would find thousands. */
const REPORTED_DAYS = 30;
const MOST_REPORTED = 60;
const MOST_RUNG = 200;
/** The page looks at the clock at least this often. */
export const LONGEST_BETWEEN_LOOKS_MS = 30_000;

/**
 * Takes what came due up to `now`: recent alarms ring, and what is too late for that is reported as missed.
 * Of several alarms of one intake the last speaks for all.
 */
export function takeDue(
  state: AlarmState,
  now: number,
  ringsSince = now - STILL_RINGS_MS,
): { state: AlarmState; ringing: PageAlarm[] } {
  const due = openAlarms(state, now, now);
  if (due.length === 0) {
    return { state: wasSetBack(state, now) ? { ...state, handledThroughMillis: now } : state, ringing: [] };
  }
  const lastOfEachSlot = [...new Map(due.map((alarm) => [alarm.slotId, alarm])).values()];
  const ringing = lastOfEachSlot.filter(({ triggerAtMillis }) => triggerAtMillis > ringsSince);
  const missed = lastOfEachSlot.filter((alarm) => !ringing.includes(alarm) && !alarm.isPreReminder);
  return {
    state: {
      ...state,
      handledThroughMillis: now,
      rung: [...state.rung, ...ringing.map(keyOf)].slice(-MOST_RUNG),
      missed: [...state.missed, ...missed.map(toFiredAlarm)].slice(-MOST_REPORTED),
    },
    ringing,
  };
}

/** Gives the time of the next alarm, or of the next look at the plan when none is due within a day. */
export function nextLookAt(state: AlarmState, now: number): number {
  return openAlarms(state, now, now + DAY_MS)[0]?.triggerAtMillis ?? now + DAY_MS;
}

/** Gives the alarms due by `until` that have neither rung nor been reported, in time order. */
function openAlarms(state: AlarmState, now: number, until: number): PageAlarm[] {
  // A clock that was set back makes hours pass again, and their alarms come again but for those that rang.
  const since = wasSetBack(state, now)
    ? now - LONGEST_BETWEEN_LOOKS_MS
    : Math.max(state.handledThroughMillis, now - REPORTED_DAYS * DAY_MS);
  const rung = new Set(state.rung);
  return alarmsBetween(state, since, until).filter((alarm) => !rung.has(keyOf(alarm)));
}

/** Two pages that look at the same time may differ by a moment. */
function wasSetBack({ handledThroughMillis }: AlarmState, now: number): boolean {
  return handledThroughMillis > now + 1000;
}

function alarmsBetween(state: AlarmState, since: number, until: number): PageAlarm[] {
  const { alarms, plannedThroughMillis, templates, locale } = state;
  const planned = alarms.filter(({ triggerAtMillis: due }) => due > since && due <= until);
  const fromTemplates =
    plannedThroughMillis === null
      ? []
      : templateAlarmsBetween(templates, Math.max(since, plannedThroughMillis), until, locale);
  return [...planned, ...fromTemplates].sort((a, b) => a.triggerAtMillis - b.triggerAtMillis);
}

function keyOf({ requestCode, triggerAtMillis }: PageAlarm): string {
  return `${requestCode}@${triggerAtMillis}`;
}

function toFiredAlarm(alarm: PageAlarm): FiredAlarm {
  const { slotId, triggerAtMillis, medicationName, scheduledTime, doseLabel, memberName } = alarm;
  return {
    slotId,
    firedAtMs: triggerAtMillis,
    medicationName,
    scheduledTime,
    doseLabel,
    memberName,
    medicationId: alarm.medicationId,
    isRepeat: alarm.isRepeat,
  };
}
