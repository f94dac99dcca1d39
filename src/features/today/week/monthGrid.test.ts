import { describe, expect, it, test } from 'vitest';
import { listMonthDays, monthOf, shiftMonth } from './monthGrid';

describe('listMonthDays', () => {
  it.each([
    { month: 'February 2028, a leap year', cursor: { year: 2028, month: 2 }, empty: 1, days: 29 },
    { month: 'February 2027, on a Monday', cursor: { year: 2027, month: 2 }, empty: 0, days: 28 },
    { month: 'March 2026, on a Sunday', cursor: { year: 2026, month: 3 }, empty: 6, days: 31 },
    { month: 'December 2026', cursor: { year: 2026, month: 12 }, empty: 1, days: 31 },
    { month: 'February 2100, no leap year', cursor: { year: 2100, month: 2 }, empty: 0, days: 28 },
  ])('begins weeks on Monday: $month', ({ cursor, empty, days }) => {
    const cells = listMonthDays(cursor);
    expect(cells.slice(0, empty)).toEqual(Array(empty).fill(null));
    const dates = cells.slice(empty);
    const prefix = `${cursor.year}-${String(cursor.month).padStart(2, '0')}-`;
    expect(dates).toEqual(
      Array.from({ length: days }, (_, index) => `${prefix}${String(index + 1).padStart(2, '0')}`),
    );
  });
});

test('months run on into the next and the former year', () => {
  expect(shiftMonth({ year: 2026, month: 12 }, 1)).toEqual({ year: 2027, month: 1 });
  expect(shiftMonth({ year: 2026, month: 1 }, -1)).toEqual({ year: 2025, month: 12 });
  expect(shiftMonth({ year: 2026, month: 5 }, 1)).toEqual({ year: 2026, month: 6 });
});

test('an unreadable date shows a month all the same', () => {
  expect(monthOf('2031-12-09')).toEqual({ year: 2031, month: 12 });
  expect(monthOf('')).toEqual({ year: 2026, month: 1 });
});
