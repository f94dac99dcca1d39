import { describe, expect, it } from 'vitest';
import { createEmptySnapshot } from '@/domain/records/emptySnapshot';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { aCourse, aMedicine } from '../../../tests/fixtures/smallFamily';
import {
  buildDigestsFromSplit,
  createEmptyDeltaSyncMeta,
  normalizeDeltaSyncMeta,
  resolveSafeCursorAdvance,
} from './deltaMeta';
import { deltaEntityKey, parseDeltaEntityKey } from './entityKey';
import { extractWireEntitiesFromSplit } from './wireEntities';

const medicine = aMedicine({ id: ' cab_1 ' });
const course = aCourse({
  id: 'course_1',
  memberId: 'member_self',
  schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 },
});
const shared: AppSnapshot = { ...createEmptySnapshot('Anna', 'Home'), cabinetMedicines: [medicine] };
const emptyVault: PrivateVault = {
  ownerMemberId: 'member_self',
  medications: [],
  intakeSlots: [],
  cabinetMedicines: [],
  updatedAtEpochMs: 0,
};

describe('a stored bookkeeping record', () => {
  it.each([null, undefined, 'x', [1]])('%j reads as the empty one', (stored) => {
    expect(normalizeDeltaSyncMeta(stored)).toEqual(createEmptyDeltaSyncMeta());
  });

  it('keeps what makes sense', () => {
    expect(
      normalizeDeltaSyncMeta({
        sharedCursor: 12.7,
        privateCursor: -3,
        entityVersions: { a: '4', b: -1, c: 'x', d: 0 },
        entityDigests: { a: 'digest', b: '', c: 5 },
        cabinetMetaDigests: ['digest'],
      }),
    ).toEqual({
      sharedCursor: 12,
      privateCursor: 0,
      entityVersions: { a: 4, d: 0 },
      entityDigests: { a: 'digest' },
      cabinetMetaDigests: {},
    });
    expect(normalizeDeltaSyncMeta({ sharedCursor: 'many' }).sharedCursor).toBe(0);
  });
});

describe('entity keys', () => {
  it('keep the colons of an id', () => {
    const key = deltaEntityKey('private', 'intake_slot', ' slot:8:00 ');
    expect(key).toBe('private:intake_slot:slot:8:00');
    expect(parseDeltaEntityKey(key)).toEqual({
      vaultKind: 'private',
      entityType: 'intake_slot',
      entityId: 'slot:8:00',
    });
  });

  it.each([
    '',
    ':medication:1',
    'shared::1',
    'shared:medication:',
    'shared:medication',
    'other:medication:1',
  ])('%j is none', (key) => expect(parseDeltaEntityKey(key)).toBeNull());
});

describe('the records that synchronise one by one', () => {
  it('are those of both halves, with settings where there is something to set', () => {
    const vault = { ...emptyVault, medications: [course] };
    const entities = extractWireEntitiesFromSplit(
      {
        ...shared,
        shoppingItems: [
          {
            ...medicine,
            id: '  ',
            packCount: 1,
            memberIds: [],
            reason: 'MANUAL',
            isPurchased: false,
            isTransferred: false,
          },
        ],
      },
      vault,
    );
    expect([...entities.keys()]).toEqual([
      'shared:family_member:member_self',
      'shared:cabinet_medicine:cab_1',
      'shared:settings:meta',
      'private:medication:course_1',
      'private:settings:meta',
    ]);
    expect(entities.get('private:medication:course_1')?.payload).toEqual({
      ...course,
      scheduleEncoded: 'PRN|3|4',
    });
    expect(extractWireEntitiesFromSplit(shared, emptyVault).has('private:settings:meta')).toBe(false);
  });

  it('are agreed on after a full exchange, which forgets the digests of deleted ones', () => {
    const before = {
      ...createEmptyDeltaSyncMeta(),
      sharedCursor: 7,
      entityVersions: { 'shared:medication:gone': 3 },
      entityDigests: { 'shared:medication:gone': 'digest' },
    };
    const after = buildDigestsFromSplit(shared, emptyVault, before);
    expect(after).toMatchObject({ sharedCursor: 7, entityVersions: before.entityVersions });
    expect(Object.keys(after.entityDigests)).toEqual([
      'shared:family_member:member_self',
      'shared:cabinet_medicine:cab_1',
      'shared:settings:meta',
    ]);
    expect(Object.keys(after.cabinetMetaDigests)).toEqual(['shared:cabinet_medicine:cab_1']);
  });
});

describe('a cursor after a push', () => {
  it.each([
    { old: 10, next: 13, own: [11, 12, 13], cursor: 13, needsPull: false },
    { old: 10, next: 13, own: [11, 13], cursor: 10, needsPull: true },
    { old: 10, next: 12, own: [10, 11], cursor: 10, needsPull: true },
    { old: 10, next: 10, own: [], cursor: 10, needsPull: false },
    { old: 10, next: 8, own: [8], cursor: 10, needsPull: false },
  ])('$old to $next with $own', ({ old, next, own, cursor, needsPull }) => {
    expect(resolveSafeCursorAdvance(old, next, new Set(own))).toEqual({ cursor, needsPull });
  });
});
