import { perRecord } from '@/data/wire/perRecord';
import { type JsonObject, readFields } from '@/data/wire/readJson';
import type { ActiveConsumer, CabinetMedicine } from '@/domain/records/cabinet';
import { compareTexts } from '@/domain/records/storedTexts';

/*
 * A digest tells whether a record changed since the server last agreed on it. Digests are stored and compared
 * across versions of the app: computed in any other way, every record would look changed and be sent again.
 */

/** The same value with the members of its objects in one order; absent members are left out, null stays. */
export function canonicalizeValue(value: unknown): unknown {
  if (value === undefined || value === null) return null;
  if (typeof value !== 'object') return value;
  if (Array.isArray(value)) return value.map(canonicalizeValue);
  const members = readFields<JsonObject>(value);
  const ordered: JsonObject = {};
  // By 16-bit units, as texts are sorted without a comparison.
  for (const name of Object.keys(members).sort())
    if (members[name] !== undefined) ordered[name] = canonicalizeValue(members[name]);
  return ordered;
}

export function computeEntityDigest(payload: object, entityType?: string): string {
  return entityType === 'cabinet_medicine' ? digestOfMedicine(payload) : digestOfRecord(payload);
}

/** Stays the same while only the stock changes. */
export const computeCabinetMetaDigest = perRecord((medicine: object): string => {
  const { remainingUnits, batches, updatedAtEpochMs, ...rest } = readFields<CabinetMedicine>(medicine);
  return digestOfMedicine(rest);
});

const digestOfRecord = perRecord((payload: object) => hashText(JSON.stringify(canonicalizeValue(payload))));

const digestOfMedicine = perRecord((payload: object) => {
  const { activeConsumers } = readFields<CabinetMedicine>(payload);
  if (!Array.isArray(activeConsumers)) return digestOfRecord(payload);
  const consumers = activeConsumers
    .map(withoutTimes)
    .sort((first, second) => compareTexts(first.courseId, second.courseId));
  return digestOfRecord({ ...payload, activeConsumers: consumers });
});

/** When a consumer was last seen, and in which order, is no change of the medicine. */
function withoutTimes(value: unknown): Omit<ActiveConsumer, 'updatedAtEpochMs'> {
  const consumer = readFields<ActiveConsumer>(value);
  return {
    courseId: String(consumer.courseId ?? ''),
    memberId: String(consumer.memberId ?? ''),
    dailyConsumption: Number(consumer.dailyConsumption ?? 0),
    isPrn: Boolean(consumer.isPrn),
  };
}

/** Two 32-bit lanes over the text's 16-bit units: FNV-1a, and one that also minds where a unit stands. */
export function hashText(text: string): string {
  let first = 0x811c9dc5;
  let second = 0x9e3779b1;
  for (let i = 0; i < text.length; i++) {
    const unit = text.charCodeAt(i);
    first = Math.imul(first ^ unit, 0x01000193);
    second = Math.imul(second ^ unit ^ (i & 0xff), 0x85ebca6b);
  }
  return hex(first) + hex(second);
}

function hex(lane: number): string {
  return (lane >>> 0).toString(16).padStart(8, '0');
}
