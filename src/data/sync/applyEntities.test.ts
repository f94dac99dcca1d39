import { expect, it } from 'vitest';
import type { PrivateVault } from '@/domain/records/snapshot';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { type ApplyOptions, applyDeltaEntitiesToSplit } from './applyEntities';
import { buildDigestsFromSplit } from './deltaMeta';
import { buildDeltaMutations } from './deltaMutations';
import type { DeltaEntity } from './deltaProtocol';

const vault: PrivateVault = {
  ownerMemberId: 'member_anna',
  medications: [aCourse({ id: 'course_private' })],
  intakeSlots: [],
  cabinetMedicines: [],
  updatedAtEpochMs: 0,
};
const family = aSnapshot({
  cabinetMedicines: [aMedicine()],
  medications: [aCourse()],
  intakeSlots: [aSlot()],
});

function entity(entityType: string, entityId: string, payload: object | null, deleted = false): DeltaEntity {
  return { entityType, entityId, entityVersion: 7, deleted, payload: payload && { ...payload } };
}
function apply(shared: DeltaEntity[], own: DeltaEntity[] = [], options: Partial<ApplyOptions> = {}) {
  const meta = buildDigestsFromSplit(family, vault);
  const cursors = { nextSharedCursor: 20, nextPrivateCursor: 3 };
  return applyDeltaEntitiesToSplit(family, vault, shared, own, meta, { ...cursors, ...options });
}

it('lays what arrived over the family, and sends none of it back', () => {
  const { schedule: _, ...courseWithoutSchedule } = aCourse({ id: 'course_iron' });
  const unlocks = { first_intake: '2025-03-01T08:00:00.000Z' };
  const applied = apply(
    [
      entity('family_member', 'member_anna', aMember({ name: 'Ann' })),
      entity('medication', 'course_iron', { ...courseWithoutSchedule, scheduleEncoded: 'PRN|3|4' }),
      entity('cabinet_medicine', 'cab_paracetamol', null, true),
      entity('settings', 'meta', {
        spaceName: '  ',
        achievementUnlocks: unlocks,
        familySettings: { extra: 1 },
      }),
      entity('weight_record', 'weight_1', null),
    ],
    [entity('medication', 'course_private', aCourse({ id: 'course_private', name: 'Iron' }))],
  );
  expect(applied.sharedSnapshot).toMatchObject({
    spaceName: 'Home',
    members: [{ name: 'Ann' }],
    medications: [
      { id: 'course_paracetamol' },
      { schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 } },
    ],
    cabinetMedicines: [],
    // They go by a deletion of their own.
    intakeSlots: [{ medicationId: 'course_paracetamol' }],
    familySettings: { ...family.familySettings, extra: 1 },
    achievementUnlocks: unlocks,
  });
  expect(applied.privateVault.medications).toMatchObject([{ name: 'Iron' }]);
  expect(applied.deltaMeta).toMatchObject({
    sharedCursor: 20,
    privateCursor: 3,
    entityVersions: { 'shared:weight_record:weight_1': 7 },
  });
  expect(applied.tombstonedByType).toEqual(new Map([['cabinet_medicine', new Set(['cab_paracetamol'])]]));
  expect(buildDeltaMutations(applied.sharedSnapshot, applied.privateVault, [], applied.deltaMeta)).toEqual(
    [],
  );
});

it('keeps the order of what arrived: deleted after a change, a record is gone', () => {
  const item = { id: 'shop_1' };
  const deleted = entity('shopping_item', 'shop_1', item, true);
  const created = entity('shopping_item', 'shop_1', item);
  expect(apply([created, deleted]).sharedSnapshot.shoppingItems).toEqual([]);
  expect(apply([deleted, created]).sharedSnapshot.shoppingItems).toEqual([item]);
});

it('builds a half anew from what arrives', () => {
  const { sharedSnapshot, privateVault, deltaMeta } = apply(
    [entity('family_member', 'm', aMember({ id: 'm' }))],
    [],
    {
      resetShared: true,
      resetPrivate: true,
    },
  );
  expect(sharedSnapshot).toEqual(aSnapshot({ members: [aMember({ id: 'm' })] }));
  expect(privateVault).toMatchObject({ ownerMemberId: 'member_anna', medications: [] });
  expect(Object.keys(deltaMeta.entityDigests)).toEqual(['shared:family_member:m']);
});

it('sends the settings again when they were deleted there', () => {
  const { sharedSnapshot, deltaMeta, tombstonedByType } = apply([entity('settings', 'meta', null, true)]);
  expect(tombstonedByType.size).toBe(0);
  expect(buildDeltaMutations(sharedSnapshot, vault, [], deltaMeta)).toMatchObject([{ entityId: 'meta' }]);
});
