import { useState } from 'react';

/**
 * Gives the former list while the new one holds the same items. Taking a medicine changes its course, by which whom the
 * user may follow is worked out anew; what hangs on the unchanged answer need not be.
 */
export function useSteadyList<Item>(list: readonly Item[]): readonly Item[] {
  const [kept, keep] = useState(list);
  if (kept.length === list.length && kept.every((item, index) => item === list[index])) return kept;
  keep(list);
  return list;
}
