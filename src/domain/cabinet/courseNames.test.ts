import { expect, test } from 'vitest';
import { aMedicine } from '../../../tests/fixtures/smallFamily';
import { unmistakableName } from './courseNames';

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
