import { settled } from '../inBackground';
import type { StoreGet } from '../storeState';

const MOST_PASSES = 3;
const LOOK_EVERY_MS = 100;
const WHILE_MS = 60_000;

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

/** The same where the last time was a while ago. What the user has entered on another device may not be here yet. */
export async function catchUpAfterWhile(getState: StoreGet): Promise<void> {
  if (Date.now() - (getState().lastSyncedMs ?? 0) > WHILE_MS) await catchUp(getState);
}

async function synchronise(getState: StoreGet): Promise<void> {
  await settled(() => getState().syncNow());
  while (getState().syncStatus === 'syncing') await pause();
}

function pause(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS));
}
