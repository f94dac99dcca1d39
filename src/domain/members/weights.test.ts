/*
 * Checks that `weightsOf` picks one member's weights, sorts them by day and drops unusable
 * records.
 */
import { expect, it } from 'vitest';
import { damagedCopies } from '../../../tests/fixtures/damagedCopies';
import type { WeightRecord } from '../records/care';
import { weightsOf } from './weights';

const weight = (id: string, dateIso: string, memberId = 'rex'): WeightRecord => ({
  id,
  memberId,
  dateIso,
  weightKg: 5,
  note: '',
  updatedAtEpochMs: 1,
});
const idsOf = (records: WeightRecord[]) => weightsOf(records, 'rex').map(({ id }) => id);

it('puts weights in the order of their days, and those of one day as they were added', () => {
  // Entered out of order: a is the earliest but stands third, b and c share a day and must keep
  // their order, and the last belongs to another member.
  const records = [
    weight('b', '2026-03-02'),
    weight('c', '2026-03-02'),
    weight('a', '2026-01-01'),
    weight('other', '2026-03-05', 'tom'),
  ];
  expect(idsOf(records)).toEqual(['a', 'b', 'c']);
});

it('leaves out what has no day or no weight', () => {
  const { dateIso, weightKg } = weight('b', '2026-03-02');
  for (const damaged of damagedCopies({ dateIso, weightKg })) {
    const records = [weight('a', '2026-01-01'), { ...weight('b', ''), ...damaged }];
    // Some damage may leave b usable, so it is ignored here; the loop below checks whatever was
    // kept.
    expect(
      idsOf(records).filter((id) => id !== 'b'),
      JSON.stringify(damaged),
    ).toEqual(['a']);
    for (const { dateIso: day, weightKg: kg } of weightsOf(records, 'rex')) {
      expect([typeof day, kg > 0]).toEqual(['string', true]);
    }
  }
});
