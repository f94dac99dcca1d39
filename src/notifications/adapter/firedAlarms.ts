import { tCore } from '@/core/texts';
import { trimmed } from '@/domain/records/storedTexts';
import { extractCareEventIdFromAlarm, isCareSlotId } from '../slotIdentifiers';
import { TEST_SLOT_ID } from '../targets';
import type { NotificationLogEntry } from '../types';

const MINUTE_MS = 60_000;

/** Turns what the alarm module reports to have rung into entries of the log. Tests leave none. */
export function firedAlarmsToLogEntries(firedAlarms: unknown, nowMs = Date.now()): NotificationLogEntry[] {
  if (!Array.isArray(firedAlarms)) return [];
  return firedAlarms.flatMap((fired) => {
    const slotId = trimmed(fired?.slotId);
    return slotId && slotId !== TEST_SLOT_ID ? [toLogEntry(slotId, fired, nowMs)] : [];
  });
}

function toLogEntry(slotId: string, fired: Record<string, unknown>, nowMs: number): NotificationLogEntry {
  const isCare = isCareSlotId(slotId);
  const firedAtMs = fired.firedAtMs;
  const createdAtMs = typeof firedAtMs === 'number' && firedAtMs > 0 ? firedAtMs : nowMs;

  const texts = { ns: 'platform' as const };
  const name =
    trimmed(fired.medicationName) ||
    tCore(isCare ? 'notificationsNative.careEventFallback' : 'notificationsNative.intakeTimeFallback', texts);
  const time = trimmed(fired.scheduledTime);
  const details = [
    trimmed(fired.memberName),
    trimmed(fired.doseLabel),
    time && tCore('notificationsNative.atTime', { ...texts, time }),
  ].filter(Boolean);

  const careEventId = isCare ? extractCareEventIdFromAlarm(slotId, trimmed(fired.medicationId)) : '';
  return {
    // The same alarm reported twice makes one entry.
    id: `native:${slotId}:${Math.floor(createdAtMs / MINUTE_MS)}`,
    category: 'INTAKE',
    severity: fired.isRepeat ? 'warning' : 'info',
    title: tCore(isCare ? 'notificationsNative.careFiredTitle' : 'notificationsNative.intakeFiredTitle', {
      ...texts,
      name,
    }),
    body: details.join(' · ') || tCore('notificationsNative.genericBody', texts),
    createdAtMs,
    ...(careEventId
      ? { careEventId, route: `/care-event/${careEventId}` }
      : { slotId, route: `/intake/${slotId}` }),
  };
}
