import { trimmed } from './storedTexts';

/**
 * Reads a list inside a stored or received record: a missing one is empty, and what is no record in it counts as
 * nothing. A whole list comes back as it is.
 */
export function recordsOf<Item extends object>(list: Item[] | null | undefined): Item[] {
  if (!Array.isArray(list)) return [];
  return list.every(isRecord) ? list : list.filter(isRecord);
}

function isRecord(item: unknown): boolean {
  return typeof item === 'object' && item !== null;
}

/** Reads a list of texts, such as allergies, without the empty ones. */
export function textsOf(list: unknown): string[] {
  return Array.isArray(list) ? list.map(trimmed).filter(Boolean) : [];
}
