import { expect, it } from 'vitest';
import type { CareEvent } from '@/domain/records/care';
import type { Course } from '@/domain/records/course';
import { aCourse, aSlot } from '../../../../tests/fixtures/smallFamily';
import { courseBadge, eventBadge } from './petBadges';

const moment = { today: '2026-03-10', now: '12:00', locale: 'en' } as const;

it.each([
  ['2026-03-09', { tone: 'error', label: 'Overdue · Mar 9' }],
  ['2026-03-10', { tone: 'warning', label: 'Today · 18:00' }],
  ['2026-03-11', { tone: 'warning', label: 'Mar 11 · 18:00' }],
])('an event of %s', (dateIso, badge) => {
  const event: CareEvent = {
    id: 'care_1',
    type: 'VACCINATION',
    title: 'Rabies',
    memberId: 'rex',
    responsibleId: 'anna',
    dateIso,
    timeIso: '18:00',
    repeatDays: null,
    status: 'SCHEDULED',
    updatedAtEpochMs: 1,
  };
  expect(eventBadge(event, moment)).toEqual(badge);
});

const daily = (...times: string[]): Partial<Course> => ({
  schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times },
});

it.each<[string, Partial<Course>, ReturnType<typeof courseBadge>]>([
  ['later today', daily('08:00', '20:00'), { tone: 'primary', label: 'Today · 20:00' }],
  ['over for today', daily('08:00'), { tone: 'primary', label: 'Tomorrow · 08:00' }],
  ['not begun yet', { startDateIso: '2026-03-20' }, { tone: 'primary', label: 'Mar 20 · 08:00' }],
  ['paused', { status: 'PAUSED' }, { tone: 'warning', label: 'Paused' }],
  ['completed', { status: 'COMPLETED' }, { tone: 'neutral', label: 'Completed' }],
  ['as needed', { schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 } }, null],
])('a course that is %s', (_, course, badge) => {
  expect(courseBadge(aCourse(course), [], moment)).toEqual(badge);
});

it('a dose that was given ahead of its time is not announced again', () => {
  const given = aSlot({ dateIso: moment.today, scheduledTimeIso: '20:00', status: 'TAKEN' });
  expect(courseBadge(aCourse(daily('20:00')), [given], moment)?.label).toBe('Tomorrow · 20:00');
});
