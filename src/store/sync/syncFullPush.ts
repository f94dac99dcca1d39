import { logger } from '@/core/logger';
import { buildDigestsFromSplit } from '@/data/sync/deltaMeta';
import { readServerPosition, type ServerPosition } from '@/data/sync/deltaProtocol';
import { type JsonObject, readFields, safeParseJsonObj } from '@/data/wire/readJson';
import {
  decodeSnapshotFromWire,
  encodePrivateVaultForWire,
  encodeSnapshotForWire,
} from '@/data/wire/snapshotWire';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { storeText } from '../storeHelpers';
import { splitForUser, withPendingChanges } from './syncFamily';
import {
  agree,
  failureOf,
  isScopeChange,
  outboxWithout,
  SyncFailure,
  type SyncPass,
  serverPositionOf,
} from './syncPass';
import { pullChanges, pullDelta } from './syncPull';

const MOST_TRIES = 3;

/** One try: the family that is sent, and the changes that it contains. */
interface Attempt {
  snapshot: AppSnapshot;
  sent: readonly OutboxMutation[];
  position: ServerPosition;
  /** The family contains what the server had: the store does not show it yet. */
  isMerged: boolean;
}

/**
 * Sends the whole family, to a server that only exchanges whole ones or before the first pull. When somebody
 * else was faster, his state and the changes made here are merged and sent again. Gives whether another pass
 * has to follow.
 */
export async function pushWhole(pass: SyncPass): Promise<boolean> {
  const { get, server } = pass.store;
  const { snapshot, outbox, ...state } = get();
  let attempt: Attempt = { snapshot, sent: outbox, position: serverPositionOf(state), isMerged: false };

  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const { sharedSnapshot, privateVault } = splitForUser(get(), attempt.snapshot);
    const { serverVersion: baseVersion, syncScopeId } = attempt.position;
    const request = {
      baseVersion,
      ...(syncScopeId && { syncScopeId }),
      mutations: attempt.sent.map(withPayload),
      fullState: encodeSnapshotForWire(sharedSnapshot),
      privateState: encodePrivateVaultForWire(privateVault),
    };
    const answer = await pass.inSession(server.pushSync(pass.accessToken(), request));
    if (answer.ok) return finish(pass, attempt, answer.data, sharedSnapshot, privateVault);

    const conflict = answer.kind === 'server' && answer.status === 409 ? answer.conflict : undefined;
    const isOtherScope = Boolean(
      conflict?.syncScopeId && syncScopeId && conflict.syncScopeId !== syncScopeId,
    );
    // It may be the same family, which its first guest has joined or its last one left. A pull tells.
    if (isScopeChange(answer) || isOtherScope) return pullChanges(pass);
    if (!conflict) throw failureOf(answer);
    const serverFamily = decodeSnapshotFromWire(conflict.state);
    if (!serverFamily) throw new SyncFailure('conflict', answer.message);
    // This device has never seen what the server holds. Sent again, its empty vault would replace the user's.
    if (baseVersion === 0 && conflict.serverVersion > 0) return pullChanges(pass);
    // Single records tell what was deleted; merged with a whole family, it would come back.
    const hasMoreToSend = await pullDelta(pass);
    if (hasMoreToSend !== null) return hasMoreToSend;

    const present = get();
    attempt = {
      snapshot: withPendingChanges(present, serverFamily, present.outbox),
      sent: present.outbox,
      position: readServerPosition(conflict, attempt.position),
      isMerged: true,
    };
    logger.info('Sync', `Resolved 409 conflict cleanly onto serverVersion=${conflict.serverVersion}`);
  }
  throw new SyncFailure('conflict', storeText('main.syncConflictError'));
}

async function finish(
  pass: SyncPass,
  { snapshot, sent, position, isMerged }: Attempt,
  answer: unknown,
  sharedSnapshot: AppSnapshot,
  privateVault: PrivateVault,
): Promise<boolean> {
  const state = pass.store.get();
  const { appliedMutationIds } = readFields<JsonObject>(answer);
  const applied = Array.isArray(appliedMutationIds)
    ? sent.filter(({ clientMutationId }) => appliedMutationIds.includes(clientMutationId))
    : sent;
  const outbox = outboxWithout(state, applied);
  await agree(pass, {
    ...readServerPosition(answer, { ...position, privateServerVersion: state.privateServerVersion }),
    outbox,
    deltaMeta: buildDigestsFromSplit(sharedSnapshot, privateVault, state.deltaMeta),
    ...(isMerged && { snapshot: withPendingChanges(state, snapshot, outbox) }),
  });
  return outboxWithout({ outbox }, sent).length > 0;
}

function withPayload({ clientMutationId, entityType, entityId, operation, payloadJson }: OutboxMutation) {
  return { clientMutationId, entityType, entityId, operation, payload: safeParseJsonObj(payloadJson) };
}
