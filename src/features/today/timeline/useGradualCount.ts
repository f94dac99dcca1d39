import { startTransition, useEffect, useState } from 'react';

/** Fills a phone's window. */
const FIRST = 3;
const STEP = 4;

/**
 * Says how many items of a long list to draw by now. All at once, a large family's day would hold up the press that
 * opened it; so the rest follows in steps, each of which gives way to presses and scrolling. Another `list` starts over.
 */
export function useGradualCount(total: number, list: string): number {
  const [drawn, setDrawn] = useState({ list, count: FIRST });
  const count = drawn.list === list ? drawn.count : FIRST;
  useEffect(() => {
    if (count < total) startTransition(() => setDrawn({ list, count: count + STEP }));
  }, [count, total, list]);
  return count;
}
