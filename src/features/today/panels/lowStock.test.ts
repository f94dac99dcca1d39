import { expect, it } from 'vitest';
import { aCourse, aMedicine, aMember, FIRST_DAY } from '../../../../tests/fixtures/smallFamily';
import { findLowStockMedicine } from './lowStock';

it('names the first medicine that runs low and that the viewer may see, with who takes it', () => {
  const anna = aMember();
  const medicines = [
    aMedicine({ id: 'gone', isArchived: true, remainingUnits: 0 }),
    aMedicine({ id: 'private', remainingUnits: 0, visibility: 'PRIVATE', privateOwnerMemberId: 'peter' }),
    aMedicine({ id: 'full', name: 'Aspirin' }),
    aMedicine({ id: 'low', remainingUnits: 4 }),
    aMedicine({ id: 'also low', remainingUnits: 1 }),
  ];
  const courses = [aCourse({ cabinetMedicineId: 'low' })];
  expect(findLowStockMedicine(anna, medicines, courses, [anna], undefined, FIRST_DAY)).toEqual({
    cab: medicines[3],
    rem: 4,
    owner: anna,
    daysLeft: 4,
  });
  expect(findLowStockMedicine(anna, medicines.slice(0, 3), courses, [anna], undefined, FIRST_DAY)).toBeNull();
});
