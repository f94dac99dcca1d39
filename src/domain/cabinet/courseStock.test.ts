import { expect, test } from 'vitest';
import { aCabinetBatch, aCourse, aMedicine } from '../../../tests/fixtures/smallFamily';
import { courseStock } from './courseStock';

const syrup = aCourse({ name: 'Syrup', form: 'SYRUP', doseUnit: 'SPOON', cabinetMedicineId: 'second' });

const bottle = (id: string, remainingUnits: number) =>
  aMedicine({ id, name: 'syrup', form: 'SYRUP', defaultDoseUnit: 'ML', remainingUnits });

test('a course has what its own medicine has, in the unit of the medicine', () => {
  const medicines = [bottle('first', 10), bottle('second', 95)];
  expect(courseStock(syrup, medicines)).toEqual({ units: 95, unit: 'ML' });
  expect(courseStock({ ...syrup, cabinetMedicineId: null }, medicines)).toEqual({ units: 10, unit: 'ML' });
});

test('packs that were thrown away no longer count', () => {
  const batches = [
    aCabinetBatch({ id: 'open', remainingUnits: 5.5 }),
    aCabinetBatch({ id: 'gone', packStatus: 'DISCARDED' }),
  ];
  expect(courseStock(syrup, [{ ...bottle('second', 0), batches }])?.units).toBe(5.5);
});

test('without a medicine the course counts for itself, in pieces however its dose is measured', () => {
  const course = aCourse({ doseUnit: 'MG', doseAmount: 500, remainingUnits: 12 });
  expect(courseStock(course, [])).toEqual({ units: 12, unit: 'TABLET' });
});
