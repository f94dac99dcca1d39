/*
 * Changing records without touching the old ones. All give back what they were given when nothing changed, so
 * that callers can compare and skip work: a save, a synchronisation, a rendering.
 */

export function changeRecord<Item extends object>(record: Item, fields: Partial<Item>): Item {
  for (const field in fields) {
    if (record[field] !== fields[field]) return { ...record, ...fields };
  }
  return record;
}

export function changeEach<Item>(list: Item[], change: (item: Item, position: number) => Item): Item[] {
  return changeList(list, list.map(change));
}

export function changeList<Item>(list: Item[] | undefined, next: Item[]): Item[] {
  const isSame = list?.length === next.length && next.every((item, position) => item === list[position]);
  return isSame ? list : next;
}
