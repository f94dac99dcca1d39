import { deltaEntityKey } from '@/data/sync/entityKey';
import type { DeltaSyncMeta } from '@/data/sync/types';
import { getCabinetActiveConsumers } from '@/domain/cabinet/links';
import { ownersOf } from '@/domain/cabinet/ownership';
import { isUnbound } from '@/domain/members/accountBinding';
import { resolveCurrentUserMember } from '@/domain/members/memberIdentity';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { changeEach, changeRecord } from '@/domain/records/change';
import type { Course } from '@/domain/records/course';
import type { SyncEntityType } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { textsOf } from '@/domain/records/storedLists';
import { mergeDualSyncSnapshots } from '@/domain/records/vaultSplit';
import { memberUpsert } from '../family/memberActions';
import { createOutboxMutation } from '../saving/persistenceQueue';
import { accountIdentityOf } from '../session/accountIdentity';
import { mutationOf } from '../storeHelpers';
import type { StoreData } from '../storeState';
import { splitForUser } from './syncFamily';

/*
 * What is a person's own goes with him into any family, private from then on: left behind, his medicines would stop
 * ringing without a word.
 */

type Identified = { id: string };

/** What a vault holds. Unsent changes of anything else belong to the former family. */
const VAULT_TYPES: readonly SyncEntityType[] = ['medication', 'intake_slot', 'cabinet_medicine'];

/**
 * Hides the member's courses, and with them the medicines that are his alone. One that names nobody is everybody's, and
 * stays with them.
 */
export function withOwnHidden(family: AppSnapshot, memberId: string): AppSnapshot {
  const { medications, cabinetMedicines, members } = family;
  const isHis = (record: { memberId: string }) => record.memberId === memberId;
  const linkedIds = new Set(medications.filter(isHis).map((course) => course.cabinetMedicineId));
  const isAlone = members.every((member) => member.id === memberId || isUnbound(member));
  const isHisAlone = (medicine: CabinetMedicine) =>
    linkedIds.has(medicine.id) &&
    (ownersOf(medicine).join() || (isAlone && memberId)) === memberId &&
    getCabinetActiveConsumers(medicine, medications).every(isHis);
  return changeRecord(family, {
    medications: changeEach(medications, (course) =>
      isHis(course) ? changeRecord(course, { visibility: 'PRIVATE' }) : course,
    ),
    cabinetMedicines: changeEach(cabinetMedicines, (medicine) =>
      isHisAlone(medicine)
        ? changeRecord(medicine, {
            visibility: 'PRIVATE',
            privateOwnerMemberId: memberId,
            // The shopping list stays behind.
            inShoppingList: false,
          })
        : medicine,
    ),
  });
}

/** Shows again what has been hidden since `former`. */
export function withOwnShown(family: AppSnapshot, former: AppSnapshot): AppSnapshot {
  const courses = new Map(former.medications.map((course) => [course.id, course]));
  const medicines = new Map(former.cabinetMedicines.map((medicine) => [medicine.id, medicine]));
  return changeRecord(family, {
    medications: changeEach(family.medications, (course) =>
      changeRecord(course, { visibility: (courses.get(course.id) ?? course).visibility }),
    ),
    cabinetMedicines: changeEach(family.cabinetMedicines, (medicine) => {
      const { visibility, privateOwnerMemberId } = medicines.get(medicine.id) ?? medicine;
      return changeRecord(medicine, { visibility, privateOwnerMemberId });
    }),
  });
}

/**
 * Gives the state as it is for another family, which has the user's vault already.
 *
 * 1. Of his own courses it gets those that the vault lacks: he was removed before he could put them there.
 * 2. One that the family still has from his former time with it, and that he has deleted since, is deleted there too.
 * 3. A family that has no member for him yet gets one, as the server's list would make him.
 */
export function movedInto(received: AppSnapshot, state: StoreData): StoreData {
  const identity = accountIdentityOf(state);
  const former = resolveCurrentUserMember(state.snapshot.members, identity);
  const { privateVault } = splitForUser(state, withOwnHidden(state.snapshot, former?.id ?? ''));
  const self = resolveCurrentUserMember(received.members, identity);
  const isNewMember = self !== undefined && !received.members.includes(self);
  const known = isNewMember ? { ...received, members: [...received.members, self] } : received;
  const { family, rows } = withOwnProfile(known, state);
  const member = resolveCurrentUserMember(family.members, identity);

  const isIn = (courses: readonly Course[], { id }: Course) => courses.some((course) => course.id === id);
  const lacksCourses = privateVault.medications.some((course) => !isIn(family.medications, course));
  const deletedSince = family.medications.filter(
    (course) =>
      course.memberId === member?.id &&
      !isIn(privateVault.medications, course) &&
      wasDeletedFromVault(state.deltaMeta, course.id),
  );
  const news: OutboxMutation[] = [
    ...(isNewMember && rows.length === 0 ? [memberUpsert(self.id)] : rows),
    ...(lacksCourses ? [createOutboxMutation(mutationOf('settings', 'moved_courses', 'CLEAN_UP'))] : []),
    ...deletedSince.map(({ id }) => createOutboxMutation(mutationOf('medication', id, 'DELETE'))),
  ];
  return {
    ...state,
    snapshot: mergeDualSyncSnapshots(family, privateVault, member),
    outbox: [...state.outbox.filter(({ entityType }) => VAULT_TYPES.includes(entityType)), ...news],
  };
}

/** An allergy goes with him, and so does the wish for privacy. Gives his row where that is new to the family. */
export function withOwnProfile(
  family: AppSnapshot,
  state: StoreData,
): { family: AppSnapshot; rows: OutboxMutation[] } {
  const identity = accountIdentityOf(state);
  const former = resolveCurrentUserMember(state.snapshot.members, identity);
  const self = resolveCurrentUserMember(family.members, identity);
  const known = textsOf(self?.allergies);
  const more = textsOf(former?.allergies).filter((allergy) => !known.includes(allergy));
  const isPrivate = former?.intakeVisibility === 'PRIVATE' && self?.intakeVisibility !== 'PRIVATE';
  if (!self || (more.length === 0 && !isPrivate)) return { family, rows: [] };

  const member: FamilyMember = {
    ...self,
    ...(more.length > 0 && { allergies: [...known, ...more] }),
    ...(isPrivate && { intakeVisibility: 'PRIVATE' }),
  };
  // Only a row that names it counts as his own choice of privacy.
  const payload = isPrivate ? { intakeVisibility: 'PRIVATE' } : {};
  return {
    family: { ...family, members: changeEach(family.members, (other) => (other === self ? member : other)) },
    rows: [createOutboxMutation(mutationOf('family_member', self.id, 'UPDATE', payload))],
  };
}

/**
 * Names what he brings along, one by one, so that the first pull in the new family leaves it alone: his vault, and a
 * family that he was in before, may know it as deleted, from when he hid it or showed it there.
 */
export function rowsOfBrought(moved: StoreData, family: AppSnapshot): OutboxMutation[] {
  const rowsOf = (entityType: SyncEntityType, records: Identified[], present: Identified[]) => {
    const known = new Set([...present.map(({ id }) => id), ...moved.outbox.map(({ entityId }) => entityId)]);
    return records
      .filter(({ id }) => !known.has(id))
      .map(({ id }) => createOutboxMutation(mutationOf(entityType, id, 'UPDATE', { visibility: 'PRIVATE' })));
  };
  const { medications, cabinetMedicines } = moved.snapshot;
  return [
    ...rowsOf('medication', medications, family.medications),
    ...rowsOf('cabinet_medicine', cabinetMedicines, family.cabinetMedicines),
  ];
}

function wasDeletedFromVault({ entityVersions, entityDigests }: DeltaSyncMeta, courseId: string): boolean {
  const key = deltaEntityKey('private', 'medication', courseId);
  return key in entityVersions && !(key in entityDigests);
}
