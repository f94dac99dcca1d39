import { describe, expect, it } from 'vitest';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { mergeDualSyncSnapshots, splitSnapshotForDualSync } from './vaultSplit';

const anna = aMember();
const boris = aMember({ id: 'boris', role: 'MEMBER_WITH_DEVICE', intakeVisibility: 'PRIVATE' });
const child = aMember({ id: 'child', role: 'CHILD_NO_DEVICE', hasOwnDevice: false });

const ids = (records: { id: string }[]) => records.map((record) => record.id);

describe('splitting the family’s data', () => {
  const courses = [
    aCourse({ id: 'open' }),
    aCourse({ id: 'own', visibility: 'PRIVATE' }),
    aCourse({ id: 'child’s', memberId: 'child', visibility: 'PRIVATE' }),
    aCourse({ id: 'boris’s', memberId: 'boris' }),
    aCourse({ id: 'boris’s shared', memberId: 'boris', visibility: 'SHARED' }),
  ];
  const snapshot = aSnapshot({
    members: [anna, boris, child],
    medications: courses,
    intakeSlots: [...ids(courses), 'unknown'].map((medicationId) =>
      aSlot({ id: medicationId, medicationId }),
    ),
    cabinetMedicines: [
      aMedicine(),
      aMedicine({ id: 'own', visibility: 'PRIVATE', privateOwnerMemberId: 'member_anna' }),
      aMedicine({
        id: 'listed',
        visibility: 'PRIVATE',
        privateOwnerMemberId: '',
        ownerMemberIds: ['member_anna'],
      }),
      aMedicine({ id: 'nobody’s', visibility: 'PRIVATE' }),
      aMedicine({ id: 'boris’s', visibility: 'PRIVATE', privateOwnerMemberId: 'boris' }),
    ],
  });

  it('sends each record to the half that may see it, and other people’s to neither', () => {
    const { sharedSnapshot, privateVault } = splitSnapshotForDualSync(snapshot, anna);
    expect(ids(sharedSnapshot.medications)).toEqual(['open', 'child’s', 'boris’s shared']);
    expect(ids(sharedSnapshot.intakeSlots)).toEqual(['open', 'child’s', 'boris’s shared', 'unknown']);
    expect(ids(sharedSnapshot.cabinetMedicines)).toEqual(['cab_paracetamol']);
    expect(ids(privateVault.medications)).toEqual(['own']);
    expect(ids(privateVault.intakeSlots)).toEqual(['own']);
    expect(ids(privateVault.cabinetMedicines)).toEqual(['own', 'listed', 'nobody’s']);
    expect(privateVault.cabinetMedicines.map((medicine) => medicine.privateOwnerMemberId)).toEqual([
      'member_anna',
      'member_anna',
      'member_anna',
    ]);
  });

  it('leaves the rates of private courses with the shared medicines', () => {
    const { sharedSnapshot } = splitSnapshotForDualSync(snapshot, anna);
    const consumers = sharedSnapshot.cabinetMedicines[0]?.activeConsumers ?? [];
    expect(consumers.map((consumer) => consumer.courseId)).toContain('own');
  });

  it('puts nothing private anywhere without an owner', () => {
    const { sharedSnapshot, privateVault } = splitSnapshotForDualSync(snapshot, undefined);
    expect(ids(sharedSnapshot.medications)).toEqual(['open', 'child’s', 'boris’s shared']);
    expect(privateVault).toMatchObject({ ownerMemberId: '', medications: [], cabinetMedicines: [] });
  });

  it('gives back everything of the owner when merged again', () => {
    const { sharedSnapshot, privateVault } = splitSnapshotForDualSync(snapshot, anna);
    const merged = mergeDualSyncSnapshots(sharedSnapshot, privateVault, anna);
    expect(ids(merged.medications)).toEqual(['open', 'child’s', 'boris’s shared', 'own']);
    expect(ids(merged.cabinetMedicines)).toEqual(['cab_paracetamol', 'own', 'listed', 'nobody’s']);
    expect(merged.cabinetMedicines[2]?.ownerMemberIds).toEqual(['member_anna']);
  });
});

describe('merging a vault', () => {
  const vault = {
    ownerMemberId: 'member_self',
    medications: [aCourse({ id: 'own', memberId: 'member_self' })],
    intakeSlots: [
      aSlot({ id: 's', memberId: 'member_self', markedByMemberId: 'member_self' }),
      aSlot({ id: 't', memberId: 'member_before', markedByMemberId: 'member_carer' }),
    ],
    cabinetMedicines: [aMedicine({ remainingUnits: 7 })],
    updatedAtEpochMs: 1,
  };

  it('carries it over to the owner’s present id, over records of the same id', () => {
    const shared = aSnapshot({
      cabinetMedicines: [aMedicine({ id: 'x' }), aMedicine(), aMedicine({ id: 'y' })],
    });
    const merged = mergeDualSyncSnapshots(shared, vault, aMember({ id: 'member_user_u1' }));
    expect(merged.medications[0]?.memberId).toBe('member_user_u1');
    expect(merged.intakeSlots).toMatchObject([
      { memberId: 'member_user_u1', markedByMemberId: 'member_user_u1' },
      { memberId: 'member_user_u1', markedByMemberId: 'member_carer' },
    ]);
    expect(ids(merged.cabinetMedicines)).toEqual(['x', 'cab_paracetamol', 'y']);
    expect(merged.cabinetMedicines[1]).toMatchObject({
      remainingUnits: 7,
      visibility: 'PRIVATE',
      privateOwnerMemberId: 'member_user_u1',
      ownerMemberIds: ['member_user_u1'],
    });
  });

  it('changes nothing when there is none, or nothing in it', () => {
    const shared = aSnapshot();
    expect(mergeDualSyncSnapshots(shared, null, anna)).toBe(shared);
    const empty = { ...vault, medications: [], intakeSlots: [], cabinetMedicines: [] };
    expect(mergeDualSyncSnapshots(shared, empty, anna)).toBe(shared);
  });
});
