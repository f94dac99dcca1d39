/*
 * Checks which weights are chosen for the chart and where they then land in it. The expected
 * numbers follow from the chart's constants: a plot 130 high above a baseline at 148, between x 36
 * and 322.
 */
import { expect, it } from 'vitest';
import type { WeightRecord } from '@/domain/records/care';
import { chartShape, readableDates } from './chartShape';
import { shownWeights } from './shownWeights';

const taken = (...dates: string[]): WeightRecord[] =>
  dates.map((dateIso) => ({
    id: dateIso,
    memberId: 'rex',
    dateIso,
    weightKg: 5,
    note: '',
    updatedAtEpochMs: 1,
  }));

const OLD = ['2020-01-01', '2020-02-01', '2020-03-01'];

// The last number says how many of the newest dates must remain. Three months before 31 May 2028
// would be 31 February, which rolls over to 2 March, so 1 March drops out.
it.each([
  ['two that are old', OLD.slice(0, 2), 3, '2026-03-10', 2],
  ['only old ones', OLD, 3, '2026-03-10', 3],
  ['three months', [...OLD, '2025-12-09', '2025-12-10', '2026-03-10'], 3, '2026-03-10', 2],
  ['a year', [...OLD, '2025-03-09', '2025-03-10'], 12, '2026-03-10', 1],
  ['three months before 31 May', [...OLD, '2026-03-02', '2026-03-03'], 3, '2026-05-31', 1],
  ['the same in a leap year', [...OLD, '2028-03-01', '2028-03-02'], 3, '2028-05-31', 1],
])('shows of %s', (_, dates, months, today, count) => {
  expect(shownWeights(taken(...dates), months, today)).toEqual(taken(...dates.slice(-count)));
});

it('puts weights at equal distances, the highest at the top and the lowest at the baseline', () => {
  const { points, band } = chartShape([4.3, 5.3, 4.8], {});
  expect(points.map(({ x }) => x)).toEqual([36, 179, 322]);
  // From 4 to 5.6 kg.
  expect(points.map(({ y }) => Math.round(y))).toEqual([124, 42, 83]);
  expect(band).toBeNull();
  expect(chartShape([], {}).points).toEqual([]);
});

// The range runs from 0, not -0.2, to 0.4 and is widened to 0.5, so y is 148 - 0.1 / 0.5 * 130 =
// 122.
it('spreads a single small weight over half a kilogram', () => {
  expect(chartShape([0.1], {}).points).toEqual([{ x: 179, y: 122 }]);
});

it('draws the targets only where there are both, but makes room for one', () => {
  const both = chartShape([5], { min: 4, max: 5.5 });
  expect(both.band).toMatchObject({ top: expect.closeTo(148 - (1.8 / 2.1) * 130) });
  expect(both.band?.height).toBeCloseTo((1.5 / 2.1) * 130);
  expect(chartShape([5], { min: 6, max: 4 }).band?.height).toBe(8);

  // The one target lowers the range's start from 4.7 to 3.7, which lifts the point from 83 to
  // about 42.
  const onlyLeast = chartShape([5], { min: 4 });
  expect(onlyLeast.band).toBeNull();
  expect(onlyLeast.points[0].y).toBeLessThan(chartShape([5], {}).points[0].y);
});

it('leaves out dates that would run into one another, never the newest', () => {
  expect(readableDates(5, 42)).toEqual([true, true, true, true, true]);
  // Twelve points stand 26 apart, so a label of 42 needs every second one, counted back from the
  // newest.
  expect(readableDates(12, 42)).toEqual(Array.from({ length: 12 }, (_, index) => index % 2 === 1));
  expect(readableDates(1, 42)).toEqual([true]);
});
