import type { ApiFailure } from '@/data/server/types';
import type { ServerPosition } from '@/data/sync/deltaProtocol';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { StoreContext } from '../storeContext';
import { accessTokenOf, storeText } from '../storeHelpers';
import type { StoreData, SyncStatus } from '../storeState';

/** One pass of the synchronisation, as its steps see it. */
export interface SyncPass {
  store: StoreContext;
  epoch: number;
  /** Whose data it is; it is saved under this key. */
  userId: string;
  /** Ends the pass when the session has changed during the work. */
  inSession<Result>(work: Promise<Result>): Promise<Result>;
  /** To be asked before each request: the one before may have renewed it. */
  accessToken(): string;
}

export const SYNCED = { syncStatus: 'synced', syncError: null } as const;

/** The user signed out or changed the family: the pass ends without another word. */
export class SessionChanged extends Error {}

/** Ends the pass with what the user is told. */
export class SyncFailure extends Error {
  constructor(
    readonly status: SyncStatus,
    message: string,
  ) {
    super(message);
  }
}

export function createSyncPass(store: StoreContext, userId: string): SyncPass {
  const epoch = store.currentSessionEpoch();
  return {
    store,
    epoch,
    userId,
    async inSession(work) {
      const result = await work.catch((error: unknown) => {
        if (epoch !== store.currentSessionEpoch()) throw new SessionChanged();
        throw error;
      });
      if (epoch !== store.currentSessionEpoch()) throw new SessionChanged();
      return result;
    },
    accessToken: () => accessTokenOf(store.get()) ?? '',
  };
}

export function sessionExpired(): SyncFailure {
  return new SyncFailure('auth_expired', storeText('main.sessionExpiredSync'));
}

export function failureOf(answer: ApiFailure): SyncFailure {
  if (answer.kind === 'server' && answer.status === 401) return sessionExpired();
  return unansweredOrRefused(answer);
}

export function unansweredOrRefused({ kind, message }: ApiFailure): SyncFailure {
  return new SyncFailure(kind === 'network' ? 'offline' : 'error', message);
}

/** The user is in another family now. */
export function isScopeChange(answer: ApiFailure): boolean {
  return answer.kind === 'server' && answer.status === 409 && answer.code === 'SYNC_SCOPE_CHANGED';
}

export function serverPositionOf({
  serverVersion,
  privateServerVersion,
  syncScopeId,
}: ServerPosition): ServerPosition {
  return { serverVersion, privateServerVersion, syncScopeId };
}

/** What has been sent leaves the outbox; what was changed meanwhile stays. */
export function outboxWithout(
  { outbox }: Pick<StoreData, 'outbox'>,
  sent: readonly OutboxMutation[],
): OutboxMutation[] {
  const sentIds = new Set(sent.map(({ clientMutationId }) => clientMutationId));
  return outbox.filter(({ clientMutationId }) => !sentIds.has(clientMutationId));
}

/** Rows that have left the store's outbox. */
export async function deleteStoredRows(
  { store, epoch, userId, inSession }: SyncPass,
  rows: readonly OutboxMutation[],
): Promise<void> {
  const ids = rows.map(({ clientMutationId }) => clientMutationId);
  if (ids.length === 0) return;
  await inSession(store.enqueueDiskPersist(epoch, () => store.storage.removeOutboxIds(userId, ids)));
}

/**
 * Ends a pass in agreement with the server. The store shows it at once, then the disk follows: first the state is saved,
 * then the rows that left the outbox go. After a kill in between a row is sent again, and recognised; but the former
 * state without its rows would pass for an edit, with the stock of marks that did not count.
 */
export async function agree(
  pass: SyncPass,
  agreement: Partial<StoreData> & Pick<StoreData, 'outbox'>,
): Promise<void> {
  const { get, set, persistLatestStateSerialized, syncLocalAlarmsForState } = pass.store;
  const goneRows = outboxWithout(get(), agreement.outbox);
  set({ ...agreement, lastSyncedMs: Date.now(), ...SYNCED });
  // The day on screen may lie outside the planned week.
  if (agreement.snapshot) get().ensureSlotsForDate(get().selectedDateIso);

  await pass.inSession(persistLatestStateSerialized(pass.epoch, pass.userId));
  await deleteStoredRows(pass, goneRows);
  if (agreement.snapshot) syncLocalAlarmsForState(get().snapshot);
}
