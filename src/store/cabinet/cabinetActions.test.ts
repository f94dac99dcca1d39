import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { CabinetBatch, ShoppingItem } from '@/domain/records/cabinet';
import {
  aCabinetBatch,
  aCourse,
  aMedicine,
  aMember,
  aSnapshot,
  FIRST_DAY,
} from '../../../tests/fixtures/smallFamily';
import type { StoreActions } from '../storeState';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

const MEDICINE = 'cab_paracetamol';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T10:00`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  syncI18nLocale('en');
});

const noDates = {
  batchNumber: null,
  expiryDateIso: null,
  openedDateIso: null,
  shelfLifeAfterOpeningDays: null,
};
const aPack = (packIndex: number, remainingUnits: number): CabinetBatch =>
  aCabinetBatch({
    id: `pack_${packIndex}`,
    packIndex,
    packSize: 28,
    remainingUnits,
    packStatus: remainingUnits < 28 ? 'ACTIVE' : 'SEALED',
    openedDateIso: remainingUnits < 28 ? FIRST_DAY : null,
  });
const inPacks = (...batches: CabinetBatch[]) =>
  aMedicine({ packAccountingMode: 'WHOLE_PACKS', packSize: 28, batches });
const anItem = (overrides: Partial<ShoppingItem> = {}): ShoppingItem => ({
  id: 'shop_1',
  name: 'Paracetamol',
  form: 'TABLET',
  packSize: 30,
  packCount: 2,
  memberIds: [],
  reason: 'MANUAL',
  isPurchased: true,
  isTransferred: false,
  ...overrides,
});

it('renames the courses of a renamed medicine, and leaves them alone when only its note changes', async () => {
  const ben = aMember({ id: 'member_ben', name: 'Ben', isCurrentUser: false });
  const courses = [
    aCourse(),
    aCourse({ id: 'by_name', memberId: ben.id, cabinetMedicineId: null }),
    aCourse({ id: 'archived', cabinetMedicineId: null, status: 'ARCHIVED' }),
    aCourse({ id: 'of_another', cabinetMedicineId: 'cab_other' }),
  ];
  const medicine = aMedicine({ remainingUnits: 12 });
  const { store, saved } = await createTestStore(
    aSnapshot({ members: [aMember(), ben], medications: courses, cabinetMedicines: [medicine] }),
  );
  const { upsertCabinetMedicine } = store.getState();

  await upsertCabinetMedicine({ ...medicine, note: 'top shelf' });
  const links = () => store.getState().snapshot.medications.map(({ cabinetMedicineId }) => cabinetMedicineId);
  expect(links()).toEqual([MEDICINE, MEDICINE, null, 'cab_other']);
  expect(store.getState().snapshot.medications.every(({ remainingUnits }) => remainingUnits === 30)).toBe(
    true,
  );

  await upsertCabinetMedicine({ ...medicine, name: 'Panadol', form: 'CAPSULE' });

  const { snapshot, outbox } = await saved();
  const renamed = { name: 'Panadol', form: 'CAPSULE', remainingUnits: 12 };
  const untouched = { name: 'Paracetamol', form: 'TABLET', remainingUnits: 30 };
  expect(snapshot?.medications).toMatchObject([renamed, renamed, untouched, untouched]);
  expect(snapshot?.cabinetMedicines[0].activeConsumers).toMatchObject([
    { courseId: 'course_paracetamol' },
    { courseId: 'by_name' },
  ]);
  expect(outbox.map(({ operation }) => operation)).toEqual(['UPDATE', 'UNLOCK_ACHIEVEMENT', 'UPDATE']);
});

it.each([
  ['is counted anew', 'Dexa', { packSize: 9 }, ['Dexa right eye', 'Dexa 0.1%, left eye', 'Dexa forte']],
  [
    'gets a longer name',
    'Dexa',
    { name: 'Dexa forte' },
    ['Dexa forte right eye', 'Dexa forte 0.1%, left eye', 'Dexa forte'],
  ],
  ['gets a shorter name', 'Dexa forte', { name: 'Dexa' }, ['Dexa right eye', 'Dexa, left eye', 'Dexa']],
  [
    'is of another strength',
    'Dexa',
    { strengthText: '0.4%' },
    ['Dexa right eye', 'Dexa 0.4%, left eye', 'Dexa forte'],
  ],
])('the courses of two eyes can be told apart when their bottle %s', async (_, name, changes, expected) => {
  const names = ['Dexa right eye', 'Dexa 0.1%, left eye', 'Dexa forte'];
  const medications = names.map((name) => aCourse({ id: name, name }));
  const bottle = aMedicine({ name, strengthText: '0.1%' });
  const { store } = await createTestStore(aSnapshot({ medications, cabinetMedicines: [bottle] }));
  await store.getState().upsertCabinetMedicine({ ...bottle, ...changes });
  expect(store.getState().snapshot.medications.map(({ name }) => name)).toEqual(expected);
});

it('a course that says the strength of its medicine goes on saying the right one', async () => {
  const medicine = aMedicine({ strengthText: '50 mcg' });
  const course = aCourse({ name: 'Paracetamol 50 mcg' });
  const medications = [course, aCourse({ ...course, id: 'over', status: 'COMPLETED' })];
  const { store } = await createTestStore(aSnapshot({ medications, cabinetMedicines: [medicine] }));
  const namesAfter = async (changes: object) => {
    await store.getState().upsertCabinetMedicine({ ...medicine, ...changes });
    return store.getState().snapshot.medications.map(({ name }) => name);
  };
  expect(await namesAfter({ remainingUnits: 12 })).toEqual(['Paracetamol 50 mcg', 'Paracetamol 50 mcg']);
  expect(await namesAfter({ strengthText: '75 mcg' })).toEqual(['Paracetamol 75 mcg', 'Paracetamol 50 mcg']);
});

it('adds a medicine, links the course of its name as it is, and celebrates the first one', async () => {
  const { store, saved } = await createTestStore(
    aSnapshot({ medications: [aCourse({ cabinetMedicineId: null, remainingUnits: 5 })] }),
  );
  const { id: _, ...input } = aMedicine({
    batches: [aCabinetBatch({ remainingUnits: 10 })],
    remainingUnits: 25,
  });

  const id = await store.getState().upsertCabinetMedicine(input);

  expect(id).toMatch(/^cab_[0-9a-f]{8}$/);
  expect(store.getState()).toMatchObject({
    toastMessage: '"Paracetamol" added to cabinet',
    recentUnlockedAchievement: 'cabinet_assembled',
  });
  const { snapshot, outbox } = await saved();
  expect(snapshot?.medications).toMatchObject([{ cabinetMedicineId: id, remainingUnits: 5 }]);
  expect(snapshot?.cabinetMedicines[0].batches).toMatchObject([{ remainingUnits: 25 }]);
  expect(outbox[0]).toMatchObject({ entityType: 'cabinet_medicine', entityId: id, operation: 'CREATE' });
});

it('deletes a medicine with its open shopping entries and its photo on the server', async () => {
  const deleteMedicinePhoto = vi.fn(async () => ({ ok: true as const, status: 200, data: {} }));
  const family = aSnapshot({
    medications: [aCourse({ remainingUnits: 7 })],
    cabinetMedicines: [aMedicine({ photoUrl: ' /v1/medicines/photos/photo-1 ' })],
    shoppingItems: [
      anItem({ cabinetMedicineId: MEDICINE }),
      anItem({ id: 'done', cabinetMedicineId: MEDICINE, isTransferred: true }),
    ],
  });
  const { store, saved } = await createTestStore(family, {
    state: { authMode: 'authenticated', session: aSession() },
    server: { deleteMedicinePhoto },
  });

  await store.getState().deleteCabinetMedicine(MEDICINE);

  expect(deleteMedicinePhoto).toHaveBeenCalledExactlyOnceWith('access-1', 'photo-1');
  expect((await saved('user_anna')).snapshot).toMatchObject({
    cabinetMedicines: [],
    medications: [{ cabinetMedicineId: null, remainingUnits: 7 }],
    shoppingItems: [{ id: 'done' }],
  });
});

it('turns loose stock into the first batch when another one is bought', async () => {
  const medicine = aMedicine({ remainingUnits: 5, expiryDateIso: '2025-06-01', inShoppingList: true });
  const { store } = await createTestStore(
    aSnapshot({ medications: [aCourse()], cabinetMedicines: [medicine] }),
  );

  await store.getState().replenishMedicine(MEDICINE, { ...noDates, remainingUnits: 20.5, packSize: 30 });

  expect(store.getState().snapshot).toMatchObject({
    medications: [{ remainingUnits: 25.5 }],
    cabinetMedicines: [
      {
        remainingUnits: 25.5,
        replenishedToday: true,
        inShoppingList: false,
        batches: [
          { id: 'batch_base_cab_paracetamol', remainingUnits: 5, expiryDateIso: '2025-06-01' },
          { id: expect.stringMatching(/^batch_[0-9a-f]{8}$/), remainingUnits: 20.5 },
        ],
      },
    ],
  });
});

it.each([
  [30, 24, 'Added to reserve: +24 packs'],
  [0.5, 1, 'Added to reserve: +1 pack'],
])('adds %s whole packs as %i', async (given, count, toast) => {
  const { store, saved } = await createTestStore(
    aSnapshot({ medications: [aCourse()], cabinetMedicines: [inPacks(aPack(1, 20))] }),
  );

  await store.getState().replenishWholePacks(MEDICINE, given, { expiryDateIso: '2026-01-31' });

  const { snapshot, outbox } = await saved();
  const [medicine] = snapshot?.cabinetMedicines ?? [];
  expect(medicine.batches).toHaveLength(count + 1);
  expect(medicine.batches?.at(-1)).toMatchObject({
    id: expect.stringMatching(new RegExp(`^pack_[0-9a-f]{8}_${count + 1}$`)),
    packStatus: 'SEALED',
    expiryDateIso: '2026-01-31',
  });
  expect(snapshot?.medications[0].remainingUnits).toBe(20 + 28 * count);
  expect(outbox[0].payloadJson).toBe(`{"packCount":${count}}`);
  expect(store.getState().toastMessage).toBe(toast);
});

it.each([
  ['en', 7.5, 'Stock updated: 10 → 7.5 (−2.5)'],
  ['en', 12, 'Stock updated: 10 → 12 (+2)'],
  ['en', 10, 'Stock updated: 10 → 10'],
  ['ru', 7.5, expect.stringMatching(/10 → 7,5 \(−2,5\)$/)],
])('tells in %s what a counted stock of %s changes', async (locale, counted, toast) => {
  syncI18nLocale(locale);
  const { store, saved } = await createTestStore(
    aSnapshot({ medications: [aCourse()], cabinetMedicines: [aMedicine({ remainingUnits: 10 })] }),
  );

  await store.getState().adjustCabinetStock(MEDICINE, counted, { packSize: 20 });

  const { snapshot, outbox } = await saved();
  expect(snapshot?.medications).toMatchObject([{ remainingUnits: counted, packSize: 20 }]);
  expect(outbox[0].payloadJson).toBe(`{"prevTotal":10,"nextTotal":${counted},"batchId":null}`);
  expect(store.getState().toastMessage).toEqual(toast);
});

it('edits, opens and removes single batches, and the courses show what is left', async () => {
  const batches = [aCabinetBatch(), aCabinetBatch({ id: 'batch_2', remainingUnits: 4 })];
  const { store, saved } = await createTestStore(
    aSnapshot({
      medications: [aCourse()],
      cabinetMedicines: [aMedicine({ batches, remainingUnits: 14 })],
    }),
  );
  const actions = store.getState();
  const stock = () => store.getState().snapshot.medications[0].remainingUnits;

  await actions.updateCabinetBatch(MEDICINE, 'batch_1', { remainingUnits: 8 });
  expect(stock()).toBe(12);
  await actions.markCabinetMedicineOpened(MEDICINE, { batchId: 'batch_2' });
  expect(store.getState().snapshot.cabinetMedicines[0]).toMatchObject({
    openedDateIso: FIRST_DAY,
    batches: [{ openedDateIso: null }, { openedDateIso: FIRST_DAY }],
  });
  await actions.removeCabinetBatch(MEDICINE, 'batch_1');
  expect(stock()).toBe(4);

  expect((await saved()).outbox.map(({ operation, payloadJson }) => [operation, payloadJson])).toEqual([
    ['UPDATE_BATCH', '{"batchId":"batch_1"}'],
    ['MARK_OPENED', `{"openedDateIso":"${FIRST_DAY}"}`],
    ['REMOVE_BATCH', '{"batchId":"batch_1"}'],
  ]);
});

it('opens the next pack while there is one, and sets the units of the open one', async () => {
  const { store, saved } = await createTestStore(
    aSnapshot({ medications: [aCourse()], cabinetMedicines: [inPacks(aPack(1, 3), aPack(2, 28))] }),
  );
  const { startNextPack, adjustActivePackRemaining } = store.getState();

  expect(await startNextPack(MEDICINE)).toEqual({ openedPackId: 'pack_2', discardedUnits: 3 });
  expect(store.getState().toastMessage).toBe('Started a new pack from reserve');
  await adjustActivePackRemaining(MEDICINE, 30);
  expect(store.getState().snapshot.medications[0].remainingUnits).toBe(30);
  expect(await startNextPack(MEDICINE)).toEqual({ openedPackId: null, discardedUnits: 30 });

  expect(store.getState()).toMatchObject({
    toastMessage: 'Active pack finished (no sealed packs left in reserve)',
    snapshot: { medications: [{ remainingUnits: 0 }] },
  });
  expect((await saved()).outbox.map(({ payloadJson }) => payloadJson)).toEqual([
    '{"openedPackId":"pack_2","discardedUnits":3}',
    '{"newRemainingUnits":30}',
    '{"openedPackId":null,"discardedUnits":30}',
  ]);
});

it.each<[string, Partial<ShoppingItem>, object]>([
  [
    'its medicine as a batch',
    { cabinetMedicineId: MEDICINE },
    {
      remainingUnits: 65,
      batches: [{ id: 'batch_base_cab_paracetamol', remainingUnits: 5 }, { remainingUnits: 60 }],
    },
  ],
  [
    'its medicine as at least one unit',
    { cabinetMedicineId: MEDICINE, packSize: 0, packCount: 0 },
    { remainingUnits: 6 },
  ],
  [
    'a new medicine when its own is gone',
    { cabinetMedicineId: 'cab_deleted', memberIds: ['member_anna'] },
    {
      remainingUnits: 60,
      defaultDoseUnit: 'TABLET',
      ownerMemberIds: ['member_anna'],
      replenishedToday: true,
    },
  ],
])('puts a purchase into %s, once', async (_, item, medicine) => {
  const other = aCourse({ id: 'draws_on_another', cabinetMedicineId: 'cab_other', remainingUnits: 3 });
  const { store, saved } = await createTestStore(
    aSnapshot({
      medications: [aCourse({ cabinetMedicineId: null }), other],
      cabinetMedicines: [aMedicine({ remainingUnits: 5 })],
      shoppingItems: [anItem({ medicationId: 'course_paracetamol', ...item })],
    }),
  );
  const { transferShoppingToCabinet } = store.getState();

  await transferShoppingToCabinet('shop_1');
  const { snapshot } = store.getState();
  const received = snapshot.cabinetMedicines.at(-1);
  expect(received).toMatchObject(medicine);
  expect(snapshot.shoppingItems).toMatchObject([{ isPurchased: true, isTransferred: true }]);
  expect(snapshot.medications).toMatchObject([
    { cabinetMedicineId: received?.id, remainingUnits: received?.remainingUnits },
    { cabinetMedicineId: 'cab_other', remainingUnits: 3 },
  ]);
  expect((await saved()).outbox[0]).toMatchObject({
    operation: 'TRANSFER',
    payloadJson: JSON.stringify({ cabinetMedicineId: received?.id }),
  });

  await transferShoppingToCabinet('shop_1');
  expect(store.getState().snapshot).toBe(snapshot);
});

it("does not touch the course's own medicine when a purchase for it goes elsewhere", async () => {
  const course = aCourse({ remainingUnits: 5 });
  const { store } = await createTestStore(
    aSnapshot({
      medications: [course],
      cabinetMedicines: [aMedicine({ remainingUnits: 5 })],
      shoppingItems: [anItem({ medicationId: course.id })],
    }),
  );
  await store.getState().transferShoppingToCabinet('shop_1');
  expect(store.getState().snapshot.medications).toEqual([course]);
});

it("adds packs of the medicine's own size when it is counted in packs", async () => {
  const { store } = await createTestStore(
    aSnapshot({
      cabinetMedicines: [inPacks(aPack(1, 20))],
      shoppingItems: [anItem({ cabinetMedicineId: MEDICINE })],
    }),
  );
  await store.getState().transferShoppingToCabinet('shop_1');
  expect(store.getState()).toMatchObject({
    toastMessage: '"Paracetamol" moved to cabinet (+60)',
    snapshot: { cabinetMedicines: [{ remainingUnits: 20 + 2 * 28 }] },
  });
});

it('keeps the shopping list', async () => {
  const { store, saved } = await createTestStore(aSnapshot());
  const { addShoppingItem, toggleShoppingPurchased, deleteShoppingItem } = store.getState();
  const { id: _, ...input } = anItem({ isPurchased: false });

  await addShoppingItem(input);
  expect(store.getState().toastMessage).toBe('Added to shopping list');
  const [{ id }] = store.getState().snapshot.shoppingItems;
  await toggleShoppingPurchased(id);
  expect(store.getState().snapshot.shoppingItems).toEqual([{ ...input, id, isPurchased: true }]);
  await deleteShoppingItem(id);

  const { snapshot, outbox } = await saved();
  expect(snapshot?.shoppingItems).toEqual([]);
  expect(outbox.map(({ entityId, operation }) => [entityId, operation])).toEqual([
    [id, 'CREATE'],
    [id, 'UPDATE'],
    [id, 'DELETE'],
  ]);
});

it('refuses every change of a cabinet that the family keeps to its organizer', async () => {
  const family = aSnapshot({
    members: [aMember({ role: 'MEMBER_WITH_DEVICE' })],
    cabinetMedicines: [inPacks(aPack(1, 3), aPack(2, 28))],
    shoppingItems: [anItem()],
    familySettings: { cabinetEditPolicy: 'ORGANIZER_AND_HELPERS' },
  });
  const { store } = await createTestStore(family);

  const refusals: [(actions: StoreActions) => Promise<unknown>, string][] = [
    [(a) => a.upsertCabinetMedicine(aMedicine()), 'edit the shared cabinet'],
    [(a) => a.deleteCabinetMedicine(MEDICINE), 'remove this medication'],
    [(a) => a.replenishMedicine(MEDICINE, aCabinetBatch()), 'restock the shared cabinet'],
    [(a) => a.replenishWholePacks(MEDICINE, 1), 'restock the shared cabinet'],
    [(a) => a.adjustActivePackRemaining(MEDICINE, 1), 'adjust cabinet stock'],
    [(a) => a.adjustCabinetStock(MEDICINE, 1), 'adjust cabinet stock'],
    [(a) => a.updateCabinetBatch(MEDICINE, 'pack_1', {}), 'edit cabinet batches'],
    [(a) => a.removeCabinetBatch(MEDICINE, 'pack_1'), 'delete cabinet batches'],
    [(a) => a.markCabinetMedicineOpened(MEDICINE), 'edit this medication'],
    [(a) => a.startNextPack(MEDICINE), 'manage packs in the cabinet'],
    [(a) => a.transferShoppingToCabinet('shop_1'), 'restock the shared cabinet'],
  ];
  for (const [act, right] of refusals) {
    await act(store.getState());
    expect(store.getState().toastMessage).toBe(`You don't have permission to ${right}`);
  }
  expect(store.getState()).toMatchObject({ snapshot: family, outbox: [] });

  // A private medicine is nobody's but its owner's, who may not give himself the shared cabinet with it.
  const own = { ...aMedicine(), visibility: 'PRIVATE' as const, privateOwnerMemberId: 'member_anna' };
  const id = await store.getState().upsertCabinetMedicine({ ...own, id: 'cab_own' });
  expect(id).toBe('cab_own');
  expect(await store.getState().upsertCabinetMedicine({ ...own, id, visibility: 'SHARED' })).toBe('');
});

it.each<[name: string, isInPacks: boolean, buy: (actions: StoreActions) => Promise<void>]>([
  ['a purchase', false, (actions) => actions.transferShoppingToCabinet('shop_1')],
  ['a purchase of whole packs', true, (actions) => actions.transferShoppingToCabinet('shop_1')],
  ['a new batch', false, (actions) => actions.replenishMedicine(MEDICINE, aCabinetBatch())],
  ['a new pack', true, (actions) => actions.replenishWholePacks(MEDICINE, 1)],
])('brings an archived medicine back with %s', async (_name, isInPacks, buy) => {
  const medicine = { ...(isInPacks ? inPacks(aPack(1, 3)) : aMedicine()), isArchived: true };
  const shoppingItems = [anItem({ cabinetMedicineId: MEDICINE })];
  const { store } = await createTestStore(aSnapshot({ cabinetMedicines: [medicine], shoppingItems }));
  await buy(store.getState());
  expect(store.getState().snapshot.cabinetMedicines).toMatchObject([{ isArchived: false }]);
});
