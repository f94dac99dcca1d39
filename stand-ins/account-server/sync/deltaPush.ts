import type { VaultKind } from '@/data/sync/entityKey';
import { isPlainObject, type JsonObject, readFields, readNumber, readText } from '@/data/wire/readJson';
import { mergeAchievementUnlockMaps } from '@/domain/achievements';
import { deductFromCabinetFefo, restoreToCabinetFefo } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { SYNC_ENTITY_TYPES } from '@/domain/records/enumerations';
import type { AchievementUnlockMap } from '@/domain/records/snapshot';
import { findEntity, type StoredEntity, type Vault, writeEntity } from './vault';

type Outcome =
  | 'APPLIED'
  | 'CONFLICT_MERGED'
  | 'CONFLICT_SERVER_WINS'
  | 'CONFLICT_TOMBSTONE_WINS'
  | 'DUPLICATE_IGNORED'
  | 'REJECTED';

interface Mutation {
  clientMutationId: string;
  vaultKind: VaultKind;
  entityType: string;
  entityId: string;
  operation: string;
  baseEntityVersion: number;
  opReason: string;
  payload: unknown;
  stockDelta: number;
  batchId: string;
}

/** Carries out one mutation and says what became of it. */
export function applyMutation(vaults: Record<VaultKind, Vault>, sent: unknown): object {
  const mutation = readMutation(sent);
  const { clientMutationId, vaultKind, entityType, entityId } = mutation;
  const vault = vaults[vaultKind];
  const [outcome, entity] = decide(vault, mutation);
  const result = { clientMutationId, outcome, vaultKind, entityType, entityId };
  if (outcome === 'REJECTED' || !entity) return result;
  vault.seenMutationIds[clientMutationId] = true;
  return {
    ...result,
    serverSeq: entity.sequence,
    entityVersion: entity.entityVersion,
    deleted: entity.deleted,
    ...((outcome !== 'APPLIED' || mutation.operation === 'STOCK_DELTA') && { entity: toDeltaEntity(entity) }),
  };
}

export function toDeltaEntity({ sequence, ...entity }: StoredEntity): object {
  return entity;
}

/**
 * A change made on the version that the server holds is applied. Of two changes to one record:
 *
 * 1. A deletion stays, whatever was changed without knowing of it; but an intake that somebody has taken is
 *    not deleted by who did not know.
 * 2. Units taken out of a medicine or put back count on top of each other.
 * 3. Settings are merged.
 * 4. Who draws on a medicine is taken over without its stock.
 * 5. Of other records the later one stays. Those without a time: the one that a person changed on purpose.
 */
function decide(vault: Vault, mutation: Mutation): [Outcome, StoredEntity | null] {
  const { clientMutationId, entityId, operation, payload } = mutation;
  const entityType = SYNC_ENTITY_TYPES.find((type) => type === mutation.entityType);
  if (!clientMutationId || !entityType || !entityId) return ['REJECTED', null];
  const held = findEntity(vault, entityType, entityId);
  if (vault.seenMutationIds[clientMutationId]) return ['DUPLICATE_IGNORED', held];
  const isOutdated = held !== null && held.entityVersion > mutation.baseEntityVersion;

  if (operation === 'DELETE') {
    if (isOutdated && held.payload?.status === 'TAKEN') return ['CONFLICT_SERVER_WINS', held];
    return ['APPLIED', writeEntity(vault, entityType, entityId, null)];
  }
  if (held?.deleted && isOutdated) return ['CONFLICT_TOMBSTONE_WINS', held];

  if (operation === 'STOCK_DELTA') {
    const medicine = held?.payload;
    if (
      entityType !== 'cabinet_medicine' ||
      !isPlainObject<CabinetMedicine>(medicine) ||
      !mutation.stockDelta
    )
      return ['REJECTED', null];
    return ['APPLIED', writeEntity(vault, entityType, entityId, withStockChange(medicine, mutation))];
  }

  const isRecord =
    isPlainObject<JsonObject>(payload) && (entityType === 'settings' || payload.id === entityId);
  if (operation !== 'UPSERT' || !isRecord) return ['REJECTED', null];
  if (!isOutdated || !held.payload) return ['APPLIED', writeEntity(vault, entityType, entityId, payload)];
  if (entityType === 'settings') {
    const merged = mutation.vaultKind === 'shared' ? mergeSettings(held.payload, payload) : payload;
    return ['CONFLICT_MERGED', writeEntity(vault, entityType, entityId, merged)];
  }
  if (mutation.opReason === 'SYNC_CONSUMERS') {
    const { activeConsumers } = payload;
    return [
      'CONFLICT_MERGED',
      writeEntity(vault, entityType, entityId, { ...held.payload, activeConsumers }),
    ];
  }
  const lead = timeOf(payload) - timeOf(held.payload);
  const isLater = lead === 0 ? mutation.opReason !== '' : lead > 0;
  return isLater
    ? ['CONFLICT_MERGED', writeEntity(vault, entityType, entityId, payload)]
    : ['CONFLICT_SERVER_WINS', held];
}

function withStockChange(medicine: CabinetMedicine, { stockDelta, batchId }: Mutation): JsonObject {
  return stockDelta < 0
    ? { ...deductFromCabinetFefo(medicine, -stockDelta).updated }
    : { ...restoreToCabinetFefo(medicine, stockDelta, batchId || null) };
}

function mergeSettings(held: JsonObject, sent: JsonObject): JsonObject {
  const [heldFamily, sentFamily] = [readFields(held.familySettings), readFields(sent.familySettings)];
  return {
    ...sent,
    // Who renames the family asks the server first: the name that it holds is the last one given.
    spaceName: held.spaceName,
    familySettings: timeOf(sentFamily) > timeOf(heldFamily) ? sentFamily : heldFamily,
    achievementUnlocks: mergeAchievementUnlockMaps(
      isPlainObject<AchievementUnlockMap>(held.achievementUnlocks) ? held.achievementUnlocks : null,
      isPlainObject<AchievementUnlockMap>(sent.achievementUnlocks) ? sent.achievementUnlocks : null,
    ),
  };
}

function timeOf(record: object): number {
  return readNumber(readFields<{ updatedAtEpochMs: number }>(record).updatedAtEpochMs, 0);
}

function readMutation(sent: unknown): Mutation {
  const fields = readFields<Mutation>(sent);
  return {
    clientMutationId: readText(fields.clientMutationId, ''),
    vaultKind: fields.vaultKind === 'private' ? 'private' : 'shared',
    entityType: readText(fields.entityType, ''),
    entityId: readText(fields.entityId, '').trim(),
    operation: readText(fields.operation, ''),
    baseEntityVersion: readNumber(fields.baseEntityVersion, 0),
    opReason: readText(fields.opReason, ''),
    payload: fields.payload,
    stockDelta: readNumber(fields.stockDelta, 0),
    batchId: readText(fields.batchId, ''),
  };
}
