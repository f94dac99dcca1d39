import { logger } from '@/core/logger';

/** Starts work that nobody waits for: its failure is nobody's but the log's. */
export function inBackground(task: () => Promise<unknown>): void {
  void settled(task);
}

/** Waits for work whose failure must not stop what follows. */
export async function settled(task: () => Promise<unknown>): Promise<void> {
  try {
    await task();
  } catch (error) {
    logger.warn('Store', String(error));
  }
}
