/*
 * Pins the rounding, writing and reading of numbers, above all at halves that binary cannot hold
 * and at negatives that round to nothing.
 */
import { expect, it } from 'vitest';
import { formatDecimalLocalized, formatNumberLocalized, readTypedNumber, roundToDecimals } from './numbers';

// 1.45 is stored just below the half and gives 1.4, while 8.345 is stored just above it and gives
// 8.35.
it.each([
  [0.125, 2, 0.13],
  [-0.125, 2, -0.13],
  [9.625, 2, 9.63],
  [1.005, 2, 1],
  [1.45, 1, 1.4],
  [8.345, 2, 8.35],
  [2.5, 0, 3],
  [1 / 3, 4, 0.3333],
])('rounds %d to %i decimals', (value, decimals, rounded) => {
  expect(roundToDecimals(value, decimals)).toBe(rounded);
});

it.each([
  [1.23456, 3, 'ru', '1,235'],
  [2.5, 1, 'en', '2.5'],
  [3.0001, 2, 'ru', '3'],
  [1.5, undefined, 'be', '1,5'],
  [-0.0001, 2, 'en', '0'],
  [1000000, 2, 'kk', '1000000'],
])('writes %d with at most %s decimals in %s', (value, maxDigits, language, text) => {
  expect(formatNumberLocalized(value, maxDigits, language)).toBe(text);
});

// -0.001 rounds to -0 first, and toFixed writes that without a sign; fixing the digits directly
// would give "-0.00".
it.each([
  [1.5, 2, 'kk', '1,50'],
  [1.005, 2, 'en', '1.00'],
  [-0.001, 2, 'en', '0.00'],
  [12, 0, 'ru', '12'],
])('writes %d with exactly %i decimals in %s', (value, digits, language, text) => {
  expect(formatDecimalLocalized(value, digits, language)).toBe(text);
});

it.each([undefined, null, 'x', Number.NaN])('writes %j, which is no number, as a dash', (value) => {
  expect([formatNumberLocalized(value as number), formatDecimalLocalized(value as number, 2)]).toEqual([
    '—',
    '—',
  ]);
});

it.each([
  ['1,5', 1.5],
  [' .5 ', 0.5],
  ['2.', 2],
  ['-3', -3],
  ['', 0],
  ['1e3', Number.NaN],
  ['1,5 mg', Number.NaN],
])('reads the typed "%s" as %d', (text, value) => {
  // toBe compares with Object.is, so NaN equals NaN here.
  expect(readTypedNumber(text)).toBe(value);
});
