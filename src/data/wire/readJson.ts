import { parseJson } from '@/core/parseJson';
// Reading JSON that came from outside: the server, a backup, or an older version of the app.

export type JsonObject = Record<string, unknown>;

export function isPlainObject<Shape extends object = JsonObject>(value: unknown): value is Shape {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The fields of a received record, taken as they come; none when it is no object. */
export function readFields<Shape extends object>(value: unknown): Partial<Shape> {
  return isPlainObject<Partial<Shape>>(value) ? value : {};
}

/**
 * The records of a received list. Their fields are taken as they come, but an element without an id is
 * dropped: nothing could be done with it, and it would stop every screen that lists it.
 */
export function readRecords<Item extends { id: string }>(value: unknown): Item[] {
  return Array.isArray(value) ? value.filter(hasId<Item>) : [];
}

function hasId<Item extends { id: string }>(value: unknown): value is Item {
  return isPlainObject(value) && typeof value.id === 'string' && value.id !== '';
}

/** Gives the default when the value is neither a text nor a number, or the empty text. */
export function readText(value: unknown, fallback: string): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) || fallback : fallback;
}

export function readNumber(value: unknown, fallback: number): number {
  const number = value === null || value === undefined ? Number.NaN : Number(value);
  return Number.isFinite(number) ? number : fallback;
}

/** Gives an empty object for a text that is no JSON object. */
export function safeParseJsonObj(text: string): JsonObject {
  return readFields<JsonObject>(parseJson(text));
}
