import { expect, it } from 'vitest';
import type { CareEvent, WeightRecord } from '@/domain/records/care';
import { petCare, weightChange } from './petRecords';

const weight = (weightKg: number): WeightRecord => ({
  id: `${weightKg}`,
  memberId: 'rex',
  dateIso: '2026-03-02',
  weightKg,
  note: '',
  updatedAtEpochMs: 1,
});

it.each([
  [4.85, 4.7, '+0.15'],
  [4.7, 4.85, '-0.15'],
  [4.7, 4.7, '+0.00'],
  [4.699, 4.7, '+0.00'],
])('%d after %d is a change of %s', (latest, former, change) => {
  expect(weightChange(weight(latest), weight(former))).toBe(change);
  expect(weightChange(weight(latest), undefined)).toBeNull();
});

it('lists what is due soonest first, overdue care included, and what was done newest first', () => {
  const event = (id: string, dateIso: string, status: CareEvent['status'], memberId = 'rex'): CareEvent => ({
    id,
    type: 'DEWORMING',
    title: id,
    memberId,
    responsibleId: 'anna',
    dateIso,
    timeIso: '10:00',
    repeatDays: null,
    status,
    updatedAtEpochMs: 1,
  });
  const { upcoming, done } = petCare(
    [
      event('next', '2026-05-01', 'SCHEDULED'),
      event('first', '2025-05-01', 'DONE'),
      event('overdue', '2026-01-01', 'SCHEDULED'),
      event('last', '2025-06-01', 'DONE'),
      event('other', '2026-01-01', 'SCHEDULED', 'tom'),
    ],
    'rex',
  );
  expect([upcoming, done].map((events) => events.map(({ id }) => id))).toEqual([
    ['overdue', 'next'],
    ['last', 'first'],
  ]);
});
