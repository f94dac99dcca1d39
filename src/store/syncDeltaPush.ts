import { joinTombstones, type TombstonesByType } from '@/data/sync/applyEntities';
import { withDoubtAbout } from '@/data/sync/deltaMeta';
import { buildDeltaMutations } from '@/data/sync/deltaMutations';
import { readDeltaPushAnswer, type ServerPosition } from '@/data/sync/deltaProtocol';
import { reconcileDeltaPushResults } from '@/data/sync/pushResults';
import type { OutboxMutation } from '@/domain/records/outbox';
import { rebuildFamily, splitForUser, withPendingChanges } from './syncFamily';
import {
  agree,
  deleteStoredRows,
  failureOf,
  outboxWithout,
  SYNCED,
  type SyncPass,
  serverPositionOf,
} from './syncPass';
import { adoptScopeResetFromServer, isScopeChange } from './syncScopeReset';

const MUTATIONS_PER_CALL = 400;

/**
 * Sends the records that changed. Gives whether another pass has to follow, or null when the server knows no
 * delta synchronisation.
 *
 * The family is cut in two once. Each answer changes these halves, and the store only at the end: when a call
 * fails, the whole push is repeated later, and the server recognises what it has.
 */
export async function pushDelta(pass: SyncPass, sent: readonly OutboxMutation[]): Promise<boolean | null> {
  const { get, server } = pass.store;
  const start = get();
  const split = splitForUser(start);
  const mutations = buildDeltaMutations(split.sharedSnapshot, split.privateVault, sent, start.deltaMeta);
  let position: ServerPosition = serverPositionOf(start);
  let halves = { ...split, deltaMeta: start.deltaMeta };
  let isFamilyChanged = false;
  let needsPull = false;
  let tombstones: TombstonesByType = new Map();

  for (let first = 0; first < mutations.length; first += MUTATIONS_PER_CALL) {
    const call = mutations.slice(first, first + MUTATIONS_PER_CALL);
    // Until the push has succeeded. Whatever changes meanwhile is saved together with the doubt.
    pass.store.set({ deltaMeta: withDoubtAbout(get().deltaMeta, call) });
    const { syncScopeId } = position;
    const body = { ...(syncScopeId && { syncScopeId }), mutations: call };
    const answer = await pass.inSession(server.pushSyncDelta(pass.accessToken(), body));
    if (!answer.ok) {
      if (first === 0 && answer.kind === 'server' && answer.status === 404) return null;
      if (!isScopeChange(answer)) throw failureOf(answer);
      await adoptScopeResetFromServer(pass, answer.conflict?.syncScopeId ?? null);
      return false;
    }

    const data = readDeltaPushAnswer(answer.data, position);
    position = serverPositionOf(data);
    const reconciled = reconcileDeltaPushResults(
      halves.sharedSnapshot,
      halves.privateVault,
      halves.deltaMeta,
      call,
      data,
    );
    halves = reconciled;
    isFamilyChanged ||= reconciled.serverAdjustedState;
    needsPull ||= reconciled.needsFollowUpPull;
    tombstones = joinTombstones(tombstones, reconciled.tombstonedByType);
  }

  const state = get();
  const outbox = outboxWithout(state, sent);
  if (mutations.length === 0) {
    pass.store.set({ outbox, ...SYNCED });
    await deleteStoredRows(pass, sent);
    return outbox.length > 0;
  }
  const { sharedSnapshot, privateVault, deltaMeta } = halves;
  const received = isFamilyChanged && rebuildFamily(state, sharedSnapshot, privateVault).snapshot;
  await agree(pass, {
    outbox,
    ...position,
    deltaMeta,
    ...(received && { snapshot: withPendingChanges(state, received, outbox, tombstones) }),
  });
  return needsPull || outbox.length > 0;
}
