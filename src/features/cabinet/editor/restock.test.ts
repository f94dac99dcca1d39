import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { evaluateCabinetWarnings } from '@/domain/cabinet/expiry';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { createTestStore } from '@/store/testing/createTestStore';
import { aCabinetBatch, aMedicine, aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import type { EditorForm } from './editorForm';
import { readPrefill } from './prefill';
import { createRestocker } from './restock';
import { seedForm } from './seedForm';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-03-03T09:00:00'), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function aRestock(medicine: CabinetMedicine, members = [aMember()]) {
  const { store, services } = await createTestStore(aSnapshot({ cabinetMedicines: [medicine], members }));
  const restock = createRestocker(store.getState);
  const opened = seedForm(medicine, readPrefill({}), 'replenish');
  return {
    store,
    services,
    restock: (entered: Partial<EditorForm> = {}) => restock({ ...opened, ...entered }, medicine.id),
    stock: () => store.getState().snapshot.cabinetMedicines[0],
  };
}

const packs = aMedicine({ packAccountingMode: 'WHOLE_PACKS', packSize: 28, remainingUnits: 9 });

it('adds a pack beside the stock, or puts it in its place', async () => {
  const added = await aRestock(aMedicine({ remainingUnits: 4 }));
  expect(await added.restock({ packSizeText: '20', restockExpiryIso: '2027-05-31' })).toEqual({
    toast: 'edit.toasts.replenished',
  });
  expect(added.stock()).toMatchObject({
    remainingUnits: 24,
    batches: [{ remainingUnits: 4 }, { remainingUnits: 20, expiryDateIso: '2027-05-31' }],
  });

  const replaced = await aRestock(added.stock());
  await replaced.restock({ unitsRestockMode: 'replace', restockBatchNumber: ' L1 ' });
  expect(replaced.stock()).toMatchObject({ remainingUnits: 30, batchNumber: 'L1', replenishedToday: true });
  expect(replaced.stock().batches).toMatchObject([{ remainingUnits: 30, batchNumber: 'L1' }]);

  const withoutBatches = await aRestock(aMedicine({ remainingUnits: 4 }));
  await withoutBatches.restock({ unitsRestockMode: 'replace' });
  expect(withoutBatches.stock().batches).toBeUndefined();
});

const undated = aCabinetBatch({ expiryDateIso: null, remainingUnits: 0 });

it.each<[string, Partial<CabinetMedicine>, string[]]>([
  ['used up', { remainingUnits: 0 }, []],
  ['used up, and counted in packs', { remainingUnits: 0, packAccountingMode: 'WHOLE_PACKS' }, []],
  ['used up, in an undated batch', { remainingUnits: 0, batches: [undated] }, []],
  ['partly there', { remainingUnits: 4 }, ['EXPIRED']],
  ['good until today', { remainingUnits: 4, expiryDateIso: '2025-03-03' }, ['EXPIRING_SOON']],
])('new tablets do not take over the date of old ones that are %s', async (_, old, warnings) => {
  const { restock, stock } = await aRestock(aMedicine({ expiryDateIso: '2025-01-31', ...old }));
  await restock();
  expect(stock().batches?.at(-1)).toMatchObject({ remainingUnits: 30, expiryDateIso: null });
  expect(evaluateCabinetWarnings(stock(), '2025-03-03')).toEqual(warnings);
});

it('adds sealed packs, and puts the count of the open one right', async () => {
  const { restock, stock, store } = await aRestock(packs);
  expect(await restock({ restockPackCount: 2 })).toEqual({});
  expect(stock()).toMatchObject({ remainingUnits: 65 });
  expect(store.getState().toastMessage).toContain('2 packs');
  await restock({ wholePackRestockTab: 'adjust', activePackRemainingText: '7,5' });
  expect(stock()).toMatchObject({ remainingUnits: 63.5 });
});

it('adds packs once, although they could not be saved at first', async () => {
  const { restock, stock, services } = await aRestock(packs);
  vi.spyOn(services.storage, 'saveChanges').mockRejectedValueOnce(new Error('disk full'));
  await expect(restock({ restockPackCount: 1 })).rejects.toThrow('disk full');
  await restock({ restockPackCount: 2 });
  expect(stock()).toMatchObject({ remainingUnits: 65 });
});

it('says nothing of success to somebody who may not restock', async () => {
  const child = aMember({ role: 'CHILD_NO_DEVICE', hasOwnDevice: false });
  const { restock, stock, store } = await aRestock(aMedicine(), [child]);
  expect(await restock()).toBeNull();
  expect(await restock({ unitsRestockMode: 'replace' })).toBeNull();
  expect(stock()).toMatchObject({ remainingUnits: 30 });
  expect(store.getState().toastMessage).toContain('cabinet');
});
