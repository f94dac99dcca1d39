/*
 * Carries out the changes that a phone sends to its shared and private vaults, and gives one
 * result for each. `applyMutation` picks the vault, `decide` chooses the outcome and writes, and
 * the answer carries the held entity where the phone cannot know it. The ids of carried out and
 * lost mutations are remembered, so sending them again does not apply them twice. Mutations run in
 * the order sent, each on what the earlier ones left.
 */
import { hasLost } from '@/data/sync/deltaProtocol';
import type { VaultKind } from '@/data/sync/entityKey';
import { isMarkOperation, PRIVACY_REASON } from '@/data/sync/pendingChanges';
import { isPlainObject, type JsonObject, readFields } from '@/data/wire/readJson';
import { deductFromCabinetFefo, restoreToCabinetFefo } from '@/domain/cabinet/stock';
import { mergeAchievementUnlockMaps } from '@/domain/members/achievements';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { changeRecord } from '@/domain/records/change';
import { SYNC_ENTITY_TYPES } from '@/domain/records/enumerations';
import type { AchievementUnlockMap } from '@/domain/records/snapshot';
import { deleteIntake, upsertIntake } from './intakes';
import { type Decision, isOutdated, type Mutation, readMutation, timeOf } from './mutation';
import { findEntity, type StoredEntity, type Vault, writeEntity } from './vault';

/** Carries out the mutations of one call, and says what became of each. */
export function applyMutations(vaults: Record<VaultKind, Vault>, sent: readonly unknown[]): object[] {
  const mutations = sent.map(readMutation);
  const deletions = mutations.filter(({ operation }) => operation === 'DELETE');
  // A record changes vaults as a DELETE in one and a write in the other within the same call. All
  // deletions are gathered beforehand, so it does not matter which of the two comes first.
  const isMove = ({ vaultKind, entityType, entityId }: Mutation) =>
    deletions.some(
      (other) =>
        other.entityId === entityId && other.entityType === entityType && other.vaultKind !== vaultKind,
    );
  return mutations.map((mutation) => applyMutation(vaults, mutation, isMove(mutation)));
}

function applyMutation(vaults: Record<VaultKind, Vault>, mutation: Mutation, isMove: boolean): object {
  const { clientMutationId, vaultKind, entityType, entityId } = mutation;
  const vault = vaults[vaultKind];
  const [outcome, entity] = decide(
    vault,
    vaults[vaultKind === 'shared' ? 'private' : 'shared'],
    mutation,
    isMove,
  );
  const result = { clientMutationId, outcome, vaultKind, entityType, entityId };
  // A rejected mutation leaves no trace, so its id is not taken for a repeat later.
  if (outcome === 'REJECTED' || !entity) return result;
  // Stores `true` for a change that took effect and `false` for one that lost; a repeat is
  // answered from this as DUPLICATE_IGNORED or CONFLICT_SERVER_WINS.
  vault.seenMutationIds[clientMutationId] = !hasLost(outcome);
  return {
    ...result,
    serverSeq: entity.sequence,
    entityVersion: entity.entityVersion,
    deleted: entity.deleted,
    ...((outcome !== 'APPLIED' || mutation.operation === 'STOCK_DELTA') && { entity: toDeltaEntity(entity) }),
  };
}

/**
 * Leaves out two fields of the stored form; a push result gives `sequence` separately, as
 * `serverSeq`.
 */
export function toDeltaEntity({ sequence, takenBackAtMs, ...entity }: StoredEntity): object {
  return entity;
}

/** By the rules that the README lists under "In a conflict". */
function decide(vault: Vault, other: Vault, mutation: Mutation, isMove: boolean): Decision {
  const { clientMutationId, entityId, operation, payload } = mutation;
  const entityType = SYNC_ENTITY_TYPES.find((type) => type === mutation.entityType);
  if (!clientMutationId || !entityType || !entityId) return ['REJECTED', null];
  const held = findEntity(vault, entityType, entityId);
  const isIntake = entityType === 'intake_slot';
  // A mark that is sent again may have followed its course into the other vault.
  const isMark = isIntake && isMarkOperation(mutation.opReason);
  // This needs `??`, not `||`: a remembered `false` is an answer too and must not lead on to the
  // other vault.
  const wasCarriedOut =
    vault.seenMutationIds[clientMutationId] ?? (isMark ? other.seenMutationIds[clientMutationId] : undefined);
  if (wasCarriedOut !== undefined)
    return [wasCarriedOut ? 'DUPLICATE_IGNORED' : 'CONFLICT_SERVER_WINS', held];
  const write = (record: JsonObject | null) => writeEntity(vault, entityType, entityId, record);

  // A deletion is not compared by time: except for intakes, it takes effect even against a newer
  // record.
  if (operation === 'DELETE')
    return isIntake ? deleteIntake(vault, other, mutation) : ['APPLIED', write(null)];
  // An outdated change does not bring back what was deleted. A move may, since its record comes
  // from the other vault and can meet a tombstone here. Intakes follow their own rules.
  if (!isIntake && !isMove && held?.deleted && isOutdated(mutation, held))
    return ['CONFLICT_TOMBSTONE_WINS', held];

  if (operation === 'STOCK_DELTA') {
    const medicine = held?.payload;
    if (
      entityType !== 'cabinet_medicine' ||
      !isPlainObject<CabinetMedicine>(medicine) ||
      !mutation.stockDelta
    )
      return ['REJECTED', null];
    // Sends a difference, not a total, and is not tested for age against a live record: two phones
    // that each send -1 are both counted.
    return ['APPLIED', write(withStockChange(medicine, mutation))];
  }

  // A record must carry the id that it is sent under; settings are exempt.
  const isRecord =
    isPlainObject<JsonObject>(payload) && (entityType === 'settings' || payload.id === entityId);
  if (operation !== 'UPSERT' || !isRecord) return ['REJECTED', null];
  if (isIntake) return upsertIntake(vault, other, mutation, payload);
  if (!held?.payload || !isOutdated(mutation, held)) return ['APPLIED', write(payload)];
  const merged = mergeRecords(held.payload, payload, mutation);
  // Compares by identity: `mergeRecords` hands back the very object `held` when that wins.
  // Returning a copy there would turn a lost change into a merged one.
  return merged === held.payload ? ['CONFLICT_SERVER_WINS', held] : ['CONFLICT_MERGED', write(merged)];
}

function mergeRecords(
  held: JsonObject,
  sent: JsonObject,
  { entityType, vaultKind, opReason }: Mutation,
): JsonObject {
  if (entityType === 'settings') return vaultKind === 'shared' ? mergeSettings(held, sent) : sent;
  // Takes over only the list of consumers, whichever record is newer.
  if (opReason === 'SYNC_CONSUMERS') return { ...held, activeConsumers: sent.activeConsumers };
  const lead = timeOf(sent) - timeOf(held);
  // At equal times the sent record wins only if it gives a reason: 1000 against 1000 without one
  // keeps the held record.
  const later = lead > 0 || (lead === 0 && opReason !== '') ? sent : held;
  if (entityType !== 'family_member' || !held.accountUserId) return later;
  // For a member with an account, visibility changes only by a privacy mutation. A newer rename
  // keeps the held setting, while an older privacy change still brings its own setting into the
  // newer record.
  const { intakeVisibility } = opReason === PRIVACY_REASON ? sent : held;
  return changeRecord(later, { intakeVisibility });
}

function withStockChange(medicine: CabinetMedicine, { stockDelta, batchId }: Mutation): JsonObject {
  // The sign picks the direction: -2 deducts 2 from the cabinet, 2 puts 2 back, into the named
  // batch if there is one.
  return stockDelta < 0
    ? { ...deductFromCabinetFefo(medicine, -stockDelta).updated }
    : { ...restoreToCabinetFefo(medicine, stockDelta, batchId || null) };
}

/**
 * The sent settings are the base, with three exceptions: the name stays as held, the family
 * settings go by their own time, where a tie keeps the held ones, and the unlocked achievements of
 * both sides are merged.
 */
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
