/*
 * Flattens the shared snapshot and the private vault into one map of entities, keyed by vault
 * kind, entity type and id. Lists go in record by record, courses in their wire form. Some of the
 * fields outside the lists are gathered into a settings entity, built by a payload function for
 * each kind of vault. The vault kind is part of the key, so a shared and a private course may have
 * the same id.
 */
import { medicationToWireObj } from '@/data/wire/courseWire';
import { WIRE_SCHEMA_VERSION } from '@/data/wire/snapshotWire';
import type { SyncEntityType } from '@/domain/records/enumerations';
import { resolveFamilySettings } from '@/domain/records/settings';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { deltaEntityKey, type VaultKind } from './entityKey';

/** One record as the server keeps it. */
export interface WireEntity {
  vaultKind: VaultKind;
  entityType: SyncEntityType;
  entityId: string;
  payload: object;
}

/** Each vault has one settings entity, of this id. */
export const SETTINGS_ENTITY_ID = 'meta';

/** Everything that synchronises record by record, under its entity key. Of two records with one id the later stays. */
export function extractWireEntitiesFromSplit(
  shared: AppSnapshot,
  vault: PrivateVault,
): Map<string, WireEntity> {
  const entities = new Map<string, WireEntity>();

  function add(vaultKind: VaultKind, entityType: SyncEntityType, id: string, payload: object) {
    // The id is trimmed for the key and the entity, while the payload keeps it as it was. A
    // missing or blank id leaves the record out: without this, all such records of one type would
    // share a key and replace each other.
    const entityId = String(id ?? '').trim();
    if (entityId)
      entities.set(deltaEntityKey(vaultKind, entityType, entityId), {
        vaultKind,
        entityType,
        entityId,
        payload,
      });
  }
  function addAll(vaultKind: VaultKind, entityType: SyncEntityType, records: readonly { id: string }[]) {
    for (const record of records) add(vaultKind, entityType, record.id, record);
  }

  addAll('shared', 'family_member', shared.members);
  addAll('shared', 'cabinet_medicine', shared.cabinetMedicines);
  addAll('shared', 'medication', shared.medications.map(medicationToWireObj));
  addAll('shared', 'intake_slot', shared.intakeSlots);
  addAll('shared', 'shopping_item', shared.shoppingItems);
  addAll('shared', 'care_event', shared.careEvents);
  addAll('shared', 'weight_record', shared.weightRecords);
  add('shared', 'settings', SETTINGS_ENTITY_ID, sharedSettingsPayload(shared));

  addAll('private', 'cabinet_medicine', vault.cabinetMedicines);
  addAll('private', 'medication', vault.medications.map(medicationToWireObj));
  addAll('private', 'intake_slot', vault.intakeSlots);
  // A vault without records gives no settings entity, even when it has an owner.
  if (vault.cabinetMedicines.length + vault.medications.length + vault.intakeSlots.length > 0)
    add('private', 'settings', SETTINGS_ENTITY_ID, privateSettingsPayload(vault));
  return entities;
}

export function sharedSettingsPayload(shared: AppSnapshot): object {
  // Missing unlocks become an empty object, so the payload has the field either way.
  return {
    schemaVersion: WIRE_SCHEMA_VERSION,
    spaceName: shared.spaceName,
    lastActiveDateIso: shared.lastActiveDateIso,
    familySettings: resolveFamilySettings(shared.familySettings),
    achievementUnlocks: shared.achievementUnlocks ?? {},
  };
}

export function privateSettingsPayload({ ownerMemberId }: PrivateVault): object {
  return { schemaVersion: WIRE_SCHEMA_VERSION, ownerMemberId };
}
