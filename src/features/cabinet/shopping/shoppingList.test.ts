import { expect, it } from 'vitest';
import type { ShoppingItem } from '@/domain/records/cabinet';
import { createTestStore } from '@/store/testing/createTestStore';
import { aMedicine, aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { itemDetails, moveToCabinet, shareText } from './shoppingList';

const anItem = (id: string, overrides: Partial<ShoppingItem> = {}): ShoppingItem => ({
  id,
  name: 'Ibuprofen',
  form: 'TABLET',
  packSize: 30,
  packCount: 1,
  memberIds: [],
  reason: 'MANUAL',
  isPurchased: false,
  isTransferred: false,
  ...overrides,
});

it('writes the list as it is kept', () => {
  const items = [
    anItem('a'),
    anItem('b', { name: 'Vitamin D3', packCount: 2, packSize: 60, isPurchased: true, reason: 'URGENT' }),
  ];
  expect(shareText(items, 'Home', 'en')).toBe(
    'Kalvio Shopping List (Home):\n☐ Ibuprofen · 1 pk (×30)\n☑ Vitamin D3 · 2 pk (×60)',
  );
});

it.each([
  [['member_anna', 'deleted', 'old'], 'For: Anna, Old'],
  [['deleted'], 'Shared cabinet'],
])('says for whom %j is', (memberIds, expected) => {
  const members = [aMember({ id: 'old', name: 'Old', isArchived: true }), aMember()];
  expect(itemDetails(anItem('a', { memberIds, note: 'drops' }), members, 'en')).toBe(`${expected} · drops`);
});

it('counts what has arrived in the cabinet, not what was refused', async () => {
  const secret = aMedicine({ id: 'secret', visibility: 'PRIVATE', privateOwnerMemberId: 'ben' });
  const items = [
    anItem('a', { isPurchased: true }),
    anItem('b', { isPurchased: true, cabinetMedicineId: 'secret' }),
  ];
  const { store } = await createTestStore(aSnapshot({ cabinetMedicines: [secret], shoppingItems: items }));
  expect(await moveToCabinet(items, store.getState)).toBe(1);
  expect(store.getState().snapshot.cabinetMedicines).toMatchObject([secret, { remainingUnits: 30 }]);
  expect(await moveToCabinet([items[1]], store.getState)).toBe(0);
});
