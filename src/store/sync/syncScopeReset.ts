import { logger } from '@/core/logger';
import type { ApiFailure, ApiServerFailure } from '@/data/server/types';
import { createEmptyDeltaSyncMeta } from '@/data/sync/deltaMeta';
import { readServerPosition } from '@/data/sync/deltaProtocol';
import { type JsonObject, readFields } from '@/data/wire/readJson';
import { decodePrivateVaultFromWire, decodeSnapshotFromWire } from '@/data/wire/snapshotWire';
import { splitForUser } from './syncFamily';
import { deleteStoredRows, type SyncPass, unansweredOrRefused } from './syncPass';
import { takeIn } from './syncReceive';

export function isScopeChange(answer: ApiFailure): answer is ApiServerFailure {
  return answer.kind === 'server' && answer.status === 409 && answer.code === 'SYNC_SCOPE_CHANGED';
}

/**
 * Another family has taken the place of this one on the server. It is loaded from the beginning, and what was
 * changed in the old one is dropped. When it does not come, the device still names the old family, so that the
 * next pass hears of the change again.
 */
export async function adoptScopeResetFromServer(pass: SyncPass, newScopeId: string | null): Promise<void> {
  const { get, set, server } = pass.store;
  const answer = await pass.inSession(server.pullSync(pass.accessToken(), 0, 0, newScopeId ?? undefined));
  if (!answer.ok) {
    const { outbox } = get();
    set({ serverVersion: 0, deltaMeta: createEmptyDeltaSyncMeta(), outbox: [] });
    await deleteStoredRows(pass, outbox);
    throw unansweredOrRefused(answer);
  }

  const { state, privateState } = readFields<JsonObject>(answer.data);
  const present = get();
  await takeIn(pass, {
    ...readServerPosition(answer.data, { ...present, syncScopeId: newScopeId }),
    sharedSnapshot: decodeSnapshotFromWire(state),
    privateVault: decodePrivateVaultFromWire(privateState) ?? splitForUser(present).privateVault,
    deltaMeta: createEmptyDeltaSyncMeta(),
    isOtherFamily: true,
    isComplete: true,
  });
  logger.info('Sync', `Adopted new sync scope cleanly (${newScopeId ?? 'unknown'})`);
}
