import { settled } from '../inBackground';
import type { StoreContext } from '../storeContext';
import { storeText } from '../storeHelpers';
import type { StoreGet } from '../storeState';

const MOST_PASSES = 3;
const LOOK_EVERY_MS = 100;

/**
 * Sends what the server does not have yet, before a step that deletes it here. Gives whether the server has it all.
 *
 * A synchronisation that is under way is not enough: it may have begun before the last change, and whoever asks for
 * another one is not kept waiting for it.
 */
export async function sendUnsentChanges(getState: StoreGet): Promise<boolean> {
  const isAllSent = () => getState().authMode !== 'authenticated' || getState().outbox.length === 0;
  for (let passes = 0; passes < MOST_PASSES && !isAllSent(); passes++) {
    await synchronise(getState);
    if (getState().syncStatus !== 'synced') break;
    if (!isAllSent()) await pause();
  }
  return isAllSent();
}

/** Fetches what others have changed, as far as the server can be reached. A pass does so only when nothing is unsent. */
export async function catchUp(getState: StoreGet): Promise<void> {
  if (await sendUnsentChanges(getState)) await synchronise(getState);
}

/**
 * The gate before all that replaces, joins or leaves a family. By what this device knows, nobody can tell what would be
 * lost: on a new one everything is still to come, and on one long unused what was entered elsewhere since. Gives why the
 * server was not heard, or null.
 */
export async function findWhyUnheard({
  get,
  memory,
}: Pick<StoreContext, 'get' | 'memory'>): Promise<string | null> {
  await sendUnsentChanges(get);
  memory.isPullDue = true;
  await synchronise(get);
  // It may have been heard, and then have refused what is unsent.
  const isHeard = get().syncStatus === 'synced' || !memory.isPullDue;
  memory.isPullDue = false;
  return isHeard ? null : (get().syncError ?? storeText('main.syncErrorFallback'));
}

async function synchronise(getState: StoreGet): Promise<void> {
  await settled(() => getState().syncNow());
  while (getState().syncStatus === 'syncing') await pause();
}

function pause(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS));
}
