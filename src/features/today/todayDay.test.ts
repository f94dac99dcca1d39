import { describe, expect, it } from 'vitest';
import { calculateDayProgress } from '@/domain/intakes/dayProgress';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { aCourse, aMember, aSlot } from '../../../tests/fixtures/smallFamily';
import {
  findInspectedSlot,
  findNextSlot,
  groupDaySlots,
  listDayCareEvents,
  listDaySlots,
  listNearSlots,
  listPrnCourses,
} from './todayDay';

const TODAY = '2025-03-05';
const anna = aMember({ id: 'anna' });
const peter = aMember({ id: 'peter', role: 'HELPER' });
const byId = <Item extends { id: string }>(items: Item[]) => new Map(items.map((item) => [item.id, item]));

interface Family {
  slots: IntakeSlot[];
  courses?: Course[];
  shown?: string[];
  viewer?: FamilyMember;
}

function daySlots({ slots, courses = [aCourse({ id: 'course' })], shown = ['anna'], viewer = anna }: Family) {
  return listDaySlots(slots, TODAY, {
    currentUser: viewer,
    shownMemberIds: new Set(shown),
    medsById: byId(courses),
    membersById: byId([anna, peter]),
  }).map((slot) => slot.id);
}

function slot(id: string, overrides: Partial<IntakeSlot> = {}) {
  return aSlot({ id, medicationId: 'course', memberId: 'anna', dateIso: TODAY, ...overrides });
}

it.each([
  ['2025-03-03', '2025-03-03', false],
  ['2025-03-03', '2025-03-04', true],
  ['2025-03-08', '2025-03-08', true],
  ['2025-03-09', '2025-03-09', false],
])('as needed from the 4th to the 8th: a dose of %s, entered on %s: %s', (dateIso, today, isOffered) => {
  const course = aCourse({
    memberId: 'anna',
    schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 6 },
    startDateIso: '2025-03-04',
    endDateIso: '2025-03-08',
  });
  const audience = {
    currentUser: anna,
    shownMemberIds: new Set(['anna']),
    medsById: byId([course]),
    membersById: byId([anna]),
  };
  expect(listPrnCourses([course], dateIso, today, audience)).toEqual(isOffered ? [course] : []);
});

describe('the intakes of a day', () => {
  it('stand in the order of their times, moved ones on the day and at the time that they were moved to', () => {
    const slots = [
      slot('untimed', { scheduledTimeIso: null, status: 'TAKEN' }),
      slot('late', { scheduledTimeIso: '21:00' }),
      slot('second at eight'),
      slot('third at eight'),
      slot('moved away', { oneTimeOverrideDateIso: '2025-03-06' }),
      slot('moved here', {
        dateIso: '2025-03-04',
        oneTimeOverrideDateIso: TODAY,
        oneTimeOverrideTimeIso: '07:00',
      }),
      slot('of another member', { memberId: 'peter' }),
    ];
    expect(daySlots({ slots })).toEqual([
      'moved here',
      'second at eight',
      'third at eight',
      'late',
      'untimed',
    ]);
  });

  it.each<[string, Partial<Course> | null, Partial<IntakeSlot>, boolean]>([
    ['open, its course running', {}, { status: 'SNOOZED' }, true],
    ['open, its course paused', { status: 'PAUSED' }, { status: 'DUE' }, false],
    ['taken, its course ended', { status: 'COMPLETED' }, { status: 'TAKEN' }, true],
    ['open, its course deleted', null, { status: 'UPCOMING' }, false],
    ['missed, its course deleted', null, { status: 'MISSED' }, true],
    ["another's, kept private", { memberId: 'peter', visibility: 'PRIVATE' }, { memberId: 'peter' }, false],
    ["one's own, kept private", { memberId: 'anna', visibility: 'PRIVATE' }, {}, true],
  ])('%s', (_case, course, overrides, isListed) => {
    const courses = course ? [aCourse({ id: 'course', memberId: 'anna', ...course })] : [];
    expect(daySlots({ slots: [slot('slot', overrides)], courses, shown: ['anna', 'peter'] })).toEqual(
      isListed ? ['slot'] : [],
    );
  });

  it('fall into sections at noon and at six, those without a time into none', () => {
    const times = ['05:30', '11:59', '12:00', '17:59', '18:00', '23:30'];
    const slots = [
      ...times.map((time) => slot(time, { scheduledTimeIso: time })),
      slot('moved', { scheduledTimeIso: '08:00', oneTimeOverrideTimeIso: '12:30' }),
      slot('untimed', { scheduledTimeIso: null, status: 'TAKEN' }),
    ];
    const { morning, afternoon, evening } = groupDaySlots(slots);
    expect([morning, afternoon, evening].map((section) => section.map(({ id }) => id))).toEqual([
      ['05:30', '11:59'],
      ['12:00', '17:59', 'moved'],
      ['18:00', '23:30'],
    ]);
  });
});

it('the screen looks at the week and at the day of as-needed intakes, also in an app left open for weeks', () => {
  const dates = ['2025-03-02', '2025-03-03', '2025-03-09', '2025-03-10', '2025-03-19', '2025-03-20'];
  const slots = [
    ...dates.map((dateIso) => slot(dateIso, { dateIso })),
    slot('moved into the week', { dateIso: '2025-01-01', oneTimeOverrideDateIso: '2025-03-04' }),
  ];
  expect(listNearSlots(slots, TODAY, '2025-03-20').map(({ id }) => id)).toEqual([
    '2025-03-03',
    '2025-03-09',
    '2025-03-19',
    '2025-03-20',
    'moved into the week',
  ]);
});

it.each<[string, string, IntakeSlot[], string | null]>([
  [
    'today the earliest that is open',
    TODAY,
    [slot('taken', { status: 'TAKEN' }), slot('due', { status: 'DUE' })],
    'due',
  ],
  [
    'on a past day an overdue one, when none is planned',
    '2025-03-06',
    [slot('due', { status: 'DUE' })],
    'due',
  ],
  ['none when all is done', TODAY, [slot('missed', { status: 'MISSED' })], null],
])('the next intake is %s', (_case, today, slots, expected) => {
  const progress = calculateDayProgress(slots, byId([aCourse({ id: 'course' })]), '09:00', TODAY, today);
  expect(findNextSlot(slots, progress)?.id ?? null).toBe(expected);
});

it('the inspector keeps the chosen intake while the day has it, then shows the next one', () => {
  const [first, next] = [slot('first'), slot('next')];
  expect(findInspectedSlot('first', [first, next], next)).toBe(first);
  expect(findInspectedSlot('of yesterday', [first, next], next)).toBe(next);
  expect(findInspectedSlot(null, [first], null)).toBe(first);
  expect(findInspectedSlot(null, [], null)).toBeNull();
});

describe('care events', () => {
  const event = (title: string, overrides: Partial<CareEvent> = {}): CareEvent => ({
    id: title,
    title,
    type: 'LAB_TEST',
    memberId: 'anna',
    responsibleId: 'anna',
    dateIso: TODAY,
    timeIso: '10:00',
    repeatDays: null,
    status: 'SCHEDULED',
    updatedAtEpochMs: 0,
    ...overrides,
  });
  const events = [
    event('done', { status: 'DONE', timeIso: '07:00' }),
    event('at ten'),
    event('at nine', { timeIso: '09:00' }),
    event('overdue', { dateIso: '2025-02-25' }),
    event('done last week', { dateIso: '2025-02-25', status: 'DONE' }),
    event("another's", { memberId: 'peter' }),
  ];
  const listed = (dateIso: string) =>
    listDayCareEvents(events, dateIso, TODAY, new Set(['anna'])).map(({ title }) => title);

  it('gather on today until they are done, and stay on their own day', () => {
    expect(listed(TODAY)).toEqual(['overdue', 'at nine', 'at ten', 'done']);
    expect(listed('2025-02-25')).toEqual(['overdue', 'done last week']);
    expect(listed('2025-03-06')).toEqual([]);
  });
});
