import { useEffect, useState } from 'react';
import { logger } from '@/core/logger';
import { appState } from '@/platform/appState';
import { DatabaseInUseError } from '@/platform/database/types';
import { useKalvioStore } from '@/store/useKalvioStore';

export type StartProblem = 'openElsewhere' | 'failed';

/** Loads the family. What failed is tried again when the user asks for it or comes back to the app. */
export function useStart() {
  const [problem, setProblem] = useState<StartProblem | null>(null);
  const [isTrying, setIsTrying] = useState(false);

  async function start() {
    setIsTrying(true);
    try {
      await useKalvioStore.getState().bootstrap();
      setProblem(null);
    } catch (error) {
      logger.error('Start', String(error));
      setProblem(error instanceof DatabaseInUseError ? 'openElsewhere' : 'failed');
    }
    setIsTrying(false);
  }

  useEffect(() => {
    void start();
  }, []);

  useEffect(() => {
    if (!problem) return;
    return appState.onChange((state) => {
      if (state === 'active') void start();
    });
  }, [problem]);

  return { problem, isTrying, tryAgain: start };
}
