/*
 * Rewrites which member the records of a family snapshot name, while the members keep their own
 * ids. One function follows a map of moves through each list that refers to members; the other
 * needs no map and reads an intake's owner from its course. Where both are used, the moves come
 * first, so that intakes follow courses that already have their final owner.
 */
import type { CabinetMedicine } from '../records/cabinet';
import { changeEach, changeRecord } from '../records/change';
import type { AppSnapshot } from '../records/snapshot';

/** Gives all that names one member to another. `moves` leads from the former id to the new one. */
export function moveRecords(snapshot: AppSnapshot, moves: ReadonlyMap<string, string>): AppSnapshot {
  if (moves.size === 0) return snapshot;
  // Looks an id up once and follows no chain: with a→b and b→c, a record of a ends at b.
  const moved = (id: string) => moves.get(id) ?? id;
  const movedIfAny = (id: string | null | undefined) => id && moved(id);
  // Two ids may become one: with a→b, [a, b] turns into [b, b] and the set leaves [b]. A list
  // without a moved id comes back as the same array.
  const allMoved = (ids: string[]) =>
    Array.isArray(ids) && ids.some((id) => moves.has(id)) ? [...new Set(ids.map(moved))] : ids;
  const toOwner = <Item extends { memberId: string }>(record: Item): Item =>
    moves.has(record?.memberId) ? { ...record, memberId: moved(record.memberId) } : record;
  const moveMedicine = (medicine: CabinetMedicine) => {
    const { ownerMemberIds, privateOwnerMemberId, activeConsumers } = medicine;
    // Absent fields are left out of the change, so that a medicine without owners gains no empty
    // keys.
    return changeRecord(medicine, {
      ...(ownerMemberIds && { ownerMemberIds: allMoved(ownerMemberIds) }),
      ...(privateOwnerMemberId && { privateOwnerMemberId: moved(privateOwnerMemberId) }),
      ...(Array.isArray(activeConsumers) && { activeConsumers: changeEach(activeConsumers, toOwner) }),
    });
  };

  return changeRecord(snapshot, {
    members: changeEach(snapshot.members, (member) =>
      member.caregiverMemberIds
        ? changeRecord(member, { caregiverMemberIds: allMoved(member.caregiverMemberIds) })
        : member,
    ),
    medications: changeEach(snapshot.medications, toOwner),
    intakeSlots: changeEach(snapshot.intakeSlots, (slot) =>
      changeRecord(toOwner(slot), { markedByMemberId: movedIfAny(slot.markedByMemberId) }),
    ),
    cabinetMedicines: changeEach(snapshot.cabinetMedicines, moveMedicine),
    shoppingItems: changeEach(snapshot.shoppingItems, (item) =>
      changeRecord(item, { memberIds: allMoved(item.memberIds) }),
    ),
    careEvents: changeEach(snapshot.careEvents, (event) =>
      changeRecord(toOwner(event), { responsibleId: moved(event.responsibleId) }),
    ),
    weightRecords: changeEach(snapshot.weightRecords, toOwner),
  });
}

/**
 * Gives each intake to the member who takes its course. One that was planned while he had another id, as in another
 * family, would ring for nobody, or for somebody else.
 */
export function withIntakesOfCourses(snapshot: AppSnapshot): AppSnapshot {
  // An intake of course c, taken by b, goes to b even if it names a. One whose course is not in
  // the snapshot keeps its member, and who marked it stays untouched.
  const takers = new Map(snapshot.medications.map((course) => [course.id, course.memberId]));
  const intakeSlots = changeEach(snapshot.intakeSlots, (slot) =>
    changeRecord(slot, { memberId: takers.get(slot.medicationId) ?? slot.memberId }),
  );
  return changeRecord(snapshot, { intakeSlots });
}
