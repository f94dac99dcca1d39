import { expect, it, test } from 'vitest';
import { aCourse, aMember, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import type { CareEvent } from '../records/care';
import { computeFamilyOrvane, isSlotOverdueNow } from './familyCare';

const YESTERDAY = '2025-03-02';
const TOMORROW = '2025-03-04';

const anna = aMember();
const boris = aMember({ id: 'boris', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
const child = aMember({ id: 'child', role: 'CHILD_NO_DEVICE', hasOwnDevice: false, isCurrentUser: false });

test.each([
  ['at 08:14', aSlot(), '08:14', false],
  ['at 08:15', aSlot(), '08:15', true],
  ['at 23:59 when taken', aSlot({ status: 'TAKEN' }), '23:59', false],
  ['at 23:59 as needed', aSlot({ status: 'PRN' }), '23:59', false],
  ['at 23:59 without a time', aSlot({ scheduledTimeIso: null }), '23:59', false],
  ['at 09:00 when moved to 10:00', aSlot({ oneTimeOverrideTimeIso: '10:00' }), '09:00', false],
  ['at 00:00 from yesterday', aSlot({ dateIso: YESTERDAY }), '00:00', true],
  ['at 23:59 when moved to tomorrow', aSlot({ oneTimeOverrideDateIso: TOMORROW }), '23:59', false],
])('the intake of 08:00, %s', (_when, slot, time, isOverdue) => {
  const [hour = 0, minute = 0] = time.split(':').map(Number);
  expect(isSlotOverdueNow(slot, FIRST_DAY, hour * 60 + minute)).toBe(isOverdue);
});

it('sums up the day, and names who needs attention', () => {
  const snapshot = aSnapshot({
    members: [anna, boris, child, { ...boris, id: 'gone', isArchived: true }],
    medications: [
      aCourse({ id: 'a' }),
      aCourse({ id: 'b', memberId: 'boris', name: 'Ibuprofen' }),
      aCourse({ id: 'secret', memberId: 'boris', visibility: 'PRIVATE' }),
    ],
    intakeSlots: [
      aSlot({ medicationId: 'a', status: 'TAKEN' }),
      aSlot({ medicationId: 'a', scheduledTimeIso: '20:00' }),
      aSlot({ medicationId: 'a', status: 'PRN', scheduledTimeIso: null }),
      aSlot({ medicationId: 'a', dateIso: TOMORROW }),
      aSlot({ medicationId: 'b', memberId: 'boris', dateIso: YESTERDAY, oneTimeOverrideDateIso: FIRST_DAY }),
      aSlot({ medicationId: 'b', memberId: 'boris', status: 'MISSED' }),
      aSlot({ medicationId: 'b', memberId: 'boris', status: 'DUE', scheduledTimeIso: '09:00' }),
      aSlot({ medicationId: 'secret', memberId: 'boris', status: 'MISSED' }),
      aSlot({ medicationId: 'deleted', memberId: 'child', status: 'MISSED' }),
      aSlot({ medicationId: 'a', memberId: 'gone', status: 'MISSED' }),
    ],
  });
  const summary = computeFamilyOrvane(snapshot, anna, FIRST_DAY, '12:00');
  expect(summary).toMatchObject({
    totalSlotsToday: 6,
    takenSlotsToday: 1,
    remainingSlotsToday: 3,
    overdueSlotsToday: 4,
    progressRatio: 1 / 6,
    memberStatsById: {
      member_anna: { total: 2, taken: 1, remaining: 1, overdue: 0, missed: 0 },
      boris: { total: 3, taken: 0, remaining: 2, overdue: 2, missed: 1 },
      child: { total: 1, taken: 0, remaining: 0, overdue: 0, missed: 1 },
    },
  });
  expect(Object.keys(summary.memberStatsById)).toHaveLength(3);
  expect(summary.attentionItems).toEqual([
    {
      member: boris,
      overdueCount: 2,
      missedCount: 1,
      slotId: 'slot_b_2025-03-02_0800',
      medicationName: 'Ibuprofen',
      scheduledTime: '08:00',
      canNudge: true,
    },
    expect.objectContaining({ member: child, medicationName: 'Medication', canNudge: false }),
  ]);
});

it('finds nothing to do on an empty day', () => {
  expect(computeFamilyOrvane(aSnapshot(), anna, FIRST_DAY)).toMatchObject({
    totalSlotsToday: 0,
    progressRatio: 1,
    attentionItems: [],
    upcomingCareEvents: [],
  });
});

it('lists the five next care events of the coming week that the viewer may know of', () => {
  const event = (title: string, dateIso: string, overrides: Partial<CareEvent> = {}): CareEvent => ({
    id: title,
    type: 'DOCTOR_VISIT',
    title,
    memberId: 'pet',
    responsibleId: 'member_anna',
    dateIso,
    timeIso: '10:00',
    repeatDays: null,
    status: 'SCHEDULED',
    updatedAtEpochMs: 0,
    ...overrides,
  });
  const snapshot = aSnapshot({
    members: [
      anna,
      aMember({ id: 'pet', role: 'PET_NO_DEVICE', hasOwnDevice: false }),
      aMember({ id: 'hidden', role: 'HELPER', intakeVisibility: 'PRIVATE' }),
    ],
    careEvents: [
      event('in a week', '2025-03-10'),
      event('in eight days', '2025-03-11'),
      event('tomorrow', TOMORROW),
      event('today', FIRST_DAY),
      event('early today', FIRST_DAY, { timeIso: '09:00' }),
      event('done', FIRST_DAY, { status: 'DONE' }),
      event('yesterday', YESTERDAY),
      event('private', FIRST_DAY, { memberId: 'hidden' }),
    ],
  });
  const titles = (careEvents: CareEvent[]) =>
    computeFamilyOrvane({ ...snapshot, careEvents }, anna, FIRST_DAY, '12:00').upcomingCareEvents.map(
      (entry) => `${entry.event.title} ${entry.isToday} ${entry.isTomorrow}`,
    );
  expect(titles(snapshot.careEvents)).toEqual([
    'early today true false',
    'today true false',
    'tomorrow false true',
    'in a week false false',
  ]);
  const more = [event('a', '2025-03-05'), event('b', '2025-03-06')];
  expect(titles([...snapshot.careEvents, ...more])).toHaveLength(5);
});
