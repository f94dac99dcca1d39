import { logger } from '@/core/logger';
import { tCore } from '@/core/texts';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Starts a change that nobody waits for. The store itself says what it refuses; here is said what could not be saved. */
export function startSaving(task: () => Promise<unknown>): void {
  task().catch((error: unknown) => {
    logger.warn('Family', String(error));
    useKalvioStore.getState().showToast(tCore('errorState.defaultTitle', { ns: 'ui' }));
  });
}
