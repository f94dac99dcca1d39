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
