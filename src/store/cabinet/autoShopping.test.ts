import { expect, it } from 'vitest';
import type { ShoppingItem } from '@/domain/records/cabinet';
import { aCourse, aMedicine, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { maybeAutoAddLowStockToShopping } from './autoShopping';

const item: ShoppingItem = {
  id: 'shop_1',
  name: 'PARACETAMOL',
  form: 'TABLET',
  packSize: 30,
  packCount: 1,
  memberIds: [],
  reason: 'MANUAL',
  isPurchased: false,
  isTransferred: false,
};

const low = aMedicine({ remainingUnits: 2 });

it.each([
  ['runs low', low, [], true, true],
  ['runs low but the family shops by itself', low, [], false, false],
  ['has enough', aMedicine(), [], true, false],
  ['is marked as listed', { ...low, inShoppingList: true }, [], true, false],
  ['is archived', { ...low, isArchived: true }, [], true, false],
  ['is listed under its name', low, [item], true, false],
  [
    'is listed only as a syrup',
    low,
    [{ ...item, form: 'SYRUP' as const, cabinetMedicineId: 'syrup' }],
    true,
    true,
  ],
  [
    'is listed only privately',
    low,
    [{ ...item, visibility: 'PRIVATE' as const, cabinetMedicineId: 'own' }],
    true,
    true,
  ],
  ['was bought and put away', low, [{ ...item, isTransferred: true }], true, true],
])('lists a medicine that %s', (_, medicine, shoppingItems, autoAddLowStockToShopping, isAdded) => {
  const family = aSnapshot({
    medications: [aCourse()],
    shoppingItems,
    familySettings: { autoAddLowStockToShopping },
  });
  const result = maybeAutoAddLowStockToShopping(family, [medicine], medicine.id);

  expect(result.autoAddedName).toBe(isAdded ? 'Paracetamol' : null);
  expect(result.shoppingItems.length - shoppingItems.length).toBe(isAdded ? 1 : 0);
  if (isAdded) expect(result.cabinets[0].inShoppingList).toBe(true);
  else expect(result.cabinets[0]).toBe(medicine);
});
