/*
 * Pins how typed text becomes a weight or null, how a step moves it, and how a locale writes it.
 */
import { expect, it } from 'vitest';
import { readWeight, steppedWeight, weightText } from './typedWeight';

it.each([
  ['4,9', 4.9],
  ['4.856', 4.86],
  ['100', 100],
  ['100.01', null],
  ['0.05', 0.05],
  ['0.004', null],
  ['0', null],
  ['-3', null],
  ['', null],
  ['heavy', null],
])('"%s" is %s kg', (text, weight) => {
  expect(readWeight(text)).toBe(weight);
});

// Text without a number steps from 4.85, but '' counts as 0, so both directions end at the least
// 0.10.
it.each([
  ['4.85', '4.90', '4.80'],
  ['4,85', '4.90', '4.80'],
  ['', '0.10', '0.10'],
  ['heavy', '4.90', '4.80'],
  ['100', '100.05', '99.95'],
])('"%s" steps up to %s and down to %s', (text, up, down) => {
  expect(steppedWeight(text, 1, 'en')).toBe(up);
  expect(steppedWeight(text, -1, 'en')).toBe(down);
});

it('is written as people there type it', () => {
  expect(weightText(4.5, 'ru')).toBe('4,50');
  expect(weightText(undefined, 'en')).toBe('4.85');
});
