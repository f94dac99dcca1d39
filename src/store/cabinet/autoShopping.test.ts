import { afterEach, expect, it, vi } from 'vitest';
import type { ShoppingItem } from '@/domain/records/cabinet';
import { aCourse, aMedicine, aSnapshot } from '../../../tests/fixtures/smallFamily';
import type { TestDevice } from '../testing/createTestDevices';
import { addStockedCourse, createTestFamily, dailyAt, settle, slotsOn } from '../testing/createTestFamily';
import { maybeAutoAddLowStockToShopping, medicinesAfterDeleting } from './autoShopping';

afterEach(() => {
  vi.useRealTimers();
});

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
  // With Cyrillic letters.
  ['is listed with other letters', low, [{ ...item, name: 'Раrасеtамоl' }], true, false],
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

it('an entry that is deleted says nothing of another strength', () => {
  const cabinetMedicines = ['50 mcg', '75 mcg'].map((strengthText) => ({
    ...low,
    id: strengthText,
    strengthText,
  }));
  const snapshot = aSnapshot({ cabinetMedicines });
  const familySettings = { ...snapshot.familySettings, autoAddLowStockToShopping: true };
  const entry: ShoppingItem = { ...item, cabinetMedicineId: '50 mcg', form: low.form };
  const marks = medicinesAfterDeleting(entry, { ...snapshot, familySettings });
  expect(marks.map(({ inShoppingList }) => inShoppingList)).toEqual([true, false]);
});

it('lists each strength of a medicine by itself, and once', () => {
  const cabinets = ['50 mcg', '75 mcg', '50 mcg'].map((strengthText, at) => ({
    ...low,
    id: `box ${at}`,
    strengthText,
  }));
  const family = aSnapshot({ familySettings: { autoAddLowStockToShopping: true } });
  for (const { id } of cabinets) {
    family.shoppingItems = maybeAutoAddLowStockToShopping(family, cabinets, id).shoppingItems;
  }
  expect(family.shoppingItems.map(({ name }) => name)).toEqual(['Paracetamol 50 mcg', 'Paracetamol 75 mcg']);
});

it.each([
  ['75 mcg', 2],
  ['50 мкг', 1],
  ['', 1],
])('50 mcg that wait to be bought, and a further card of "%s": %i on the list', (strengthText, count) => {
  const family = aSnapshot({ familySettings: { autoAddLowStockToShopping: true } });
  const cards = ['50 mcg', strengthText].map((text, index) => ({
    ...low,
    id: `${index}`,
    strengthText: text,
  }));
  for (const atHome of [cards.slice(0, 1), cards]) {
    const id = atHome.at(-1)?.id;
    family.shoppingItems = maybeAutoAddLowStockToShopping(family, atHome, id).shoppingItems;
  }
  expect(family.shoppingItems).toHaveLength(count);
});

/** Mia's course, whose medicine runs low with her first intake. */
async function familyThatShops() {
  vi.useFakeTimers({ now: new Date('2025-03-03T20:00'), toFake: ['Date'] });
  const family = await createTestFamily();
  const { anna, ben, childId } = family;
  await anna.state().updateFamilySettings({ autoAddLowStockToShopping: true });
  const schedule = dailyAt('08:00', '12:00', '16:00');
  const courseId = await addStockedCourse(anna, { memberId: childId, schedule }, 21);
  await settle(anna, ben);
  return { ...family, slots: slotsOn(anna, courseId) };
}

const listOn = (device: TestDevice) => device.state().snapshot.shoppingItems;

async function emptyList(device: TestDevice) {
  for (const { id } of listOn(device)) await device.state().deleteShoppingItem(id);
}

it('lists what was taken off the list no more with the next intake, but when it runs low again', async () => {
  const { anna, slots } = await familyThatShops();
  const { markSlotTaken, undoSlotTaken, adjustCabinetStock, addShoppingItem } = anna.state();
  const [{ id: medicineId }] = anna.state().snapshot.cabinetMedicines;
  const [morning, noon, afternoon] = slots;

  // By mistake, after which it does not run low.
  await markSlotTaken(morning.id);
  await undoSlotTaken(morning.id);
  await emptyList(anna);
  await markSlotTaken(morning.id);
  expect(listOn(anna)).toHaveLength(1);
  await emptyList(anna);
  await undoSlotTaken(morning.id);

  await markSlotTaken(morning.id);
  expect(listOn(anna)).toHaveLength(1);
  await emptyList(anna);
  await markSlotTaken(noon.id);
  expect(listOn(anna)).toEqual([]);

  await adjustCabinetStock(medicineId, 100);
  await adjustCabinetStock(medicineId, 3);
  // Typed by hand, it is deleted as well.
  await addShoppingItem(item);
  await emptyList(anna);
  await markSlotTaken(afternoon.id);
  expect(listOn(anna)).toEqual([]);

  await adjustCabinetStock(medicineId, 4);
  await undoSlotTaken(afternoon.id);
  await markSlotTaken(afternoon.id);
  expect(listOn(anna)).toHaveLength(1);
});

it('what was taken off the list away from the network stays off it on every phone, until somebody restocks', async () => {
  const { anna, ben, slots } = await familyThatShops();
  const [morning, noon, afternoon] = slots;
  anna.network.state = 'is away';
  await anna.state().markSlotTaken(morning.id);
  expect(listOn(anna)).toHaveLength(1);
  await emptyList(anna);
  await settle(anna, ben);

  await ben.state().markSlotTaken(noon.id);
  await settle(anna, ben);
  await anna.state().undoSlotTaken(morning.id);
  await anna.state().markSlotTaken(morning.id);
  await settle(anna, ben);
  expect([...listOn(anna), ...listOn(ben)]).toEqual([]);

  const [{ id: medicineId }] = ben.state().snapshot.cabinetMedicines;
  await ben.state().adjustCabinetStock(medicineId, 21);
  await settle(anna, ben);
  await anna.state().markSlotTaken(afternoon.id);
  expect(listOn(anna)).toHaveLength(1);
});

it.each([
  ['on his tablet, which a private entry never reaches', 'PRIVATE'],
  ['after he was removed from the family, whose list stays there', 'SHARED'],
] as const)('a medicine that is on a list is listed %s', async (_, visibility) => {
  const { anna, ben, benId, startDevice } = await familyThatShops();
  const schedule = dailyAt('08:00', '12:00');
  const courseId = await addStockedCourse(ben, { name: 'Iron', memberId: benId, visibility, schedule }, 21);
  const [morning, noon] = slotsOn(ben, courseId);
  await ben.state().markSlotTaken(morning.id);
  expect(listOn(ben)).toHaveLength(1);
  await settle(anna, ben);

  if (visibility === 'SHARED') await anna.state().archiveMember(benId);
  const tablet = await startDevice('ben@example.org');
  await settle(ben, tablet);
  await tablet.state().updateFamilySettings({ autoAddLowStockToShopping: true });
  expect(listOn(tablet)).toEqual([]);
  await tablet.state().markSlotTaken(noon.id);
  expect(listOn(tablet)).toHaveLength(1);
});
