import { useRef, useState } from 'react';

/**
 * Runs one task at a time and names it in `running`. Calls meanwhile are dropped, from the first press on and not
 * only once the busy state is drawn. A failing task rejects, and leaves the way free for the next one.
 */
export function useSingleFlight<Name extends string>() {
  const isTaken = useRef(false);
  const [running, setRunning] = useState<Name | null>(null);

  async function run(name: Name, task: () => Promise<void>): Promise<void> {
    if (isTaken.current) return;
    isTaken.current = true;
    setRunning(name);
    await task().finally(() => {
      isTaken.current = false;
      setRunning(null);
    });
  }

  return { running, run };
}
