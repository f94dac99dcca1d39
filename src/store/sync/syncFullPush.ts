import { buildDigestsFromSplit } from '@/data/sync/deltaMeta';
import { readServerPosition } from '@/data/sync/deltaProtocol';
import { type JsonObject, readFields, safeParseJsonObj } from '@/data/wire/readJson';
import { encodePrivateVaultForWire, encodeSnapshotForWire } from '@/data/wire/snapshotWire';
import type { OutboxMutation } from '@/domain/records/outbox';
import { storeText } from '../storeHelpers';
import { splitForUser } from './syncFamily';
import { agree, failureOf, isScopeChange, outboxWithout, SyncFailure, type SyncPass } from './syncPass';
import { pullChanges } from './syncPull';

/**
 * Sends the whole family, to a server that only exchanges whole ones or before records travel one by one. When
 * somebody else was faster, his changes are fetched first. Gives whether another pass has to follow.
 */
export async function pushWhole(pass: SyncPass): Promise<boolean> {
  const { get, server } = pass.store;
  const { outbox: sent, serverVersion: baseVersion, syncScopeId } = get();
  const { sharedSnapshot, privateVault } = splitForUser(get());
  const request = {
    baseVersion,
    ...(syncScopeId && { syncScopeId }),
    mutations: sent.map(withPayload),
    fullState: encodeSnapshotForWire(sharedSnapshot),
    privateState: encodePrivateVaultForWire(privateVault),
  };
  const answer = await pass.inSession(server.pushSync(pass.accessToken(), request));
  if (!answer.ok) {
    const isConflict = answer.kind === 'server' && answer.status === 409 && answer.conflict;
    if (!isConflict && !isScopeChange(answer)) throw failureOf(answer);
    // It may be the same family, which its first guest has joined or its last one left. A pull tells.
    const hasMoreToSend = await pullChanges(pass);
    if (isConflict && get().serverVersion === baseVersion)
      throw new SyncFailure('conflict', storeText('main.syncConflictError'));
    return hasMoreToSend;
  }

  const state = get();
  const { appliedMutationIds } = readFields<JsonObject>(answer.data);
  const applied = Array.isArray(appliedMutationIds)
    ? sent.filter(({ clientMutationId }) => appliedMutationIds.includes(clientMutationId))
    : sent;
  const outbox = outboxWithout(state, applied);
  await agree(pass, {
    ...readServerPosition(answer.data, state),
    outbox,
    deltaMeta: buildDigestsFromSplit(sharedSnapshot, privateVault, state.deltaMeta),
  });
  return outboxWithout({ outbox }, sent).length > 0;
}

function withPayload({ clientMutationId, entityType, entityId, operation, payloadJson }: OutboxMutation) {
  return { clientMutationId, entityType, entityId, operation, payload: safeParseJsonObj(payloadJson) };
}
