interface Identified {
  id: string;
}

/** Puts the record where the one with its id stands, else at the end. */
export function upsertById<Item extends Identified>(records: readonly Item[], record: Item): Item[] {
  const position = records.findIndex(({ id }) => id === record.id);
  if (position < 0) return [...records, record];
  return records.map((other, index) => (index === position ? record : other));
}

export function removeById<Item extends Identified>(records: readonly Item[], id: string): Item[] {
  return records.filter((record) => record.id !== id);
}
