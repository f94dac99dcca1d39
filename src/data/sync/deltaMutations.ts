import { readFields } from '@/data/wire/readJson';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { withDoubtAbout } from './deltaMeta';
import type { DeltaMutation, UpsertMutation } from './deltaProtocol';
import { computeCabinetMetaDigest, computeEntityDigest } from './entityDigest';
import { type DeltaEntityKeyParts, deltaEntityKey, parseDeltaEntityKey } from './entityKey';
import { type Mark, recallSlot, slotAfter } from './marks';
import { copiesOfCoursesMovedBack } from './movedRecords';
import { isMarkOperation, type PendingChanges, readPendingChanges, type StockChange } from './pendingChanges';
import type { DeltaSyncMeta } from './types';
import { extractWireEntitiesFromSplit, type WireEntity } from './wireEntities';

/** What all mutations of one push are made from. */
interface Push {
  entities: ReadonlyMap<string, WireEntity>;
  meta: DeltaSyncMeta;
  pending: PendingChanges;
  /** Begins the ids of records that have no change of their own in the outbox. */
  baseId: string;
  claimId(id: string): string;
}

/**
 * Lists what the server lacks.
 *
 * 1. A record whose digest differs from the one last agreed on is sent as it is now, whatever changed it. The
 *    outbox lends it an id and a reason.
 * 2. Each mark and each undo of an intake is sent by itself, so that the server can say of each whether it counts.
 * 3. Those that count change the server's stock by what they used; the `lostIds` don't. Only a medicine that was
 *    edited, or that the server does not know yet, is sent with its own stock.
 * 4. A record that was agreed on and is gone is deleted.
 * 5. The order is that of the keys, deletions last.
 *
 * Sent again after a lost answer, a record that has not changed since bears the same id, so that the server
 * applies it once. One that has changed bears another.
 */
export function buildDeltaMutations(
  shared: AppSnapshot,
  vault: PrivateVault,
  outbox: readonly OutboxMutation[],
  agreed: DeltaSyncMeta,
  lostIds: ReadonlySet<string> = new Set(),
): DeltaMutation[] {
  const meta = withDoubtAbout(agreed, copiesOfCoursesMovedBack(outbox));
  const entities = extractWireEntitiesFromSplit(shared, vault);
  const slotsById = new Map([...shared.intakeSlots, ...vault.intakeSlots].map((slot) => [slot.id, slot]));
  const pending = readPendingChanges(outbox, (slotId) => slotsById.get(slotId)?.medicationId);
  const baseId = outbox.at(-1)?.clientMutationId ?? `delta_${Date.now()}`;
  const push: Push = { entities, meta, pending, baseId, claimId: createIdClaims() };

  const toSend = new Map<string, () => DeltaMutation[]>();
  for (const [key, entity] of entities) {
    const changes = stockChangesToSend(push, key, entity);
    if (changes.length > 0) toSend.set(key, () => ofDrawnMedicine(push, entity, changes, lostIds));
    else if (isChanged(push, key, entity) || isMoved(push, entity))
      toSend.set(key, () => [upsertOf(push, entity)]);
  }
  for (const [slotId, marks] of pending.marks) {
    const slot = slotsById.get(slotId) ?? recallSlot(slotId, [...shared.medications, ...vault.medications]);
    if (!slot) continue;
    const isPrivate = entities.has(deltaEntityKey('private', 'medication', slot.medicationId));
    const record = {
      vaultKind: isPrivate ? 'private' : 'shared',
      entityType: 'intake_slot',
      entityId: slotId,
    } as const;
    toSend.set(keyOf(record), () => ofMarkedIntake(push, record, slot, marks));
  }
  const upserts = [...toSend].sort(byKey).flatMap(([, mutationsOf]) => mutationsOf());

  const deletions = Object.keys(meta.entityDigests)
    .filter((key) => !entities.has(key))
    .sort()
    .flatMap((key): DeltaMutation[] => {
      const record = parseDeltaEntityKey(key);
      if (!record || record.entityType === 'settings') return [];
      const last = pending.lastOf(record.entityType, record.entityId);
      const id = last ? `${last.clientMutationId}:DEL` : `${baseId}:${key}:DELETE`;
      return [{ ...headOf(push, record, id), operation: 'DELETE' }];
    });
  return [...upserts, ...deletions];
}

function upsertOf(push: Push, entity: WireEntity): UpsertMutation {
  const { entityType, entityId, payload } = entity;
  const { cabinetMedicineId } = entityType === 'medication' ? readFields<Course>(payload) : {};
  const lentId = push.pending.freshIdOf(entityType, entityId, cabinetMedicineId);
  const opReason = push.pending.reasonOf(entityType, entityId);
  return {
    ...headOf(push, entity, lentId ?? `${push.baseId}:${keyOf(entity)}:UPSERT`),
    operation: 'UPSERT',
    ...(opReason && { opReason }),
    payload,
  };
}

function ofMarkedIntake(
  push: Push,
  record: DeltaEntityKeyParts,
  slot: IntakeSlot,
  marks: readonly Mark[],
): DeltaMutation[] {
  const key = keyOf(record);
  const entity = push.entities.get(key);
  const last = push.pending.lastOf(record.entityType, record.entityId);
  // An edit of the course plans an undone intake anew, without a trace of the undo, and a merge may bring back a
  // copy from before the mark. Such a copy is older than the mark before the last; the last one's own row is always a
  // moment younger than the intake that it marked.
  const isAsMarked =
    (slot.updatedAtEpochMs ?? -1) >= (marks.at(-2)?.createdAtEpochMs ?? 0) &&
    last?.operation === (slot.status === 'TAKEN' ? 'MARK_TAKEN' : slot.preTakenStatus && 'UNDO_TAKEN');
  const sent = marks.map(
    (mark): UpsertMutation => ({
      ...headOf(push, record, mark.clientMutationId),
      operation: 'UPSERT',
      opReason: mark.operation,
      payload: isAsMarked && mark === last ? slot : slotAfter(mark, slot),
    }),
  );
  if (!entity) return sent;
  if (last && !isMarkOperation(last.operation)) return [...sent, upsertOf(push, entity)];

  // Marks that the server knows from before the move would not bring it along.
  if (!isMoved(push, entity)) return sent;
  return [
    ...sent,
    { ...headOf(push, record, `${push.baseId}:${key}:UPSERT`), operation: 'UPSERT', payload: slot },
  ];
}

function ofDrawnMedicine(
  push: Push,
  entity: WireEntity,
  changes: readonly StockChange[],
  lostIds: ReadonlySet<string>,
): DeltaMutation[] {
  const key = keyOf(entity);
  const stockDeltas = changes
    .filter(({ clientMutationId }) => !lostIds.has(clientMutationId))
    .map(({ clientMutationId, ...change }) => ({
      ...headOf(push, entity, `${clientMutationId}:stock`),
      operation: 'STOCK_DELTA' as const,
      ...change,
    }));
  const isOnlyStockChanged =
    stockDeltas.length > 0 && push.meta.cabinetMetaDigests[key] === computeCabinetMetaDigest(entity.payload);
  if (isOnlyStockChanged || !isChanged(push, key, entity)) return stockDeltas;
  // Its stock may hold marks that don't count. Sent as outdated, it is answered with the server's.
  return [...stockDeltas, { ...upsertOf(push, entity), baseEntityVersion: 0 }];
}

function stockChangesToSend({ meta, pending }: Push, key: string, { entityType, entityId }: WireEntity) {
  const isKnown = entityType === 'cabinet_medicine' && meta.entityVersions[key] > 0;
  return isKnown && !pending.isMedicineEdited(entityId) ? pending.stockChangesOf(entityId) : [];
}

/**
 * It was hidden or shown, and is about to be deleted in the other half. Then it is sent even where it was agreed
 * on: another device may have deleted this copy for the sake of that one.
 */
function isMoved({ meta }: Push, record: DeltaEntityKeyParts): boolean {
  if (record.entityType === 'settings') return false;
  const vaultKind = record.vaultKind === 'shared' ? 'private' : 'shared';
  return deltaEntityKey(vaultKind, record.entityType, record.entityId) in meta.entityDigests;
}

function isChanged({ meta }: Push, key: string, { payload, entityType }: WireEntity): boolean {
  const agreed = meta.entityDigests[key];
  return !agreed || agreed !== computeEntityDigest(payload, entityType);
}

function headOf({ meta, claimId }: Push, record: DeltaEntityKeyParts, id: string) {
  const { vaultKind, entityType, entityId } = record;
  const baseEntityVersion = meta.entityVersions[keyOf(record)] ?? 0;
  return { clientMutationId: claimId(id), vaultKind, entityType, entityId, baseEntityVersion };
}

function keyOf({ vaultKind, entityType, entityId }: DeltaEntityKeyParts): string {
  return deltaEntityKey(vaultKind, entityType, entityId);
}

/** Gives each id once; "#2", "#3" and so on tell further ones apart. */
function createIdClaims(): (id: string) => string {
  const claimed = new Set<string>();
  return (id) => {
    let unique = id;
    for (let count = 2; claimed.has(unique); count++) unique = `${id}#${count}`;
    claimed.add(unique);
    return unique;
  };
}

function byKey([first]: readonly [string, unknown], [second]: readonly [string, unknown]): number {
  return first < second ? -1 : 1;
}
