interface Identified {
  id: string;
}

export interface RecordListEdit<Item extends Identified> {
  /** Puts the record where the first one with its id stands, else at the end. */
  upsertById(record: Item): void;
  /** Takes out every record of that id. */
  removeById(id: string): void;
  /** A new list. The one that was given stays as it was. */
  result(): Item[];
}

/** Changes many records of a long list: each is found by its id and not by a search. */
export function editRecords<Item extends Identified>(records: readonly Item[]): RecordListEdit<Item> {
  const edited = [...records];
  const positions = new Map<string, number>();
  edited.forEach(({ id }, position) => {
    if (!positions.has(id)) positions.set(id, position);
  });
  /** Records of these ids are gone up to this position; one added later stands behind it. */
  const removedUpTo = new Map<string, number>();

  return {
    upsertById(record) {
      const position = positions.get(record.id) ?? edited.length;
      positions.set(record.id, position);
      edited[position] = record;
    },
    removeById(id) {
      positions.delete(id);
      removedUpTo.set(id, edited.length);
    },
    result: () => edited.filter(({ id }, position) => position >= (removedUpTo.get(id) ?? 0)),
  };
}
