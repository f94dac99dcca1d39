import { medicationToWireObj, type WireCourse, wireObjToMedication } from '@/data/wire/courseWire';
import { isPlainObject, type JsonObject, readFields, readNumber, readRecords } from '@/data/wire/readJson';
import type { Course } from '@/domain/records/course';
import { type FamilySettings, resolveFamilySettings } from '@/domain/records/settings';
import type { AchievementUnlockMap, AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import type { DeltaEntity } from './deltaProtocol';
import { deltaEntityKey, type VaultKind } from './entityKey';
import { editDeltaMeta } from './metaEdit';
import { editRecords, type RecordListEdit } from './recordLists';
import type { DeltaSyncMeta } from './types';
import { privateSettingsPayload, sharedSettingsPayload } from './wireEntities';

/** The ids that the server reported as deleted, by entity type. */
export type TombstonesByType = ReadonlyMap<string, ReadonlySet<string>>;

export function joinTombstones(first: TombstonesByType, second: TombstonesByType): TombstonesByType {
  const joined = new Map(first);
  for (const [entityType, ids] of second) {
    joined.set(entityType, new Set([...(joined.get(entityType) ?? []), ...ids]));
  }
  return joined;
}

/** What was deleted in the private half without this device's knowledge. Intakes go with their courses. */
export function unheardPrivateTombstones(
  entities: readonly DeltaEntity[],
  { entityVersions }: DeltaSyncMeta,
): TombstonesByType {
  const tombstones = new Map<string, Set<string>>();
  for (const { entityType, entityId, entityVersion, deleted } of entities) {
    const known = entityVersions[deltaEntityKey('private', entityType, entityId)] ?? 0;
    if (deleted && entityType !== 'intake_slot' && entityVersion > known)
      addTo(tombstones, entityType, entityId);
  }
  return tombstones;
}

export interface ApplyOptions {
  /** The half is built anew from what arrives. */
  resetShared?: boolean;
  resetPrivate?: boolean;
  nextSharedCursor: number;
  nextPrivateCursor: number;
}

export interface AppliedEntities {
  sharedSnapshot: AppSnapshot;
  privateVault: PrivateVault;
  deltaMeta: DeltaSyncMeta;
  tombstonedByType: TombstonesByType;
}

/** One kind of record of one half, or its settings. */
interface Receiver {
  /** Gives the record in the form in which this device would send it, or null for what is no record. */
  receive(payload: JsonObject): object | null;
  removeById(id: string): void;
}

/**
 * Lays records from the server over the two halves, in the order in which they came. What arrived counts as
 * agreed on in the form in which this device would send it, so that it is not sent back.
 */
export function applyDeltaEntitiesToSplit(
  shared: AppSnapshot,
  vault: PrivateVault,
  sharedEntities: readonly DeltaEntity[],
  privateEntities: readonly DeltaEntity[],
  meta: DeltaSyncMeta,
  { resetShared = false, resetPrivate = false, nextSharedCursor, nextPrivateCursor }: ApplyOptions,
): AppliedEntities {
  const metaEdit = editDeltaMeta(meta);
  if (resetShared) metaEdit.forgetVault('shared');
  if (resetPrivate) metaEdit.forgetVault('private');
  const tombstonedByType = new Map<string, Set<string>>();

  function receiveAll(
    vaultKind: VaultKind,
    entities: readonly DeltaEntity[],
    receivers: ReadonlyMap<string, Receiver>,
  ) {
    for (const { entityType, entityId, entityVersion, deleted, payload } of entities) {
      const key = deltaEntityKey(vaultKind, entityType, entityId);
      const receiver = receivers.get(entityType);
      metaEdit.recordVersion(key, entityVersion);
      if (deleted) {
        metaEdit.forgetDigests(key);
        receiver?.removeById(entityId);
        if (entityType !== 'settings') addTo(tombstonedByType, entityType, entityId);
      } else if (payload) {
        const kept = receiver?.receive(payload);
        if (kept) metaEdit.agreeOn(key, entityType, kept);
      }
    }
  }

  const sharedHalf = editShared(resetShared ? withoutRecords(shared) : shared);
  const privateHalf = editVault(resetPrivate ? emptyVaultOf(vault.ownerMemberId) : vault);
  receiveAll('shared', sharedEntities, sharedHalf.receivers);
  receiveAll('private', privateEntities, privateHalf.receivers);
  return {
    sharedSnapshot: sharedHalf.result(),
    privateVault: privateHalf.result(),
    deltaMeta: metaEdit.result({ sharedCursor: nextSharedCursor, privateCursor: nextPrivateCursor }),
    tombstonedByType,
  };
}

function editShared(shared: AppSnapshot) {
  let settings = shared;
  const members = editRecords(shared.members);
  const cabinetMedicines = editRecords(shared.cabinetMedicines);
  const medications = editRecords(shared.medications);
  const intakeSlots = editRecords(shared.intakeSlots);
  const shoppingItems = editRecords(shared.shoppingItems);
  const careEvents = editRecords(shared.careEvents);
  const weightRecords = editRecords(shared.weightRecords);
  return {
    receivers: new Map<string, Receiver>([
      ['family_member', receiverOf(members)],
      ['cabinet_medicine', receiverOf(cabinetMedicines)],
      ['medication', courseReceiverOf(medications)],
      ['intake_slot', receiverOf(intakeSlots)],
      ['shopping_item', receiverOf(shoppingItems)],
      ['care_event', receiverOf(careEvents)],
      ['weight_record', receiverOf(weightRecords)],
      [
        'settings',
        settingsReceiver((payload) => {
          settings = withSharedSettings(settings, payload);
          return sharedSettingsPayload(settings);
        }),
      ],
    ]),
    result: (): AppSnapshot => ({
      ...settings,
      members: members.result(),
      cabinetMedicines: cabinetMedicines.result(),
      medications: medications.result(),
      intakeSlots: intakeSlots.result(),
      shoppingItems: shoppingItems.result(),
      careEvents: careEvents.result(),
      weightRecords: weightRecords.result(),
    }),
  };
}

function editVault(vault: PrivateVault) {
  let settings = vault;
  const cabinetMedicines = editRecords(vault.cabinetMedicines);
  const medications = editRecords(vault.medications);
  const intakeSlots = editRecords(vault.intakeSlots);
  return {
    receivers: new Map<string, Receiver>([
      ['cabinet_medicine', receiverOf(cabinetMedicines)],
      ['medication', courseReceiverOf(medications)],
      ['intake_slot', receiverOf(intakeSlots)],
      [
        'settings',
        settingsReceiver((payload) => {
          settings = withPrivateSettings(settings, payload);
          return privateSettingsPayload(settings);
        }),
      ],
    ]),
    result: (): PrivateVault => ({
      ...settings,
      cabinetMedicines: cabinetMedicines.result(),
      medications: medications.result(),
      intakeSlots: intakeSlots.result(),
    }),
  };
}

function receiverOf<Item extends { id: string }>(records: RecordListEdit<Item>): Receiver {
  return {
    receive(payload) {
      const [record] = readRecords<Item>([payload]);
      if (!record) return null;
      records.upsertById(record);
      return record;
    },
    removeById: records.removeById,
  };
}

function courseReceiverOf(courses: RecordListEdit<Course>): Receiver {
  return {
    receive(payload) {
      const [received] = readRecords<WireCourse>([payload]);
      if (!received) return null;
      const course = wireObjToMedication(received);
      courses.upsertById(course);
      return medicationToWireObj(course);
    },
    removeById: courses.removeById,
  };
}

/** A half has its settings for good. Deleted on the server, they are sent again. */
function settingsReceiver(receive: (payload: JsonObject) => object): Receiver {
  return { receive, removeById() {} };
}

function withSharedSettings(shared: AppSnapshot, payload: JsonObject): AppSnapshot {
  const { spaceName, lastActiveDateIso, familySettings, achievementUnlocks } = payload;
  return {
    ...shared,
    spaceName: typeof spaceName === 'string' && spaceName.trim() ? spaceName : shared.spaceName,
    lastActiveDateIso:
      typeof lastActiveDateIso === 'string' && lastActiveDateIso
        ? lastActiveDateIso
        : shared.lastActiveDateIso,
    familySettings: isPlainObject(familySettings)
      ? resolveFamilySettings({ ...shared.familySettings, ...readFields<FamilySettings>(familySettings) })
      : shared.familySettings,
    achievementUnlocks: {
      ...shared.achievementUnlocks,
      ...(isPlainObject<AchievementUnlockMap>(achievementUnlocks) && achievementUnlocks),
    },
  };
}

function withPrivateSettings(vault: PrivateVault, payload: JsonObject): PrivateVault {
  const { ownerMemberId, updatedAtEpochMs } = payload;
  return {
    ...vault,
    ownerMemberId: typeof ownerMemberId === 'string' ? ownerMemberId : vault.ownerMemberId,
    updatedAtEpochMs: readNumber(updatedAtEpochMs, vault.updatedAtEpochMs ?? Date.now()),
  };
}

function withoutRecords(shared: AppSnapshot): AppSnapshot {
  return {
    ...shared,
    members: [],
    cabinetMedicines: [],
    medications: [],
    intakeSlots: [],
    shoppingItems: [],
    careEvents: [],
    weightRecords: [],
  };
}

function emptyVaultOf(ownerMemberId: string): PrivateVault {
  return {
    ownerMemberId,
    medications: [],
    intakeSlots: [],
    cabinetMedicines: [],
    updatedAtEpochMs: Date.now(),
  };
}

function addTo(sets: Map<string, Set<string>>, name: string, value: string) {
  const set = sets.get(name);
  if (set) set.add(value);
  else sets.set(name, new Set([value]));
}
