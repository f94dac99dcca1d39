import { trimmed } from '@/domain/records/storedTexts';
import { CODE_MASK, requestCodeForSlot, stringHash32 } from '@/platform/nativeModules/requestCodes';
import { toForeignId } from '@/platform/notifications/foreignId';
import type { SlotNotificationRef } from './types';

export { requestCodeForSlot, stringHash32, toForeignId };

const TWIN_KEY = 0x15555555;
const SLOT_ID_OFFSET = 1000;
const COURSE_ID_MODULUS = 900_000_000;
const COURSE_ID_OFFSET = 10_000;
const COURSE_ALARM_KINDS = ['pre', 'primary', 'repeat_1', 'repeat_2'];
const CARE_PREFIX = 'care_';

/** Names the notification that the app itself posts for an alarm. A snoozed alarm replaces the primary one. */
export function fallbackIdentifier(slotId: string, suffix: 'pri' | 'pre' | 'rep'): string {
  return `kalvio_${slotId}_${suffix}`;
}

export function isFallbackIdentifier(identifier: string): boolean {
  return /^kalvio_.+_(pri|pre|rep)$/s.test(identifier);
}

/**
 * Gives every identifier under which a notification of the slot may be shown. Course, date and time (the
 * slot's own, not those it was moved to) add those that are made of them instead of the slot's id.
 */
export function computeSlotNotificationIdentifiers(ref: SlotNotificationRef): string[] {
  const slotId = trimmed(ref.slotId);
  if (!slotId) return [];

  const codes = [
    requestCodeForSlot(slotId, false),
    requestCodeForSlot(slotId, false, true),
    requestCodeForSlot(slotId, true),
  ];
  const numbers = [offsetHash(slotId), ...codes.filter((code) => code > 0).flatMap(withTwin)];

  const courseId = trimmed(ref.medicationId);
  const dateIso = trimmed(ref.dateIso);
  const time = trimmed(ref.scheduledTime);
  if (courseId && dateIso && time) {
    numbers.push(offsetHash(`${courseId}_${dateIso}_${time}`));
    for (const kind of COURSE_ALARM_KINDS) {
      numbers.push(...withTwin(courseAlarmId(`${courseId}|${dateIso}|${time}|${kind}`)));
    }
  }

  const named = (['pri', 'pre', 'rep'] as const).map((suffix) => fallbackIdentifier(slotId, suffix));
  return [...new Set([...named, ...numbers.map(toForeignId)])];
}

/** A care event's alarms carry its id beside the slot id, which is "care_" and that id. */
export function extractCareEventIdFromAlarm(slotId: string, medicationId?: string | null): string {
  const trimmedSlotId = trimmed(slotId);
  return (
    trimmed(medicationId) ||
    // Once only: the event's id may itself begin so.
    (trimmedSlotId.startsWith(CARE_PREFIX) ? trimmedSlotId.slice(CARE_PREFIX.length) : trimmedSlotId)
  );
}

export function isCareSlotId(slotId: string): boolean {
  return slotId.startsWith(CARE_PREFIX);
}

function offsetHash(text: string): number {
  return (stringHash32(text) & CODE_MASK) + SLOT_ID_OFFSET;
}

function courseAlarmId(text: string): number {
  // The absolute value of -2^31 needs a 33rd bit. The mask then leaves 0 of it.
  const masked = Math.abs(stringHash32(text)) & CODE_MASK;
  return (masked % COURSE_ID_MODULUS) + COURSE_ID_OFFSET;
}

/** A module that finds an id taken posts under its twin. */
function withTwin(id: number): number[] {
  const twin = (id ^ TWIN_KEY) & CODE_MASK;
  return twin > 0 ? [id, twin] : [id];
}
