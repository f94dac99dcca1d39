import { logger } from '@/core/logger';
import { tCore } from '@/core/texts';
import { useKalvioStore } from '@/store/useKalvioStore';

/**
 * Starts a change that nobody has to wait for. The store itself says what it refuses; here is said what could not be
 * saved: by a toast, or by `say` where a sheet would hide that.
 */
export async function startSaving(
  task: () => Promise<unknown>,
  say: (failure: string) => void = useKalvioStore.getState().showToast,
): Promise<void> {
  try {
    await task();
  } catch (error) {
    logger.warn('Saving', String(error));
    say(tCore('errorState.defaultTitle', { ns: 'ui' }));
  }
}
