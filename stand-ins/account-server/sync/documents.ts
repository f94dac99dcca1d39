/*
 * Converts between two forms of the same data: vaults of single versioned records, and the whole
 * documents that a full sync carries. Reading gathers the live records of a vault into one list
 * per type. Storing decodes and splits the documents, deletes what they lack and then writes what
 * they hold, each record in the shared or the user's private vault.
 */
import { localeToAppLanguage } from '@/core/languages';
import { extractWireEntitiesFromSplit } from '@/data/sync/wireEntities';
import { type JsonObject, readFields } from '@/data/wire/readJson';
import { decodePrivateVaultFromWire, decodeSnapshotFromWire } from '@/data/wire/snapshotWire';
import type { SyncEntityType } from '@/domain/records/enumerations';
import type { PrivateVault } from '@/domain/records/snapshot';
import type { User } from '../data';
import { Refusal } from '../routing';
import { type Vault, writeEntity } from './vault';

const LIST_BY_TYPE: Record<Exclude<SyncEntityType, 'settings'>, string> = {
  family_member: 'members',
  cabinet_medicine: 'cabinetMedicines',
  medication: 'medications',
  intake_slot: 'intakeSlots',
  shopping_item: 'shoppingItems',
  care_event: 'careEvents',
  weight_record: 'weightRecords',
};

const NO_PRIVATE_RECORDS: PrivateVault = {
  ownerMemberId: '',
  medications: [],
  intakeSlots: [],
  cabinetMedicines: [],
  updatedAtEpochMs: 0,
};

/** The vault as one document, or null while it holds nothing. */
function toDocument(vault: Vault): JsonObject | null {
  const held = Object.values(vault.entities).filter(({ deleted }) => !deleted);
  const payloadsOf = (type: string) =>
    held.filter(({ entityType }) => entityType === type).map(({ payload }) => payload);
  const lists = Object.entries(LIST_BY_TYPE).map(([type, list]) => [list, payloadsOf(type)] as const);
  // Only the lists count, so a vault that holds nothing but settings still gives null.
  const isEmpty = lists.every(([, records]) => records.length === 0);
  // The lists come last, so that no settings field of the same name can replace one.
  return isEmpty ? null : { ...payloadsOf('settings')[0], ...Object.fromEntries(lists) };
}

/** The family's data as the user gets it, with the settings that are his own. */
export function snapshotDocument(vault: Vault, user: User): JsonObject | null {
  const document = toDocument(vault);
  // The document is spread last: where it has a field of the same name, it wins over the user's
  // own settings and language.
  return document && { ...user.ownSettings, language: localeToAppLanguage(user.locale), ...document };
}

export function privateDocument(user: User): JsonObject | null {
  return toDocument(user.vault);
}

/** Puts both documents in the place of what the server holds. */
export function storeDocuments(vault: Vault, user: User, fullState: unknown, privateState: unknown): void {
  const snapshot = decodeSnapshotFromWire(fullState);
  // This must come before the first write, so that a refused push leaves both vaults as they were.
  if (!snapshot) throw new Refusal(400, 'BAD_REQUEST', 'The family cannot be read');
  const { themeMode, memberNameDisplayMode, reminderSettings, calendarSettings } = snapshot;
  user.ownSettings = { themeMode, memberNameDisplayMode, reminderSettings, calendarSettings };

  const entities = extractWireEntitiesFromSplit(
    snapshot,
    decodePrivateVaultFromWire(privateState) ?? NO_PRIVATE_RECORDS,
  );
  for (const [kind, target] of [
    ['shared', vault],
    ['private', user.vault],
  ] as const) {
    for (const { entityType, entityId, deleted } of Object.values(target.entities)) {
      // The kind is part of the key: a course that moved from shared to private is missing under
      // "shared:medication:…", so it is deleted there and written to the other vault below.
      const isKept = entities.has(`${kind}:${entityType}:${entityId}`);
      if (!isKept && !deleted) writeEntity(target, entityType, entityId, null);
    }
  }
  for (const { vaultKind, entityType, entityId, payload } of entities.values()) {
    const target = vaultKind === 'private' ? user.vault : vault;
    // writeEntity leaves an equal record alone, so storing the same document twice does not raise
    // the sequence.
    writeEntity(target, entityType, entityId, readFields<JsonObject>(payload));
  }
}
