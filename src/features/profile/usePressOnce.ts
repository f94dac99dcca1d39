import { useState } from 'react';
import { createPressGuard } from '@/features/today/pressGuard';

/** Lets a double press on one control count once. Presses on others don't matter to it. */
export function usePressOnce(): (act: () => void) => void {
  const [guard] = useState(() => createPressGuard());
  return (act) => {
    if (guard.accepts()) act();
  };
}
