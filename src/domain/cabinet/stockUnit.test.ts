import { expect, test } from 'vitest';
import type { DosageUnit, MedicationForm } from '../records/enumerations';
import { doStockUnitsAgree } from './stockUnit';

test.each<[MedicationForm, DosageUnit, MedicationForm, DosageUnit, boolean]>([
  ['SYRUP', 'ML', 'TABLET', 'TABLET', false],
  ['SYRUP', 'MG', 'TABLET', 'MG', false],
  ['GEL', 'APPLICATION', 'TABLET', 'TABLET', false],
  ['PATCH', 'UNIT', 'SUPPOSITORY', 'UNIT', false],
  ['SYRUP', 'ML', 'DROPS', 'DROP', false],
  ['INJECTION', 'UNIT', 'INJECTION', 'ML', false],
  ['CREAM', 'G', 'CREAM', 'APPLICATION', false],
  ['TABLET', 'MG', 'TABLET', 'TABLET', true],
  ['TABLET', 'TABLET', 'VITAMINS', 'TABLET', true],
  ['VITAMINS', 'MCG', 'VITAMINS', 'CAPSULE', true],
  ['VITAMINS', 'UNIT', 'VITAMINS', 'CAPSULE', true],
  ['VITAMINS', 'UNIT', 'CAPSULE', 'CAPSULE', true],
  ['VITAMINS', 'UNIT', 'DROPS', 'DROP', false],
  ['SYRUP', 'SPOON', 'SYRUP', 'ML', true],
  ['SYRUP', 'ML', 'SYRUP', 'SPOON', true],
  ['DROPS', 'DROP', 'SOLUTION', 'ML', true],
  ['SPRAY', 'SPRAY', 'INHALER', 'DOSE', true],
])('%s dosed in %s from %s counted in %s: %s', (form, doseUnit, stockedForm, defaultDoseUnit, agree) => {
  expect(doStockUnitsAgree({ form, doseUnit }, { form: stockedForm, defaultDoseUnit })).toBe(agree);
});
