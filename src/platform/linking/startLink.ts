import type { SecureStore } from '../secureStore/types';

const TASK_LINK_ITEM = 'kalvio_used_start_link';

/** What Android tells of the links that open the app. */
interface LinkSource {
  /** The last that the app was given, until it is forgotten. */
  getNewest(): string | null;
  forgetNewest(): void;
  /** The one with which the app's task began. Android gives it again to whatever it restores of the task. */
  getOfTask(): Promise<string | null>;
}

/**
 * Reads the link that starts the app. It counts once: a task that began with an invitation would open it at every
 * later start, for as long as it stands among the recent apps.
 *
 * Nothing tells a restored start from one by the same link pressed anew. So a run that begins with the link of the start
 * before is taken for restored; who did press it again sees it open with the next press.
 */
export function createStartLink(source: LinkSource, store: SecureStore) {
  let isNewRun = true;
  return async (): Promise<string | null> => {
    const link = source.getNewest();
    source.forgetNewest();
    const isFirst = isNewRun;
    isNewRun = false;

    const ofTask = await source.getOfTask().catch(() => null);
    const used = await store.get(TASK_LINK_ITEM).catch(() => null);
    if (ofTask !== used) {
      await (ofTask ? store.set(TASK_LINK_ITEM, ofTask) : store.delete(TASK_LINK_ITEM)).catch(() => {});
    }
    return isFirst && link === used ? null : link;
  };
}
