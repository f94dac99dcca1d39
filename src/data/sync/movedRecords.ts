import type { OutboxMutation } from '@/domain/records/outbox';
import type { SentRecord } from './deltaMeta';
import { type DeltaMutation, type DeltaPushResult, hasLost } from './deltaProtocol';
import { VAULT_KINDS } from './entityKey';
import { isPrivacyChoice } from './pendingChanges';

/*
 * A course or a medicine that is hidden or shown moves from one half to the other: it is sent to the one and
 * deleted in the other. So "deleted" in the answer to a push does not say that it is gone.
 */

/**
 * A course that was hidden and shown again, or the other way round, may lie in either half: the first move may have
 * reached the server in a push that the app did not live to remember. Gives both of its copies.
 */
export function copiesOfCoursesMovedBack(outbox: readonly OutboxMutation[]): SentRecord[] {
  const ids = outbox
    .filter((row) => row.entityType === 'medication' && isPrivacyChoice(row))
    .map(({ entityId }) => entityId);
  return ids
    .filter((id, position) => ids.indexOf(id) < position)
    .flatMap((entityId) =>
      VAULT_KINDS.map((vaultKind) => ({
        vaultKind,
        entityType: 'medication',
        entityId,
        operation: 'UPSERT',
      })),
    );
}

/**
 * Tells the results that a push does not take in.
 *
 * 1. A course that is deleted there may have been moved. The pull that follows brings both halves together.
 * 2. A record that this device has moved is sent again: see `repeatRefusedMoves`.
 */
export function isLeftForLater(result: DeltaPushResult, sent: readonly DeltaMutation[]): boolean {
  const upsert = findDeletedUpsert(result, sent);
  return upsert !== undefined && (upsert.entityType === 'medication' || isRefusedMove(result, upsert, sent));
}

/**
 * A move may meet the deletion that another device's earlier move has left in that half, and lose where the server
 * does not see it as a move. As its own deletion in the other half is carried out, the record would be gone from
 * both. Gives such moves again, now knowing of the deletion.
 */
export function repeatRefusedMoves(
  sent: readonly DeltaMutation[],
  results: readonly DeltaPushResult[],
): DeltaMutation[] {
  return results.flatMap((result) => {
    const upsert = findDeletedUpsert(result, sent);
    if (!upsert || !isRefusedMove(result, upsert, sent) || isBackInOtherHalf(result, results)) return [];
    const { entityVersion } = result;
    const clientMutationId = `${upsert.clientMutationId}:${entityVersion}`;
    return { ...upsert, clientMutationId, baseEntityVersion: entityVersion };
  });
}

/** The move is an old one, sent again after a lost answer, and somebody has undone it since. */
function isBackInOtherHalf(refused: DeltaPushResult, results: readonly DeltaPushResult[]): boolean {
  return results.some(
    ({ entityType, entityId, vaultKind, entity }) =>
      entityType === refused.entityType &&
      entityId === refused.entityId &&
      vaultKind !== refused.vaultKind &&
      entity?.deleted === false,
  );
}

/** Intakes need neither: the server takes an intake in both halves for one. */
function findDeletedUpsert(
  { clientMutationId, entityType, entity }: DeltaPushResult,
  sent: readonly DeltaMutation[],
): DeltaMutation | undefined {
  if (!entity?.deleted || entityType === 'intake_slot') return undefined;
  return sent.find(
    (mutation) => mutation.clientMutationId === clientMutationId && mutation.operation === 'UPSERT',
  );
}

function isRefusedMove(
  { outcome }: DeltaPushResult,
  { entityType, entityId }: DeltaMutation,
  sent: readonly DeltaMutation[],
): boolean {
  return (
    hasLost(outcome) &&
    sent.some(
      (other) =>
        other.operation === 'DELETE' && other.entityType === entityType && other.entityId === entityId,
    )
  );
}
