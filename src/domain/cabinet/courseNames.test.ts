import { expect, test } from 'vitest';
import { aMedicine } from '../../../tests/fixtures/smallFamily';
import { areOtherStrengths, unmistakableName } from './courseNames';

const EUTHYROX = { name: 'Euthyrox', strengthText: '50 mcg' };
test.each([
  [EUTHYROX, { name: 'Euthyrox', strengthText: '75 mcg' }, 'Euthyrox 50 mcg'],
  [EUTHYROX, { name: 'Euthyrox 75 mcg' }, 'Euthyrox 50 mcg'],
  [EUTHYROX, { ...EUTHYROX, name: 'euthyrox' }, 'Euthyrox'],
  [EUTHYROX, { name: 'Euthyrox', strengthText: '75 mcg', isArchived: true }, 'Euthyrox'],
  [{ name: 'Vitamin D', strengthText: '500 IU' }, { name: 'Vitamin D3 2000' }, 'Vitamin D'],
  [{ name: 'Creon 10000', strengthText: '10000 IU' }, { name: 'Creon 10000' }, 'Creon 10000'],
  [{ name: 'Эликвис 2,5 мг', strengthText: '2.5 мг' }, { name: 'Эликвис 2,5 мг' }, 'Эликвис 2,5 мг'],
  [{ name: 'Drug 5', strengthText: '50 mg' }, { name: 'Drug 5', strengthText: '10 mg' }, 'Drug 5 50 mg'],
  [{ name: '5-НОК' }, { name: '5-НОК', strengthText: '50 мг' }, '5-НОК'],
])('%o beside %o is called %s', (medicine, other, name) => {
  expect(unmistakableName(aMedicine(medicine), [aMedicine(medicine), aMedicine(other)])).toBe(name);
});

test.each([
  ['50 мкг', '0,05 мг', false],
  ['1 g', '1000 mg', false],
  ['5.0 mg', '5 mg', false],
  ['50 mcg', '75 мкг', true],
  ['875/125 mg', '875 мг + 125 мг', false],
  ['160/12,5 mg', '160/25 mg', true],
  ['100 mg/5 ml', '20 мг/мл', false],
  ['100 mg/5 ml', '200 мг / 5 мл', true],
  ['30 mg/5 ml', '7.5 mg/ml', true],
  ['40 mg/0.4 ml', '60 mg/0.6 ml', true],
  ['0.5%', '5 mg/ml', false],
  ['0,1 %', '0.4%', true],
  ['10 000 ЕД', '25000 ЕД', true],
  ['500 mg', '', false],
  ['500 mg', 'forte', false],
])('"%s" and "%s" are other strengths: %s', (one, other, expected) => {
  expect([areOtherStrengths(one, other), areOtherStrengths(other, one)]).toEqual([expected, expected]);
});
