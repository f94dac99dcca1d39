import { useEffect, useState } from 'react';
import { logger } from '@/core/logger';
import { isDataUnreadable } from '@/data/localDatabase/unreadableData';
import { appState } from '@/platform/appState';
import { DatabaseInUseError } from '@/platform/database/types';
import { useKalvioStore } from '@/store/useKalvioStore';

export type StartProblem = 'openElsewhere' | 'unreadable' | 'noStorage' | 'failed';

/** Loads the family. What failed is tried again when the user asks for it or comes back to the app. */
export function useStart() {
  const [problem, setProblem] = useState<StartProblem | null>(null);
  const [isTrying, setIsTrying] = useState(false);

  async function run(start: () => Promise<void>) {
    setIsTrying(true);
    try {
      await start();
      setProblem(null);
    } catch (error) {
      logger.error('Start', String(error));
      setProblem(problemOf(error));
    }
    setIsTrying(false);
  }
  const start = () => run(useKalvioStore.getState().bootstrap);

  useEffect(() => {
    void start();
  }, []);

  useEffect(() => {
    if (!problem) return;
    return appState.onChange((state) => {
      if (state === 'active') void start();
    });
  }, [problem]);

  return {
    problem,
    isTrying,
    tryAgain: start,
    beginAnew: () => run(useKalvioStore.getState().beginAnew),
  };
}

/**
 * By these names a browser says that it lets the page store nothing, or that the disk is full. The last is Safari's in a
 * private window.
 */
const NO_STORAGE = ['SecurityError', 'QuotaExceededError', 'UnknownError'];

function problemOf(error: unknown): StartProblem {
  if (error instanceof DatabaseInUseError) return 'openElsewhere';
  if (isDataUnreadable(error)) return 'unreadable';
  return error instanceof Error && NO_STORAGE.includes(error.name) ? 'noStorage' : 'failed';
}
