import { expect, type Page } from '@playwright/test';
import type { CabinetBatch } from '../../src/domain/records/cabinet';
import { aCourse, aMedicine, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const TODAY = '2026-03-10';

const pack = (packIndex: number, overrides: Partial<CabinetBatch> = {}): CabinetBatch => ({
  id: `pack_${packIndex}`,
  batchNumber: null,
  expiryDateIso: null,
  openedDateIso: null,
  shelfLifeAfterOpeningDays: null,
  remainingUnits: 28,
  packSize: 28,
  packIndex,
  packStatus: 'SEALED',
  ...overrides,
});

const family = aSnapshot({
  lastActiveDateIso: TODAY,
  medications: [aCourse({ id: 'c', name: 'Ibuprofen', cabinetMedicineId: 'ibuprofen', startDateIso: TODAY })],
  cabinetMedicines: [
    aMedicine({ id: 'ibuprofen', name: 'Ibuprofen', expiryDateIso: '2027-05-31' }),
    aMedicine({
      id: 'pill',
      name: 'Yarina',
      packAccountingMode: 'WHOLE_PACKS',
      packSize: 28,
      remainingUnits: 31,
      batches: [
        pack(1, { remainingUnits: 3, packStatus: 'ACTIVE', openedDateIso: '2026-02-13' }),
        pack(2, { expiryDateIso: '2027-08-31' }),
      ],
    }),
  ],
});

const kept = (page: Page) =>
  page.evaluate(() => {
    const { cabinetMedicines, medications, shoppingItems } = window.kalvioTest!.store.getState().snapshot;
    return {
      stock: cabinetMedicines.map(({ name, remainingUnits }) => [name, remainingUnits]),
      courseStock: medications[0].remainingUnits,
      toBuy: shoppingItems.filter((item) => !item.isTransferred).length,
    };
  });

test('stock is counted, a pack opened and a purchase put away, and all is there after a restart', async ({
  page,
}) => {
  await openFamily(page, family, { at: `${TODAY}T10:00:00`, path: '/cabinet' });
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });

  await button(/Ibuprofen/).click();
  await expect(page.getByTestId('medicine-forecast')).toHaveText('~30d');
  await button(/^Adjust remaining stock/).click();
  await page.getByTestId('stock-amount').fill('');
  await page.getByTestId('stock-save').click();
  await expect(page.getByText('Enter a valid quantity (0 or more).')).toBeVisible();
  await page.getByTestId('stock-amount').fill('12,5');
  await expect(page.getByText('30 → 12.5 tab.')).toBeVisible();
  await page.getByTestId('stock-save').dblclick();
  await expect(page.getByText('Stock updated: 30 → 12.5 (−17.5)')).toBeVisible();
  await expect(page.getByTestId('medicine-remaining')).toHaveText('12.5 tab.');
  await button('Back').click();

  await button(/Yarina/).click();
  await button('Start next pack').click();
  await expect(page.getByText(/^3 tab\. remain in the current pack/)).toBeVisible();
  await button('Start new pack').click();
  await expect(page.getByText('Active pack · day 1 of 28')).toBeVisible();
  await page.getByTestId('medicine-add-pack').click();
  await expect(page.getByText('Reserve: 1 pack')).toBeVisible();
  await button('To shopping').dblclick();
  await expect(page.getByText('Added to shopping list')).toBeVisible();
  await button('Back').click();

  await page.getByRole('button', { name: 'Expiry' }).click();
  await expect(page.getByText('Nothing found')).toBeVisible();
  await button('Shopping (1)').click();
  await button('Add item to shopping list').click();
  await page.getByTestId('shopping-submit').click();
  await expect(page.getByText('Enter the medicine name.')).toBeVisible();
  await page.getByTestId('shopping-name').fill('Charcoal');
  await page.getByTestId('shopping-pack-size').fill('10');
  await page.getByTestId('shopping-submit').dblclick();
  await page.getByRole('checkbox', { name: /Charcoal/ }).click();
  await button('Move bought items to cabinet (1)').dblclick();
  await expect(page.getByText('Transferred to cabinet: 1')).toBeVisible();
  await expect(page.getByRole('checkbox')).toHaveCount(1);

  await page.reload();
  await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
  expect(await kept(page)).toEqual({
    stock: [
      ['Ibuprofen', 12.5],
      ['Yarina', 56],
      ['Charcoal', 10],
    ],
    courseStock: 12.5,
    toBuy: 1,
  });
});
