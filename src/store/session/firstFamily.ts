import { settled } from '../inBackground';
import type { StoreContext } from '../storeContext';

const BETWEEN_TRIES_MS = 10_000;
const MOST_TRIES = 30;

/** A new device stays silent until the family is there, so one lost answer must not leave it without. */
export async function fetchFirstFamily({
  get,
  currentSessionEpoch,
}: Pick<StoreContext, 'get' | 'currentSessionEpoch'>): Promise<void> {
  const epoch = currentSessionEpoch();
  const isMissing = () =>
    epoch === currentSessionEpoch() && get().lastSyncedMs === null && get().syncStatus !== 'auth_expired';
  for (let tries = 0; tries < MOST_TRIES && isMissing(); tries++) {
    await new Promise((resolve) => setTimeout(resolve, BETWEEN_TRIES_MS));
    if (isMissing()) await settled(() => get().syncNow());
  }
}
