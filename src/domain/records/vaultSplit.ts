import { reconcileCabinetActiveConsumers } from '../cabinet/links';
import { isPrivateShoppingItem } from '../cabinet/privateShopping';
import { canViewerSeeCabinetMedicine, isCoursePrivateToOwner } from '../members/access';
import type { CabinetMedicine } from './cabinet';
import { changeList, changeRecord } from './change';
import type { IntakeSlot } from './course';
import type { FamilyMember } from './member';
import type { AppSnapshot, PrivateVault } from './snapshot';

/**
 * The family's data synchronises in two halves: what the whole family receives, and the vault of what only
 * the signed-in member may see. Other members' private records belong to neither, so this device never
 * sends them.
 */

/**
 * Cuts the snapshot in two.
 *
 * 1. The owner's private courses and their slots go to the vault; those of other members to neither half.
 * 2. Private medicines that the owner may see, one that names nobody included, go to the vault.
 * 3. Shared medicines keep the consumers of private courses: the family's stock forecast needs their rates.
 * 4. Shopping entries for a private medicine or course go to neither half.
 *
 * Without an owner the vault is empty.
 */
export function splitSnapshotForDualSync(
  snapshot: AppSnapshot,
  owner: FamilyMember | null | undefined,
): { sharedSnapshot: AppSnapshot; privateVault: PrivateVault } {
  const ownerMemberId = owner?.id ?? '';
  const membersById = new Map(snapshot.members.map((member) => [member.id, member]));
  const privateCourses = snapshot.medications.filter((course) => {
    const member =
      membersById.get(course.memberId) ?? (course.memberId === ownerMemberId ? owner : undefined);
    return isCoursePrivateToOwner(course, member);
  });
  const privateCourseIds = new Set(privateCourses.map((course) => course.id));
  const ownCourses = privateCourses.filter((course) => owner && course.memberId === ownerMemberId);
  const ownCourseIds = new Set(ownCourses.map((course) => course.id));

  const isPrivate = (medicine: CabinetMedicine) => medicine.visibility === 'PRIVATE';
  const sharedMedicines = without(snapshot.cabinetMedicines, isPrivate);
  const ownMedicines = snapshot.cabinetMedicines.filter(
    (medicine) => owner && isPrivate(medicine) && canViewerSeeCabinetMedicine(owner, medicine),
  );

  return {
    sharedSnapshot: changeRecord(snapshot, {
      medications: without(snapshot.medications, (course) => privateCourseIds.has(course.id)),
      intakeSlots: without(snapshot.intakeSlots, (slot) => privateCourseIds.has(slot.medicationId)),
      shoppingItems: without(snapshot.shoppingItems, (item) => isPrivateShoppingItem(item, snapshot)),
      cabinetMedicines: reconcileCabinetActiveConsumers(sharedMedicines, snapshot.medications, ownerMemberId),
    }),
    privateVault: {
      ownerMemberId,
      medications: ownCourses,
      intakeSlots: snapshot.intakeSlots.filter((slot) => ownCourseIds.has(slot.medicationId)),
      cabinetMedicines: ownMedicines.map((medicine) =>
        changeRecord(medicine, { privateOwnerMemberId: ownerMemberId }),
      ),
      updatedAtEpochMs: Date.now(),
    },
  };
}

/**
 * Lays a vault over the shared half. All that is in it is the current member's, whatever id he had when it was made: in
 * another family, or before he was bound to the account.
 */
export function mergeDualSyncSnapshots(
  shared: AppSnapshot,
  vault: PrivateVault | null | undefined,
  currentMember: FamilyMember | null | undefined,
): AppSnapshot {
  if (!vault) return shared;
  const ownerId = currentMember?.id || vault.ownerMemberId;
  const toOwner = <Item extends { memberId: string }>(record: Item): Item =>
    ownerId ? { ...record, memberId: ownerId } : record;
  // Whom his former id names in this family is somebody else.
  const asMarked = (slot: IntakeSlot): IntakeSlot =>
    ownerId && slot.markedByMemberId === slot.memberId
      ? { ...toOwner(slot), markedByMemberId: ownerId }
      : toOwner(slot);
  const asPrivate = (medicine: CabinetMedicine): CabinetMedicine => ({
    ...medicine,
    visibility: 'PRIVATE',
    ...(ownerId && { privateOwnerMemberId: ownerId, ownerMemberIds: [ownerId] }),
  });
  return changeRecord(shared, {
    medications: overlay(shared.medications, vault.medications?.map(toOwner)),
    intakeSlots: overlay(shared.intakeSlots, vault.intakeSlots?.map(asMarked)),
    cabinetMedicines: overlay(shared.cabinetMedicines, vault.cabinetMedicines?.map(asPrivate)),
  });
}

function without<Item>(list: Item[], isLeftOut: (item: Item) => boolean): Item[] {
  return changeList(
    list,
    list.filter((item) => !isLeftOut(item)),
  );
}

/** Puts each record in the place of the one with its id, and new ones at the end. */
function overlay<Item extends { id: string }>(list: Item[], records: Item[] = []): Item[] {
  if (records.length === 0) return list;
  const recordsById = new Map(records.map((record) => [record.id, record]));
  const replaced = list.map((item) => {
    const record = recordsById.get(item.id);
    recordsById.delete(item.id);
    return record ?? item;
  });
  return [...replaced, ...recordsById.values()];
}
