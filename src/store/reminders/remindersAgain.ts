import { parseJson } from '@/core/parseJson';
import { readFields } from '@/data/wire/readJson';
import type { StoreContext } from '../storeContext';
import type { InboxActions, StoreData } from '../storeState';

/*
 * Who snoozes the announcement of something still to come is reminded of it again. That concerns this device alone, and
 * outlives a reload: with some settings it is the last reminder.
 */

export const REMIND_AGAIN_PREF_KEY = 'kalvio_remind_again_v1';

type Times = StoreData['remindAgainAt'];

/** A moment in which the plan can still reach the phone. */
const SOON_MS = 5000;

export function createRemindAgain({
  get,
  set,
  secureStorage,
  syncLocalAlarmsForState,
}: StoreContext): Pick<InboxActions, 'remindAgain'> {
  return {
    async remindAgain(slotId, atMs) {
      // A press may be heard of long after it, at the next start.
      const at = Math.max(atMs, Date.now() + SOON_MS);
      // A start may hear of a press before it has read those, which this one must not take the place of.
      const stored = await loadRemindersAgain({ secureStorage });
      const remindAgainAt = { ...stored, ...stillToCome(get().remindAgainAt), [slotId]: at };
      set({ remindAgainAt });
      syncLocalAlarmsForState(get().snapshot);
      await secureStorage.savePreference(REMIND_AGAIN_PREF_KEY, JSON.stringify(remindAgainAt));
    },
  };
}

export async function loadRemindersAgain({
  secureStorage,
}: Pick<StoreContext, 'secureStorage'>): Promise<Times> {
  const stored = await secureStorage.readPreference(REMIND_AGAIN_PREF_KEY).catch(() => null);
  return stillToCome(readFields<Times>(parseJson(stored)));
}

function stillToCome(times: Partial<Times>): Times {
  const now = Date.now();
  return Object.fromEntries(
    Object.entries(times).flatMap(([slotId, at]) => (Number(at) > now ? [[slotId, Number(at)]] : [])),
  );
}
