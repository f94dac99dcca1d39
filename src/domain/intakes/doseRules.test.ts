import { expect, test } from 'vitest';
import {
  DOSAGE_UNITS,
  type DosageUnit,
  MEDICATION_FORMS,
  type MedicationForm,
} from '../records/enumerations';
import {
  ensureCompatibleUnit,
  FORM_DOSAGE_RULES,
  getAllowedUnitsForForm,
  getDefaultPackSizeForForm,
  getStockUnit,
  getUnitDoseConfig,
  getUnitDoseConfigForForm,
  parseSingleUnitStrengthMg,
  resolveDoseOnUnitChange,
  resolveOnFormChange,
  resolveUnitsPerIntake,
  UNIT_DOSE_CONFIG,
} from './doseRules';

/** As a newer version might send them. */
const unknownForm: MedicationForm = JSON.parse('"LOZENGE"');
const unknownUnit: DosageUnit = JSON.parse('"constructor"');

test('every form starts with a dose that its selector allows', () => {
  for (const form of MEDICATION_FORMS) {
    const { unit, amount, packSize } = resolveOnFormChange(form);
    const { min, max, presets } = getUnitDoseConfigForForm(form, unit);
    expect(FORM_DOSAGE_RULES[form].allowedUnits, form).toContain(unit);
    for (const dose of [amount, ...presets]) expect(dose >= min && dose <= max, `${form} ${dose}`).toBe(true);
    expect(packSize, form).toBeGreaterThan(0);
  }
  expect(resolveOnFormChange('SOLUTION')).toEqual({ unit: 'ML', amount: 50, packSize: 100 });
  expect(resolveOnFormChange('INJECTION')).toEqual({ unit: 'ML', amount: 1, packSize: 10 });
  expect(resolveOnFormChange('SYRUP').amount).toBe(5);
  expect(getUnitDoseConfigForForm('DROPS', 'ML')).toBe(UNIT_DOSE_CONFIG.ML);
});

test('forms and units of a newer version get the defaults', () => {
  expect(getAllowedUnitsForForm(unknownForm)).toEqual(['TABLET', 'MG']);
  expect(getDefaultPackSizeForForm(unknownForm)).toBe(30);
  expect(resolveOnFormChange(unknownForm)).toEqual({ unit: 'TABLET', amount: 1, packSize: 30 });
  expect(ensureCompatibleUnit(unknownForm, 'MG')).toBe('MG');
  expect(ensureCompatibleUnit(unknownForm, 'ML')).toBe('TABLET');
  expect(ensureCompatibleUnit('CAPSULE', 'ML')).toBe('CAPSULE');
  expect(getUnitDoseConfig(unknownUnit)).toBe(UNIT_DOSE_CONFIG.TABLET);
});

test.each<[amount: number, from: DosageUnit, to: DosageUnit, expected: number]>([
  [5, 'ML', 'SPOON', 1],
  [0.3, 'ML', 'SPOON', 1],
  [12.5, 'ML', 'SPOON', 2.5],
  [2, 'MG', 'MCG', 2000],
  [1500, 'MCG', 'MG', 1.5],
  [0.5, 'G', 'MG', 500],
  [1, 'G', 'MCG', 50],
  [2, 'ML', 'DROP', 40],
  [20, 'ML', 'DROP', 5],
  [7, 'DROP', 'ML', 0.375],
  [2, 'TABLET', 'CAPSULE', 1],
  [0.3, 'TABLET', 'TABLET', 0.3],
  [Number.NaN, 'MG', 'G', 1],
])('%s %s is in %s a dose of %s', (amount, from, to, expected) => {
  expect(resolveDoseOnUnitChange(amount, from, to)).toBe(expected);
});

test.each([
  ['500 mg', 500],
  ['0,5 г', 500],
  ['0,5 г.', 500],
  ['250мкг', 0.25],
  ['Vitamin D3 50 µg', 0.05],
  ['875/125 mg', 875],
  ['875 + 125 мг', 875],
  ['875 мг + 125 мг', 875],
  ['5 mg/ml', null],
  ['100 мг / 5 мл', null],
  ['10 мг/таб', 10],
  ['5 grains', null],
  ['0 mg', null],
  ['forte', null],
  ['', null],
  [undefined, null],
])('the strength "%s" is %s mg a piece', (text, expected) => {
  expect(parseSingleUnitStrengthMg(text)).toBe(expected);
});

test.each<[dose: Parameters<typeof resolveUnitsPerIntake>[0], expected: number]>([
  [{ form: 'TABLET', doseUnit: 'MG', doseAmount: 500, strengthText: '500 mg' }, 1],
  [{ form: 'TABLET', doseUnit: 'MG', doseAmount: 250, strengthText: '500 mg' }, 0.5],
  [{ form: 'TABLET', doseUnit: 'MG', doseAmount: 100, strengthText: '500 mg' }, 0.25],
  [{ form: 'TABLET', doseUnit: 'MG', doseAmount: 25, strengthText: '500 mg' }, 1],
  [{ form: 'TABLET', doseUnit: 'G', doseAmount: 1, strengthText: '500 mg' }, 2],
  [{ form: 'CAPSULE', doseUnit: 'MCG', doseAmount: 100, strengthText: '0,05 мг' }, 2],
  [{ form: 'TABLET', doseUnit: 'MG', doseAmount: 1000, strengthText: '875/125 mg' }, 1],
  [{ form: 'TABLET', doseUnit: 'MG', doseAmount: 1000, strengthText: '500 мг + 125 мг' }, 2],
  [{ form: 'TABLET', doseUnit: 'MG', doseAmount: 800, medicineName: 'Ibuprofen 400mg' }, 2],
  [{ form: 'TABLET', doseUnit: 'MG', doseAmount: 800, strengthText: 'forte', medicineName: 'Ibuprofen' }, 1],
  [{ form: 'TABLET', doseUnit: 'TABLET', doseAmount: 1.5 }, 1.5],
  [{ form: 'SYRUP', doseUnit: 'SPOON', doseAmount: 2 }, 10],
  [{ form: 'SYRUP', doseUnit: 'SPOON', doseAmount: 2, cabinetDefaultUnit: 'ML' }, 10],
  [{ form: 'SYRUP', doseUnit: 'SPOON', doseAmount: 2, cabinetDefaultUnit: 'DOSE' }, 2],
  [{ form: 'SYRUP', doseUnit: 'SPOON', doseAmount: 2, cabinetDefaultUnit: 'MG' }, 10],
  [{ form: 'SYRUP', doseUnit: 'ML', doseAmount: 7.5, cabinetDefaultUnit: 'SPOON' }, 1.5],
  [{ form: 'DROPS', doseUnit: 'DROP', doseAmount: 10, cabinetDefaultUnit: 'ML' }, 0.5],
  [{ form: 'DROPS', doseUnit: 'ML', doseAmount: 0.5, cabinetDefaultUnit: 'DROP' }, 10],
  [{ form: 'SOLUTION', doseUnit: 'SPOON', doseAmount: 1, cabinetDefaultUnit: 'DROP' }, 100],
  [{ form: 'POWDER', doseUnit: 'SPOON', doseAmount: 2 }, 2],
  [{ form: 'INJECTION', doseUnit: 'UNIT', doseAmount: 5000 }, 5000],
  [{ form: 'INJECTION', doseUnit: 'UNIT', doseAmount: 5000, cabinetDefaultUnit: 'ML' }, 1],
  [{ form: 'DROPS', doseUnit: 'DROP', doseAmount: 5, cabinetDefaultUnit: 'UNIT' }, 1],
  [{ form: 'VITAMINS', doseUnit: 'UNIT', doseAmount: 2000, cabinetDefaultUnit: 'CAPSULE' }, 1],
  [{ form: 'VITAMINS', doseUnit: 'UNIT', doseAmount: 400 }, 1],
  [{ form: 'DROPS', doseUnit: 'UNIT', doseAmount: 500 }, 1],
  [{ form: 'CONSUMABLE', doseUnit: 'UNIT', doseAmount: 30 }, 30],
  [{ form: 'VITAMINS', doseUnit: 'UNIT', doseAmount: 2, cabinetDefaultUnit: 'TABLET' }, 2],
  [{ form: 'SYRUP', doseUnit: 'MG', doseAmount: 500 }, 1],
  [{ form: 'OINTMENT', doseUnit: 'G', doseAmount: 2 }, 2],
  [{ form: 'DROPS', doseUnit: 'ML', doseAmount: 0.001 }, 0.01],
  [{ form: 'TABLET', doseUnit: 'TABLET', doseAmount: 0 }, 1],
  [{ form: 'TABLET', doseUnit: 'TABLET', doseAmount: -2 }, 1],
  [{ form: 'TABLET', doseUnit: 'TABLET', doseAmount: Number.NaN }, 1],
])('%o draws %s units of stock', (dose, expected) => {
  expect(resolveUnitsPerIntake(dose)).toBe(expected);
});

test.each([
  ['Вітамін D3 2000 МА (кроплі)', 2],
  ['2000м.а.', 2],
  ['2 тыс. МА', 2],
  ['2,5 тыс. МЕ', 2],
  ['2000 АД', 2],
  ['D3 дәрумені 2 000 ХБ', 2],
  ['2 мың әб', 2],
  ['2000 MA in Latin letters', 2],
  // "From pain", and a mother.
  ['600 ад болю', 1],
  ['600 ад 3 гадоў', 1],
  ['600 мама', 1],
])('4000 units of "%s" are %s capsules', (strengthText, expected) => {
  const dose = { form: 'VITAMINS', doseUnit: 'UNIT', doseAmount: 4000, strengthText } as const;
  expect(resolveUnitsPerIntake(dose)).toBe(expected);
});

test('an eighth of a piece counts as one, however the division comes out', () => {
  for (let strength = 1; strength <= 1000; strength++) {
    const units = resolveUnitsPerIntake({
      form: 'TABLET',
      doseUnit: 'MG',
      doseAmount: strength / 10 / 8,
      strengthText: `${strength / 10} mg`,
    });
    expect(units, `${strength / 10} mg`).toBe(0.125);
  }
});

test('stock is shown in pieces or millilitres, or grams of what is squeezed out of a tube', () => {
  expect(getStockUnit('TABLET', 'MG')).toBe('TABLET');
  expect(getStockUnit('SYRUP', 'MG')).toBe('ML');
  expect(getStockUnit('SYRUP', 'SPOON')).toBe('ML');
  expect(getStockUnit('SYRUP', 'ML', 'SPOON')).toBe('SPOON');
  expect(getStockUnit('INHALER', 'MCG')).toBe('DOSE');
  expect(getStockUnit('CREAM', 'G')).toBe('G');
  expect(getStockUnit('OINTMENT', 'MG')).toBe('G');
  expect(getStockUnit('VITAMINS', 'DROP')).toBe('DROP');
  expect(getStockUnit('VITAMINS', 'UNIT')).toBe('TABLET');
  expect(getStockUnit('INJECTION', 'UNIT')).toBe('UNIT');
  for (const form of MEDICATION_FORMS) {
    for (const unit of DOSAGE_UNITS) expect(['MG', 'MCG']).not.toContain(getStockUnit(form, unit));
  }
});
