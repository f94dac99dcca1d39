import type { KalvioApiClient } from '@/data/server/kalvioApi';
import { readFields, readNumber, readText } from '@/data/wire/readJson';
import { decodePrivateVaultFromWire, decodeSnapshotFromWire } from '@/data/wire/snapshotWire';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';

/** All that the server holds for the user. */
export interface PulledFamily {
  /** Null when it holds no family, or one that cannot be read. */
  snapshot: AppSnapshot | null;
  vault: PrivateVault | null;
  serverVersion: number;
  privateServerVersion: number;
  syncScopeId: string | null;
}

/** Gives null when the server does not answer, or refuses. */
export async function pullWholeFamily(
  server: Pick<KalvioApiClient, 'pullSync'>,
  accessToken: string,
): Promise<PulledFamily | null> {
  const answer = await server.pullSync(accessToken, 0, 0);
  if (!answer.ok) return null;
  const { state, privateState, serverVersion, privateServerVersion, syncScopeId } = readFields<
    Record<string, unknown>
  >(answer.data);
  return {
    snapshot: decodeSnapshotFromWire(state),
    vault: decodePrivateVaultFromWire(privateState),
    serverVersion: readNumber(serverVersion, 0),
    privateServerVersion: readNumber(privateServerVersion, 0),
    syncScopeId: readText(syncScopeId, '') || null,
  };
}
