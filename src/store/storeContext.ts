import type { LocalStorageAdapter } from '@/data/localDatabase/types';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import type { SecureSessionStorage } from '@/data/session/types';
import type { AppSnapshot } from '@/domain/records/snapshot';
import type { NotificationAdapter } from '@/notifications/types';
import { createAlarmHandover } from './reminders/alarmHandover';
import { createPersistenceQueue, type PersistenceQueue } from './saving/persistenceQueue';
import { createSessionRefresh, type SessionRefresh } from './session/sessionRefresh';
import type { StoreGet, StoreSet, StoreState } from './storeState';

/** What the store reaches outside itself. */
export interface StoreServices {
  storage: LocalStorageAdapter;
  secureStorage: SecureSessionStorage;
  server: KalvioApiClient;
  notifications: NotificationAdapter;
}

/** What lives as long as the store and is no part of its state: nobody draws it, nothing saves it. */
export interface StoreMemory {
  /** While a family is joined or left, no synchronisation starts. */
  isFamilyTransition: boolean;
  isSyncRerunRequested: boolean;
  /** The next pass fetches what others have changed, also where something is unsent. */
  isPullDue: boolean;
  /** What the last consumer synchronisation sent: the same again is not worth another pass. */
  consumerSyncSignature: string;
  /** The server's state whose leftovers were last cleaned up. */
  cleanUpSignature: string;
  /** The last day on which the coming week was planned, with an account by all that the server knew. */
  plannedOn: string | null;
  /** When the last nudge about an intake was accepted. Key: target member and medicine, trimmed, in lower case, joined by "::". */
  nudgeTimes: Map<string, number>;
}

/**
 * What every slice gets. An action that changes the family reads from top to bottom:
 *
 * 1. the right: who may not is told so by a toast, and nothing changes;
 * 2. the new snapshot, made from `get().snapshot` by the care rules, without waiting in between;
 * 3. `const isCurrent = await persistAndQueue(next, mutation)` shows it at once, and rejects when it cannot be
 *    saved;
 * 4. the toast and other effects outside the store, if `isCurrent`.
 *
 * While an action waits the user may sign out, and another one in: then `isCurrent` is false. Around any other
 * wait compare `currentSessionEpoch()`, and end the action when it has changed.
 */
export interface StoreContext extends StoreServices, PersistenceQueue, SessionRefresh {
  get: StoreGet;
  set: StoreSet;
  subscribe(listener: (state: StoreState, previous: StoreState) => void): unknown;
  memory: StoreMemory;
  /** Hands the reminders of the snapshot to the phone. Never fails and needs no waiting. */
  syncLocalAlarmsForState(snapshot: AppSnapshot): void;
  currentSessionEpoch(): number;
  /** Makes everything that is under way for the present account end without an effect. */
  bumpSyncSessionEpoch(): number;
  nextTakenAnimNonce(): number;
}

export function createStoreContext(
  set: StoreSet,
  get: StoreGet,
  subscribe: StoreContext['subscribe'],
  services: StoreServices,
): StoreContext {
  const memory: StoreMemory = {
    isFamilyTransition: false,
    isSyncRerunRequested: false,
    isPullDue: false,
    consumerSyncSignature: '',
    cleanUpSignature: '',
    plannedOn: null,
    nudgeTimes: new Map(),
  };
  let sessionEpoch = 0;
  let takenAnimations = 0;
  const currentSessionEpoch = () => sessionEpoch;
  const syncLocalAlarmsForState = createAlarmHandover(get, services);

  return {
    ...services,
    ...createPersistenceQueue({
      get,
      set,
      storage: services.storage,
      currentSessionEpoch,
      syncLocalAlarmsForState,
    }),
    ...createSessionRefresh({ get, set, subscribe, currentSessionEpoch, ...services }),
    get,
    set,
    subscribe,
    memory,
    syncLocalAlarmsForState,
    currentSessionEpoch,
    bumpSyncSessionEpoch() {
      memory.isFamilyTransition = false;
      memory.isSyncRerunRequested = false;
      memory.isPullDue = false;
      memory.consumerSyncSignature = '';
      memory.cleanUpSignature = '';
      memory.plannedOn = null;
      sessionEpoch += 1;
      return sessionEpoch;
    },
    nextTakenAnimNonce() {
      takenAnimations += 1;
      return takenAnimations;
    },
  };
}
