import { useRef } from 'react';

/** Navigates away once: a press while the screen is on its way out would take the next one along. */
export function useLeaveOnce() {
  const hasLeft = useRef(false);
  return (navigate: () => void) => {
    if (hasLeft.current) return;
    hasLeft.current = true;
    navigate();
  };
}
