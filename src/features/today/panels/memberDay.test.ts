import { expect, it } from 'vitest';
import type { IntakeSlot } from '@/domain/records/course';
import { aCourse, aMember, aSlot, FIRST_DAY } from '../../../../tests/fixtures/smallFamily';
import { type MemberDay, slotsOnDate, summarizeMemberDay } from './memberDay';

const anna = aMember({ id: 'anna' });
const boris = aMember({ id: 'boris', role: 'HELPER', isCurrentUser: false });

const slotAt = (time: string, fields: Partial<IntakeSlot>) =>
  aSlot({ memberId: 'boris', medicationId: 'course', scheduledTimeIso: time, ...fields });

interface Case {
  day: string;
  slots: IntakeSlot[];
  summary: MemberDay;
}

it.each<Case>([
  {
    day: 'something was missed',
    slots: [slotAt('08:00', { status: 'TAKEN' }), slotAt('09:00', { status: 'MISSED' })],
    summary: { kind: 'missed', count: 1 },
  },
  {
    day: 'all is taken, also as needed',
    slots: [
      slotAt('08:00', { status: 'TAKEN' }),
      slotAt('09:00', { status: 'TAKEN', scheduledTimeIso: null }),
    ],
    summary: { kind: 'allTaken', taken: 2, total: 2 },
  },
  {
    day: 'two are still to come',
    slots: [slotAt('08:00', { status: 'TAKEN' }), slotAt('21:00', {}), slotAt('13:00', { status: 'DUE' })],
    summary: { kind: 'next', time: '13:00' },
  },
  {
    day: 'the only open one was put off',
    slots: [slotAt('08:00', { status: 'TAKEN' }), slotAt('21:00', { status: 'SNOOZED' })],
    summary: { kind: 'figures', taken: 1, total: 2 },
  },
  {
    day: 'nothing of it is on this date',
    slots: [
      slotAt('08:00', { status: 'MISSED', oneTimeOverrideDateIso: '2025-03-04' }),
      slotAt('09:00', { status: 'MISSED', memberId: 'anna' }),
    ],
    summary: { kind: 'figures', taken: 0, total: 0 },
  },
])("sums up a member's day: $day", ({ slots, summary }) => {
  const course = aCourse({ id: 'course', memberId: 'boris' });
  const view = { currentUser: anna, medications: [course], medsById: new Map([[course.id, course]]) };
  expect(summarizeMemberDay(boris, slotsOnDate(slots, FIRST_DAY), view)).toEqual(summary);
});

it('counts only the shared courses of a member who keeps his intakes to himself', () => {
  const reserved = aMember({ ...boris, intakeVisibility: 'PRIVATE' });
  const own = aCourse({ id: 'own', memberId: 'boris' });
  const shared = aCourse({ id: 'shared', memberId: 'boris', visibility: 'SHARED' });
  const slots = [
    slotAt('08:00', { medicationId: 'own', status: 'MISSED' }),
    slotAt('09:00', { medicationId: 'shared', status: 'TAKEN' }),
  ];
  const summaryWith = (...courses: (typeof own)[]) =>
    summarizeMemberDay(reserved, slots, {
      currentUser: anna,
      medications: courses,
      medsById: new Map(courses.map((course) => [course.id, course])),
    });
  expect(summaryWith(own)).toEqual({ kind: 'private' });
  expect(summaryWith(own, shared)).toEqual({ kind: 'allTaken', taken: 1, total: 1 });
});
