import { describe, expect, it } from 'vitest';
import type { SyncEntityType } from '@/domain/records/enumerations';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { deduplicateScheduledSlots } from './intakeSlots';
import { mergeAppSnapshots } from './mergeAppSnapshots';
import type { PendingMutation } from './pendingEdits';

const slotId = aSlot().id;
const due = aSlot({ status: 'DUE' });
const taken = aSlot({ status: 'TAKEN' });

function pending(entityType: SyncEntityType, entityId: string, ...operations: string[]): PendingMutation[] {
  return operations.map((operation) => ({ entityType, entityId, operation }));
}

/** A family with the course, its medicine and the slots, if any. */
function withSlots(...intakeSlots: AppSnapshot['intakeSlots']): AppSnapshot {
  return aSnapshot({ medications: [aCourse()], cabinetMedicines: [aMedicine()], intakeSlots });
}

describe('an intake', () => {
  it.each([
    ['taken there stays so', due, taken, [], 'TAKEN', 30],
    ['taken here is deducted there', taken, due, [], 'TAKEN', 29],
    ['marked here is deducted there', taken, due, ['MARK_TAKEN'], 'TAKEN', 29],
    ['known as taken by both is deducted once', taken, taken, ['MARK_TAKEN'], 'TAKEN', 30],
    ['taken back here returns its units', due, taken, ['UNDO_TAKEN'], 'DUE', 31],
    [
      'taken back and marked again is taken',
      taken,
      due,
      ['MARK_TAKEN', 'UNDO_TAKEN', 'MARK_TAKEN'],
      'TAKEN',
      29,
    ],
    ['marked and taken back is open', due, due, ['MARK_TAKEN', 'UNDO_TAKEN'], 'DUE', 30],
    ['skipped here, taken there is taken', aSlot({ status: 'MISSED' }), taken, ['SKIP'], 'TAKEN', 30],
    ['skipped here is skipped', aSlot({ status: 'MISSED' }), due, ['SKIP'], 'MISSED', 30],
    [
      'taken back there since stays open',
      { ...taken, updatedAtEpochMs: 1 },
      { ...due, updatedAtEpochMs: 2 },
      [],
      'DUE',
      30,
    ],
  ] as const)('%s', (_title, ours, theirs, operations, status, remainingUnits) => {
    const edits = pending('intake_slot', slotId, ...operations);
    const merged = mergeAppSnapshots(withSlots(ours), withSlots(theirs), edits);
    expect(merged.intakeSlots).toMatchObject([{ status }]);
    expect(merged.cabinetMedicines).toMatchObject([{ remainingUnits }]);
  });

  it('that only this device has is deducted when it was marked', () => {
    const marked = pending('intake_slot', slotId, 'MARK_TAKEN');
    expect(mergeAppSnapshots(withSlots(taken), withSlots(), marked).cabinetMedicines[0].remainingUnits).toBe(
      29,
    );
    expect(mergeAppSnapshots(withSlots(taken), withSlots(), []).cabinetMedicines[0].remainingUnits).toBe(30);
  });

  it('leaves the stock of a medicine that was edited here', () => {
    const local = { ...withSlots(taken), cabinetMedicines: [aMedicine({ remainingUnits: 7 })] };
    const edits = [
      ...pending('intake_slot', slotId, 'MARK_TAKEN'),
      ...pending('cabinet_medicine', 'cab_paracetamol', 'UPDATE_BATCH'),
    ];
    expect(mergeAppSnapshots(local, withSlots(due), edits).cabinetMedicines[0].remainingUnits).toBe(7);
  });

  it('deleted there goes, unless it was changed here', () => {
    const tombstones = new Map([['intake_slot', new Set([slotId])]]);
    const edits = pending('intake_slot', slotId, 'MARK_TAKEN');
    expect(mergeAppSnapshots(withSlots(taken), withSlots(), [], tombstones).intakeSlots).toEqual([]);
    expect(mergeAppSnapshots(withSlots(taken), withSlots(), edits, tombstones).intakeSlots).toEqual([taken]);
  });

  it('has one slot for each planned moment: the one of which more is known', () => {
    const other = { ...taken, id: 'slot_other' };
    const evening = aSlot({ scheduledTimeIso: '20:00' });
    const prn = [aSlot({ id: 'a', status: 'PRN' }), aSlot({ id: 'b', scheduledTimeIso: null })];
    expect(deduplicateScheduledSlots([due, evening, other, ...prn])).toEqual([other, evening, ...prn]);
    expect(deduplicateScheduledSlots([taken, other])).toEqual([taken]);
  });
});

describe('a course', () => {
  const later = aSlot({ dateIso: '2025-03-04' });

  it('that was stopped here gets no new open intakes', () => {
    const server = withSlots(later, aSlot({ dateIso: '2025-03-02', status: 'TAKEN' }));
    const edits = pending('medication', 'course_paracetamol', 'STATUS_PAUSED');
    expect(mergeAppSnapshots(withSlots(due), server, edits).intakeSlots).toEqual([
      server.intakeSlots[1],
      due,
    ]);
  });

  it('that was edited here does not get an intake back that was moved from a former time', () => {
    const moved = aSlot({ status: 'SNOOZED', oneTimeOverrideTimeIso: '10:00' });
    const edited = withSlots(aSlot({ scheduledTimeIso: '09:00' }));
    const edits = pending('medication', 'course_paracetamol', 'UPDATE');
    expect(mergeAppSnapshots(edited, withSlots(moved), edits).intakeSlots).toEqual(edited.intakeSlots);
  });

  it('that was deleted here is gone with its intakes and its place among the consumers', () => {
    const consumer = { courseId: 'course_paracetamol', memberId: 'm', dailyConsumption: 1, isPrn: false };
    const activeConsumers = [{ ...consumer, updatedAtEpochMs: 1 }];
    const server = { ...withSlots(later), cabinetMedicines: [aMedicine({ activeConsumers })] };
    const edits = pending('medication', 'course_paracetamol', 'DELETE');
    expect(mergeAppSnapshots(withSlots(due), server, edits)).toMatchObject({
      medications: [],
      intakeSlots: [],
      cabinetMedicines: [{ activeConsumers: [] }],
    });
  });
});

it('takes the later of two consumers, and the one here of two equal ones', () => {
  const consumers = (...times: number[]) => [
    aMedicine({
      activeConsumers: times.map((updatedAtEpochMs, index) => ({
        courseId: `course_${index}`,
        memberId: 'm',
        dailyConsumption: updatedAtEpochMs,
        isPrn: times.length > 2,
        updatedAtEpochMs,
      })),
    }),
  ];
  const merged = mergeAppSnapshots(
    aSnapshot({ cabinetMedicines: consumers(5, 5, 5) }),
    aSnapshot({ cabinetMedicines: consumers(6, 5) }),
    [],
  );
  expect(merged.cabinetMedicines[0].activeConsumers).toMatchObject([
    { courseId: 'course_0', isPrn: false },
    { courseId: 'course_1', isPrn: true },
    { courseId: 'course_2' },
  ]);
});

it('keeps one member for each account, and this device its own user', () => {
  const ben = aMember({ id: 'member_ben', accountUserId: 'user_ben', isCurrentUser: false });
  const local = aSnapshot({
    members: [aMember({ accountUserId: 'user_anna', updatedAtEpochMs: 2 }), { ...ben, id: 'member_ben_2' }],
  });
  const server = aSnapshot({
    members: [
      { ...ben, isCurrentUser: true },
      aMember({ name: 'Old name', updatedAtEpochMs: 1, isCurrentUser: false }),
    ],
  });
  expect(mergeAppSnapshots(local, server, []).members).toMatchObject([
    { id: 'member_ben', isCurrentUser: false },
    { id: 'member_anna', name: 'Anna', accountUserId: 'user_anna', isCurrentUser: true },
  ]);
});

describe('of two versions of a record', () => {
  const familyWith = (note: string, updatedAtEpochMs: number) => {
    const record = { id: 'weight_1', memberId: 'member_anna', dateIso: '2025-03-03', weightKg: 4 };
    return aSnapshot({ weightRecords: [{ ...record, note, updatedAtEpochMs }] });
  };

  it.each([
    ['the later here', 2, 1, [], 'here'],
    ['the one there, both being of one time', 1, 1, [], 'there'],
    ['the one there, when it has no time', 1, 0, [], 'there'],
    ['the one changed here', 1, 2, ['CREATE'], 'here'],
  ])('counts %s', (_title, ours, theirs, operations, note) => {
    const edits = pending('weight_record', 'weight_1', ...operations);
    const merged = mergeAppSnapshots(familyWith('here', ours), familyWith('there', theirs), edits);
    expect(merged.weightRecords).toMatchObject([{ note }]);
  });
});

it('leaves the device its own settings, and takes the family its own', () => {
  const ours = aSnapshot({ themeMode: 'DARK', spaceName: 'Here', lastActiveDateIso: '2025-03-05' });
  const theirs = aSnapshot({ themeMode: 'LIGHT', language: 'RU', spaceName: 'There' });
  const merged = mergeAppSnapshots(ours, theirs, []);
  expect(merged).toMatchObject({
    themeMode: 'DARK',
    language: 'EN',
    spaceName: 'There',
    lastActiveDateIso: '2025-03-05',
  });
  const renamed = pending('settings', 'space_name', 'UPDATE');
  expect(mergeAppSnapshots(ours, theirs, renamed).spaceName).toBe('Here');
  expect(mergeAppSnapshots(ours, { ...theirs, spaceName: '' }, []).spaceName).toBe('Here');
});
