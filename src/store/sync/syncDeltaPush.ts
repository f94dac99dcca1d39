import { type AppliedEntities, joinTombstones } from '@/data/sync/applyEntities';
import { createEmptyDeltaSyncMeta, withDoubtAbout } from '@/data/sync/deltaMeta';
import { buildDeltaMutations } from '@/data/sync/deltaMutations';
import {
  type DeltaMutation,
  type DeltaPushResult,
  hasLost,
  readDeltaPushAnswer,
  type ServerPosition,
} from '@/data/sync/deltaProtocol';
import { isLeftForLater, repeatRefusedMoves } from '@/data/sync/movedRecords';
import { reconcileDeltaPushResults } from '@/data/sync/pushResults';
import { changeEach, changeRecord } from '@/domain/records/change';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot } from '@/domain/records/snapshot';
import type { StoreData } from '../storeState';
import { rebuildFamily, splitForUser, withPendingChanges } from './syncFamily';
import {
  agree,
  deleteStoredRows,
  failureOf,
  isScopeChange,
  outboxWithout,
  SYNCED,
  type SyncPass,
  serverPositionOf,
} from './syncPass';
import { cleanUp } from './syncReceive';

const MUTATIONS_PER_CALL = 400;

/** How far a push has come. */
interface Progress extends AppliedEntities {
  position: ServerPosition;
  results: DeltaPushResult[];
  isFamilyChanged: boolean;
  needsPull: boolean;
}

/**
 * Sends the records that changed. Gives whether another pass has to follow.
 *
 * The family is cut in two once. Each answer changes these halves, and the store only at the end: when a call
 * fails, the whole push is repeated later, and the server recognises what it has.
 *
 * Stock follows in a call of its own, once the server has said which marks count: somebody else may have marked
 * the same intake.
 */
export async function pushDelta(pass: SyncPass, sent: readonly OutboxMutation[]): Promise<boolean> {
  const { get } = pass.store;
  const start = get();
  const split = splitForUser(start);
  const build = (lostIds?: ReadonlySet<string>) =>
    buildDeltaMutations(split.sharedSnapshot, split.privateVault, sent, start.deltaMeta, lostIds);
  const mutations = build();
  if (mutations.length === 0) {
    pass.store.set({ outbox: outboxWithout(start, sent), ...SYNCED });
    await deleteStoredRows(pass, sent);
    return get().outbox.length > 0;
  }

  const drawnOn = new Set(
    mutations.filter(({ operation }) => operation === 'STOCK_DELTA').map(({ entityId }) => entityId),
  );
  const isStock = ({ entityType, entityId }: DeltaMutation) =>
    entityType === 'cabinet_medicine' && drawnOn.has(entityId);
  const records = await send(
    pass,
    mutations.filter((mutation) => !isStock(mutation)),
    {
      ...split,
      deltaMeta: start.deltaMeta,
      tombstonedByType: new Map(),
      position: serverPositionOf(start),
      results: [],
      isFamilyChanged: false,
      needsPull: false,
    },
  );
  if (!records) return records;
  const lostIds = new Set(
    records.results.filter(({ outcome }) => hasLost(outcome)).map(({ clientMutationId }) => clientMutationId),
  );
  const stock = (lostIds.size > 0 && drawnOn.size > 0 ? build(lostIds) : mutations).filter(isStock);
  const pushed = await send(pass, [...repeatRefusedMoves(mutations, records.results), ...stock], records);
  return pushed && finish(pass, sent, pushed);
}

/** Gives false when the user is in another family. */
async function send(
  pass: SyncPass,
  mutations: readonly DeltaMutation[],
  before: Progress,
): Promise<Progress | false> {
  const { store } = pass;
  const { get, set, server } = store;
  let progress = before;
  for (let first = 0; first < mutations.length; first += MUTATIONS_PER_CALL) {
    const call = mutations.slice(first, first + MUTATIONS_PER_CALL);
    // Until the push has succeeded. Whatever changes meanwhile is saved together with the doubt.
    set({ deltaMeta: withDoubtAbout(get().deltaMeta, call) });
    const { syncScopeId } = progress.position;
    const body = { ...(syncScopeId && { syncScopeId }), mutations: call };
    const answer = await pass.inSession(server.pushSyncDelta(pass.accessToken(), body));
    if (!answer.ok) {
      if (progress.results.length === 0 && answer.kind === 'server' && answer.status === 404) {
        // Perhaps an older server, which takes only whole families. A whole one is sent only by who has pulled it anew:
        // the version that a push was answered with may hold changes that have not arrived here.
        set({ serverVersion: 0, deltaMeta: createEmptyDeltaSyncMeta() });
      }
      if (!isScopeChange(answer)) throw failureOf(answer);
      // The next pass fetches it, before it sends anything.
      set({ deltaMeta: { ...get().deltaMeta, sharedCursor: 0 } });
      store.memory.isSyncRerunRequested = true;
      return false;
    }

    const data = readDeltaPushAnswer(answer.data, progress.position);
    const results = data.results.filter((result) => !isLeftForLater(result, mutations));
    const { sharedSnapshot, privateVault, deltaMeta } = progress;
    const reconciled = reconcileDeltaPushResults(sharedSnapshot, privateVault, deltaMeta, call, {
      ...data,
      results,
    });
    progress = {
      ...reconciled,
      tombstonedByType: joinTombstones(progress.tombstonedByType, reconciled.tombstonedByType),
      position: serverPositionOf(data),
      results: [...progress.results, ...data.results],
      isFamilyChanged: progress.isFamilyChanged || reconciled.serverAdjustedState,
      needsPull: progress.needsPull || reconciled.needsFollowUpPull,
    };
  }
  return progress;
}

async function finish(pass: SyncPass, sent: readonly OutboxMutation[], pushed: Progress): Promise<boolean> {
  const { sharedSnapshot, privateVault, deltaMeta, tombstonedByType, isFamilyChanged, needsPull } = pushed;
  const state = pass.store.get();
  const pending = outboxWithout(state, sent);
  const received =
    isFamilyChanged && withMarksOf(state, rebuildFamily(state, sharedSnapshot, privateVault).snapshot);
  const snapshot = received && withPendingChanges(state, received, pending, tombstonedByType);
  const isLastPass = pending.length === 0 && !needsPull;
  const outbox = snapshot && isLastPass ? cleanUp(pass, snapshot, deltaMeta) : pending;
  await agree(pass, { outbox, ...pushed.position, deltaMeta, ...(snapshot && { snapshot }) });
  return needsPull || outbox.length > 0;
}

/**
 * A medicine comes back with its new stock, and with the server's word on whether it is marked as listed. What the intakes
 * just sent have marked stays so. Where somebody else changed the medicine, the pull that follows decides.
 */
function withMarksOf({ snapshot }: StoreData, received: AppSnapshot): AppSnapshot {
  const marked = new Set(
    snapshot.cabinetMedicines.filter((medicine) => medicine.inShoppingList).map(({ id }) => id),
  );
  return {
    ...received,
    cabinetMedicines: changeEach(received.cabinetMedicines, (medicine) =>
      marked.has(medicine.id) ? changeRecord(medicine, { inShoppingList: true }) : medicine,
    ),
  };
}
