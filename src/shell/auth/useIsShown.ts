import { useEffect, useRef } from 'react';

/** Tells, when an answer comes at last, whether the user still waits for it on the screen. */
export function useIsShown(): () => boolean {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  return () => isShown.current;
}
