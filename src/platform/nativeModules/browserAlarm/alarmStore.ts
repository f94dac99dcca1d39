import type { SecureStore } from '../../secureStore/types';
import { type AlarmState, EMPTY_STATE } from './alarmRecords';

export const PAGE_ALARMS_ITEM = 'kalvio-page-alarms';

export interface AlarmStore {
  /** Runs `task` on the present state, with no other page in between, and keeps the state that it answers. */
  change<Answer extends { state: AlarmState }>(task: (state: AlarmState) => Answer): Promise<Answer>;
}

/** Alarms name people and their medicines, so they are kept encrypted. */
export function createAlarmStore(storage: SecureStore): AlarmStore {
  // Stands in where the browser stores nothing, or has no room left: then the alarms last as long as the page.
  let latest = EMPTY_STATE;
  let isStored = true;

  async function read(): Promise<AlarmState> {
    if (!isStored) return latest;
    try {
      const stored = await storage.get(PAGE_ALARMS_ITEM);
      return stored ? { ...EMPTY_STATE, ...JSON.parse(stored) } : latest;
    } catch {
      return latest;
    }
  }

  return {
    change: (task) =>
      inTurn(PAGE_ALARMS_ITEM, async () => {
        const present = await read();
        const answer = task(present);
        latest = answer.state;
        if (answer.state !== present) {
          isStored = await storage.set(PAGE_ALARMS_ITEM, JSON.stringify(answer.state)).then(
            () => true,
            () => false,
          );
        }
        return answer;
      }),
  };
}

let lastTurn: Promise<unknown> = Promise.resolve();

/** One at a time among all pages of the app, or within this one where the browser knows no locks. */
export function inTurn<Answer>(queue: string, task: () => Promise<Answer>): Promise<Answer> {
  if (globalThis.navigator?.locks) return navigator.locks.request(queue, task);
  const turn = lastTurn.then(task);
  lastTurn = turn.catch(() => {});
  return turn;
}
