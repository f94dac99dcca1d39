import { logger } from '@/core/logger';
import { useSingleFlight } from '@/shell/auth/useSingleFlight';
import { useKalvioStore } from '@/store/useKalvioStore';

export type Save = (name: string, task: () => Promise<void>) => void;

/**
 * Runs one change at a time, so that a second press does nothing. What cannot be saved is said by the toast `failure`,
 * and whatever the task had after it is left out.
 */
export function useSaving(failure: string): { running: string | null; save: Save } {
  const { running, run } = useSingleFlight<string>();
  const save: Save = (name, task) => {
    run(name, task).catch((error: unknown) => {
      logger.warn('Courses', String(error));
      useKalvioStore.getState().showToast(failure);
    });
  };
  return { running, save };
}
