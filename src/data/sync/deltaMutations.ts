import { readFields } from '@/data/wire/readJson';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import type { DeltaMutation } from './deltaProtocol';
import { computeCabinetMetaDigest, computeEntityDigest } from './entityDigest';
import { deltaEntityKey, parseDeltaEntityKey } from './entityKey';
import { type PendingChanges, readPendingChanges } from './pendingChanges';
import type { DeltaSyncMeta } from './types';
import { extractWireEntitiesFromSplit, type WireEntity } from './wireEntities';

/**
 * Lists what the server lacks.
 *
 * 1. A record whose digest differs from the one last agreed on is sent as it is now, whatever changed it. The
 *    outbox lends it an id and a reason.
 * 2. Intakes change the server's stock by what they used. Only a medicine that was edited, or that the server
 *    does not know yet, is sent with its own stock.
 * 3. A record that was agreed on and is gone is deleted.
 * 4. The order is that of the keys, deletions last.
 *
 * Sent again after a lost answer, a record that has not changed since bears the same id, so that the server
 * applies it once. One that has changed bears another.
 */
export function buildDeltaMutations(
  shared: AppSnapshot,
  vault: PrivateVault,
  outbox: readonly OutboxMutation[],
  meta: DeltaSyncMeta,
): DeltaMutation[] {
  const entities = extractWireEntitiesFromSplit(shared, vault);
  const pending = readPendingChanges(outbox, (slotId) => {
    const slot = (['private', 'shared'] as const)
      .map((vaultKind) => entities.get(deltaEntityKey(vaultKind, 'intake_slot', slotId)))
      .find((entity) => entity !== undefined);
    return readFields<IntakeSlot>(slot?.payload).medicationId;
  });
  const baseId = outbox.at(-1)?.clientMutationId ?? `delta_${Date.now()}`;
  const claimId = createIdClaims();

  const changed = [...entities]
    .filter(([key, { payload, entityType }]) => {
      const agreed = meta.entityDigests[key];
      return !agreed || agreed !== computeEntityDigest(payload, entityType);
    })
    .sort(byKey);
  const upserts = changed.flatMap(([key, entity]): DeltaMutation[] => {
    const { payload, ...record } = entity;
    const { entityType, entityId } = record;
    const mutated = { ...record, baseEntityVersion: meta.entityVersions[key] ?? 0 };
    const stockDeltas = stockChangesToSend(entity, mutated.baseEntityVersion, pending).map(
      ({ clientMutationId, ...change }) => ({
        ...mutated,
        clientMutationId: claimId(`${clientMutationId}:stock`),
        operation: 'STOCK_DELTA' as const,
        ...change,
      }),
    );
    const isOnlyStockChanged =
      stockDeltas.length > 0 && meta.cabinetMetaDigests[key] === computeCabinetMetaDigest(payload);
    if (isOnlyStockChanged) return stockDeltas;

    const { cabinetMedicineId } = entityType === 'medication' ? readFields<Course>(payload) : {};
    const lentId = pending.freshIdOf(entityType, entityId, cabinetMedicineId);
    const opReason = reasonOf(entity, pending);
    const upsert = {
      ...mutated,
      clientMutationId: claimId(lentId ?? `${baseId}:${key}:UPSERT`),
      operation: 'UPSERT' as const,
      ...(opReason && { opReason }),
      payload,
    };
    return [...stockDeltas, upsert];
  });

  const deletions = Object.keys(meta.entityDigests)
    .filter((key) => !entities.has(key))
    .sort()
    .flatMap((key): DeltaMutation[] => {
      const record = parseDeltaEntityKey(key);
      if (!record || record.entityType === 'settings') return [];
      const last = pending.lastOf(record.entityType, record.entityId);
      return [
        {
          ...record,
          clientMutationId: claimId(last ? `${last.clientMutationId}:DEL` : `${baseId}:${key}:DELETE`),
          operation: 'DELETE',
          baseEntityVersion: meta.entityVersions[key] ?? 0,
        },
      ];
    });
  return [...upserts, ...deletions];
}

function stockChangesToSend(
  { entityType, entityId }: WireEntity,
  baseEntityVersion: number,
  pending: PendingChanges,
) {
  const isKnown = entityType === 'cabinet_medicine' && baseEntityVersion > 0;
  return isKnown && !pending.isMedicineEdited(entityId) ? pending.stockChangesOf(entityId) : [];
}

function reasonOf({ entityType, entityId }: WireEntity, pending: PendingChanges): string | undefined {
  return entityType === 'intake_slot' && pending.isTakenBack(entityId)
    ? 'UNDO_TAKEN'
    : pending.lastOf(entityType, entityId)?.operation;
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
