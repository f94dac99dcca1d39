import { medicationToWireObj } from '@/data/wire/courseWire';
import type { Course } from '@/domain/records/course';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { type AppliedEntities, applyDeltaEntitiesToSplit } from './applyEntities';
import { showStockOf } from './courseStock';
import { resolveSafeCursorAdvance } from './deltaMeta';
import type { DeltaEntity, DeltaMutation, DeltaPushAnswer, DeltaPushResult } from './deltaProtocol';
import { deltaEntityKey, type VaultKind } from './entityKey';
import { editDeltaMeta } from './metaEdit';
import type { DeltaSyncMeta } from './types';

export interface ReconciledPush extends AppliedEntities {
  /** The server holds something else than was sent: the family shown has to change. */
  serverAdjustedState: boolean;
  /** Somebody else changed the family in between. */
  needsFollowUpPull: boolean;
}

type Outcomes = readonly DeltaPushResult['outcome'][];

/** With these the server answers by what it holds itself. */
const ANSWERED_BY_SERVER_STATE: Outcomes = [
  'CONFLICT_SERVER_WINS',
  'CONFLICT_MERGED',
  'CONFLICT_TOMBSTONE_WINS',
  'DUPLICATE_IGNORED',
];
/** With these it has taken a number for the change. */
const ALWAYS_NUMBERED: Outcomes = ['APPLIED', 'CONFLICT_MERGED'];
const NUMBERED_WITH_ENTITY: Outcomes = ['CONFLICT_TOMBSTONE_WINS', 'CONFLICT_SERVER_WINS'];

/**
 * Takes in what the server says to one call of a push.
 *
 * 1. A rejected change stays as it was, and is offered again by the next push.
 * 2. What the server returns in place of what was sent replaces the local record.
 * 3. Everything else is agreed on as it was sent.
 * 4. The cursors pass over the push's own changes, never over those of others.
 */
export function reconcileDeltaPushResults(
  shared: AppSnapshot,
  vault: PrivateVault,
  meta: DeltaSyncMeta,
  sent: readonly DeltaMutation[],
  {
    results,
    sharedCursor,
    privateCursor,
  }: Pick<DeltaPushAnswer, 'results' | 'sharedCursor' | 'privateCursor'>,
): ReconciledPush {
  const metaEdit = editDeltaMeta(meta);
  const sentById = new Map(sent.map((mutation) => [mutation.clientMutationId, mutation]));
  const sequenceNumbers = { shared: new Set<number>(), private: new Set<number>() };
  const returned: Record<VaultKind, Map<string, DeltaEntity>> = { shared: new Map(), private: new Map() };

  for (const result of results) {
    if (result.outcome === 'REJECTED') continue;
    const { vaultKind, serverSeq, entityVersion, entity } = result;
    const mutation = sentById.get(result.clientMutationId);
    const key = deltaEntityKey(vaultKind, result.entityType, result.entityId);
    const cursor = vaultKind === 'private' ? meta.privateCursor : meta.sharedCursor;
    if (isNumbered(result) && serverSeq > cursor) sequenceNumbers[vaultKind].add(serverSeq);
    if (entityVersion > 0) metaEdit.recordVersion(key, entityVersion);

    const isServerState =
      ANSWERED_BY_SERVER_STATE.includes(result.outcome) || mutation?.operation === 'STOCK_DELTA';
    const sentPayload = mutation?.operation === 'UPSERT' ? mutation.payload : null;
    const agreed = entity?.payload ?? sentPayload;
    // Of several results for one record the last one tells how it stands.
    returned[vaultKind].delete(key);
    if (entity && isServerState) returned[vaultKind].set(key, entity);
    else if (result.deleted) metaEdit.forgetDigests(key);
    else if (agreed) metaEdit.agreeOn(key, result.entityType, agreed);
  }

  const sharedAdvance = advance(meta.sharedCursor, sharedCursor, sequenceNumbers.shared);
  const privateAdvance = advance(meta.privateCursor, privateCursor, sequenceNumbers.private);
  const needsFollowUpPull = sharedAdvance.needsPull || privateAdvance.needsPull;
  const cursors = { sharedCursor: sharedAdvance.cursor, privateCursor: privateAdvance.cursor };
  const deltaMeta = metaEdit.result(cursors);
  if (returned.shared.size + returned.private.size === 0) {
    return {
      sharedSnapshot: shared,
      privateVault: vault,
      deltaMeta,
      tombstonedByType: new Map(),
      serverAdjustedState: false,
      needsFollowUpPull,
    };
  }
  const applied = applyDeltaEntitiesToSplit(
    shared,
    vault,
    [...returned.shared.values()],
    [...returned.private.values()],
    deltaMeta,
    {
      nextSharedCursor: cursors.sharedCursor,
      nextPrivateCursor: cursors.privateCursor,
    },
  );
  return { ...withStockShown(applied), serverAdjustedState: true, needsFollowUpPull };
}

/**
 * Lets the courses of both halves show the stock that arrived. Where both sides agreed on a course they still
 * do: its stock follows from the medicine's on every device, and need not be sent.
 */
export function withStockShown(applied: AppliedEntities): AppliedEntities {
  const { sharedSnapshot, privateVault, deltaMeta } = applied;
  const metaEdit = editDeltaMeta(deltaMeta);
  const medicines = [...sharedSnapshot.cabinetMedicines, ...privateVault.cabinetMedicines];
  const showStock = (vaultKind: VaultKind, courses: Course[]) => {
    const shown = showStockOf(courses, medicines);
    shown.forEach((course, position) => {
      const former = courses[position];
      const key = deltaEntityKey(vaultKind, 'medication', course.id);
      if (course !== former && metaEdit.isAgreed(key, 'medication', medicationToWireObj(former))) {
        metaEdit.agreeOn(key, 'medication', medicationToWireObj(course));
      }
    });
    return shown;
  };
  return {
    ...applied,
    sharedSnapshot: { ...sharedSnapshot, medications: showStock('shared', sharedSnapshot.medications) },
    privateVault: { ...privateVault, medications: showStock('private', privateVault.medications) },
    deltaMeta: metaEdit.result(deltaMeta),
  };
}

function isNumbered({ outcome, entity }: DeltaPushResult): boolean {
  return ALWAYS_NUMBERED.includes(outcome) || (entity !== null && NUMBERED_WITH_ENTITY.includes(outcome));
}

/** An answer that names no cursor says nothing of others' changes. */
function advance(cursor: number, answered: number | null, ownSequenceNumbers: ReadonlySet<number>) {
  return answered === null
    ? { cursor, needsPull: true }
    : resolveSafeCursorAdvance(cursor, answered, ownSequenceNumbers);
}
