import { expect, type Page } from '@playwright/test';
import { aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const TODAY = '2026-03-10';

const medicines = (page: Page) =>
  page.evaluate(() => window.kalvioTest!.store.getState().snapshot.cabinetMedicines);

async function openEditor(page: Page, name: string) {
  const medicine = (await medicines(page)).find((other) => other.name === name);
  await page.goto(`/cabinet/${medicine?.id}/edit`);
}

/** A day that is set at once counts as chosen in the calendar. */
async function chooseDate(page: Page, field: string, dateIso: string) {
  await page.getByTestId(field).click();
  await page.locator('input[type=date]').fill(dateIso);
  await page.getByRole('button', { name: '✓' }).click();
}

test('a syrup and packs of pills are entered, edited and restocked, and are right after a restart', async ({
  page,
}) => {
  await openFamily(page, aSnapshot({ lastActiveDateIso: TODAY }), {
    at: `${TODAY}T09:00`,
    path: '/cabinet/new/edit',
  });
  const save = page.getByTestId('medicine-save');
  await save.click();
  await expect(page.getByText('Check your input')).toBeInViewport();
  await page.getByLabel('Medicine name').fill('Nurofen');
  await expect(page.getByText('Check your input')).toBeHidden();
  await page.getByLabel('Strength').fill('100 mg/5 ml');
  await page.getByRole('radio', { name: 'Syrup' }).click();
  await expect(page.getByLabel('Per pack (ml)')).toHaveValue('100');
  await page.getByLabel('Remaining (ml)').fill('62,5');
  await chooseDate(page, 'medicine-expiry', '2027-05-31');
  await save.dblclick();
  await page.waitForURL('**/cabinet');

  await page.goto('/cabinet/new/edit');
  await page.getByLabel('Medicine name').fill('Yasmin');
  await page.getByRole('button', { name: 'Enable pack mode' }).click();
  await expect(page.getByRole('button', { name: '21+7 (21 tabs)', pressed: true })).toBeVisible();
  await page.getByRole('button', { name: '2 packs', exact: true }).click();
  await save.click();
  await page.waitForURL('**/cabinet');

  await openEditor(page, 'Nurofen');
  await page.getByLabel('Note').fill('Top shelf');
  await chooseDate(page, 'medicine-opened', '2026-03-01');
  // Somebody takes a spoonful meanwhile.
  const [{ id }] = await medicines(page);
  await page.evaluate((id) => window.kalvioTest!.store.getState().adjustCabinetStock(id, 57.5), id);
  await expect(page.getByLabel('Remaining (ml)')).toHaveValue('57.5');
  await save.click();
  await page.waitForURL('**/cabinet');

  await openEditor(page, 'Yasmin');
  await page.getByRole('button', { name: 'Adjust active pack remainder' }).click();
  await page.getByLabel('Remaining in active pack (of 21)').fill('20');
  await page.getByTestId('restock-save').click();
  await page.waitForURL('**/cabinet');
  await openEditor(page, 'Yasmin');
  await page.getByRole('button', { name: 'Restock' }).click();
  await page.getByRole('button', { name: 'Increase' }).click();
  await chooseDate(page, 'restock-expiry', '2028-01-31');
  await page.getByRole('button', { name: 'Add 2 packs' }).dblclick();
  await page.waitForURL('**/cabinet');

  await page.reload();
  await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
  expect(await medicines(page)).toMatchObject([
    {
      name: 'Nurofen',
      strengthText: '100 mg/5 ml',
      form: 'SYRUP',
      defaultDoseUnit: 'ML',
      remainingUnits: 57.5,
      packSize: 100,
      expiryDateIso: '2027-05-31',
      openedDateIso: '2026-03-01',
      note: 'Top shelf',
    },
    {
      name: 'Yasmin',
      exclusiveToOwner: true,
      ownerMemberIds: ['member_anna'],
      packCyclePreset: 'CYCLE_21_7',
      activeUnitsPerPack: 21,
      pauseDaysAfterPack: 7,
      remainingUnits: 20 + 3 * 21,
      batches: [
        { packStatus: 'ACTIVE', remainingUnits: 20, openedDateIso: TODAY },
        { packStatus: 'SEALED', expiryDateIso: null },
        { packStatus: 'SEALED', expiryDateIso: '2028-01-31' },
        { packStatus: 'SEALED', expiryDateIso: '2028-01-31' },
      ],
    },
  ]);

  await openEditor(page, 'Nurofen');
  await page.getByTestId('medicine-delete').click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await page.waitForURL('**/cabinet');
  expect(await medicines(page)).toMatchObject([{ name: 'Yasmin' }]);
});
