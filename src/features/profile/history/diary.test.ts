import { expect, it } from 'vitest';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { aCourse, aMember, aSlot } from '../../../../tests/fixtures/smallFamily';
import { groupByDay, type PeriodKey, selectEntries, summarize } from './diary';
import { entryDetail } from './entryDetail';

const TODAY = '2026-03-10';
const anna = aMember();
const boris = aMember({ id: 'boris', name: 'Boris Kern', isCurrentUser: false, intakeVisibility: 'PRIVATE' });
const rex = aMember({
  id: 'rex',
  role: 'PET_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
  isArchived: true,
});
const courses = [
  aCourse(),
  aCourse({ id: 'needed', schedule: { kind: 'PRN', maxPerDay: 4, minIntervalHours: 4 } }),
  aCourse({ id: 'his', memberId: 'boris' }),
  aCourse({ id: 'his_shared', memberId: 'boris', visibility: 'SHARED' }),
];

function byId<Item extends Course | FamilyMember>(items: Item[]): Map<string, Item> {
  return new Map(items.map((item) => [item.id, item]));
}

function select(slots: Partial<IntakeSlot>[], period: PeriodKey = 'WEEK', memberId: string | null = null) {
  const family = { coursesById: byId(courses), membersById: byId([anna, boris, rex]), viewer: anna };
  const all = slots.map((slot) => aSlot({ dateIso: TODAY, ...slot }));
  return selectEntries(all, family, { period, today: TODAY, memberId });
}

it('shows the period newest first, and each day ends with what has no time', () => {
  const entries = select([
    { id: 'too_old', dateIso: '2026-03-03' },
    { id: 'first_day', dateIso: '2026-03-04' },
    { id: 'placeholder', medicationId: 'needed', scheduledTimeIso: null, status: 'PRN' },
    { id: 'morning' },
    { id: 'as_needed', medicationId: 'needed', scheduledTimeIso: null, status: 'TAKEN', takenAtIso: '12:30' },
    { id: 'evening', scheduledTimeIso: '20:00' },
    { id: 'tomorrow', dateIso: '2026-03-11' },
  ]);
  expect(groupByDay(entries).map((day) => [day.dateIso, ...day.entries.map(({ slot }) => slot.id)])).toEqual([
    [TODAY, 'evening', 'as_needed', 'morning', 'placeholder'],
    ['2026-03-04', 'first_day'],
  ]);
});

it('leaves out what others keep to themselves, and shows intakes whose member is gone only to who asks for them', () => {
  const slots = [
    { id: 'his', medicationId: 'his', memberId: 'boris' },
    { id: 'his_shared', medicationId: 'his_shared', memberId: 'boris' },
    { id: 'stray', memberId: 'gone' },
  ];
  const ids = (memberId: string | null) => select(slots, 'DAY', memberId).map(({ slot }) => slot.id);
  expect(ids('boris')).toEqual(['his_shared']);
  expect(ids('gone')).toEqual(['stray']);
  expect(ids('member_anna')).toEqual([]);
});

it('keeps what an archived pet was given and missed, and counts no dose that it would still get', () => {
  const ofRex = { medicationId: 'gone', memberId: 'rex' };
  const entries = select([
    { status: 'TAKEN' },
    { ...ofRex, status: 'TAKEN' },
    { ...ofRex, status: 'MISSED' },
    { ...ofRex, status: 'UPCOMING' },
    { ...ofRex, status: 'SNOOZED' },
  ]);
  expect(summarize(entries)).toMatchObject({ planned: 3, taken: 2, missed: 1 });
});

const needed = { medicationId: 'needed', scheduledTimeIso: null };

it.each<[string, Partial<IntakeSlot>[], number | null, number[]]>([
  [
    'what is still due lowers it',
    [{ status: 'TAKEN' }, { status: 'TAKEN' }, { status: 'DUE' }],
    67,
    [2, 0, 0],
  ],
  ['what was skipped too', [{ status: 'TAKEN' }, { status: 'TAKEN' }, { status: 'MISSED' }], 67, [2, 1, 0]],
  [
    'as-needed intakes do not count',
    [
      { ...needed, status: 'TAKEN' },
      { ...needed, status: 'PRN' },
      // Its course is gone; without a planned time it was taken as needed.
      { medicationId: 'gone', scheduledTimeIso: null, status: 'TAKEN' },
    ],
    null,
    [0, 0, 2],
  ],
])('adherence: %s', (_, slots, adherence, counts) => {
  const summary = summarize(select(slots));
  expect(summary.adherence).toBe(adherence);
  expect([summary.taken, summary.missed, summary.asNeeded]).toEqual(counts);
});

it.each<[Partial<IntakeSlot>, FamilyMember | undefined, string]>([
  [{ status: 'MISSED', skipReason: 'FORGOT' }, undefined, 'Reason: Forgot to take'],
  [{ status: 'MISSED' }, boris, 'Reason: not specified · Logged by: Boris'],
  [{ status: 'PRN', note: 'Headache' }, undefined, 'As needed · Headache'],
  [{ status: 'TAKEN', takenAtIso: '08:10' }, anna, 'Taken at 08:10 · Logged by: Anna'],
  [{ status: 'TAKEN', takenAtIso: null }, undefined, 'Taken'],
  [{ status: 'DUE' }, undefined, 'Scheduled'],
])('tells how an intake went: %j', (slot, markedBy, expected) => {
  expect(entryDetail(aSlot(slot), markedBy, 'en')).toBe(expected);
});
