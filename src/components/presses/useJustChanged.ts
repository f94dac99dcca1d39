import { useEffect, useState } from 'react';
import { DOUBLE_PRESS_MS } from './pressGuard';

/**
 * True for a moment after what is on the screen has become another. Many people press everything twice: the second
 * press must not reach what took the place of the thing they meant.
 */
export function useJustChanged(shown: string): boolean {
  const [settled, setSettled] = useState<string | null>(null);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(shown), DOUBLE_PRESS_MS);
    return () => clearTimeout(timer);
  }, [shown]);
  return settled !== shown;
}
