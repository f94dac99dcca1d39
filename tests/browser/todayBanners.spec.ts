// No banner moves "Taken" away from under the finger.
import { expect, type Page } from '@playwright/test';
import { aCourse, aMedicine, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const TODAY = '2026-03-10';
const at = `${TODAY}T07:30:00`;
const family = aSnapshot({
  cabinetMedicines: [aMedicine()],
  medications: [aCourse({ startDateIso: TODAY })],
  intakeSlots: [aSlot({ dateIso: TODAY })],
  lastActiveDateIso: TODAY,
});

const topOf = async (page: Page, text: string) =>
  (await page.getByText(text).first().boundingBox())?.y ?? NaN;
const heroTop = async (page: Page) => (await page.getByTestId('hero-next-intake').boundingBox())?.y ?? NaN;

test('the banner of a missing permission is part of the first picture', async ({ page }) => {
  await openFamily(page, family, { at });
  await page.addInitScript(() => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('[data-testid=hero-next-intake]')) return;
      const banner = document.querySelector('[data-testid=today-permission-alert-banner]');
      document.body.dataset.firstPicture = banner ? 'with banner' : 'without';
      observer.disconnect();
    }).observe(document, { childList: true, subtree: true });
  });
  await page.reload();
  await expect(page.locator('body')).toHaveAttribute('data-first-picture', 'with banner');
  expect(await topOf(page, 'Notifications are disabled')).toBeLessThan(await heroTop(page));
});

test('banners that come late wait below the day until the user has been elsewhere', async ({
  page,
  context,
  baseURL,
}) => {
  await context.grantPermissions(['notifications'], { origin: baseURL });
  await openFamily(page, family, { at });
  const before = await heroTop(page);

  await page.evaluate(() => {
    const store = window.kalvioTest?.store;
    const offer = () =>
      store?.setState({
        availableUpdate: { key: 'ota:1', kind: 'ota-ready', updateId: null, changelog: [] },
      });
    offer();
    store?.setState({ syncStatus: 'offline' });
    // The app's own first look for updates takes the offer back, whenever that ends.
    store?.subscribe(({ availableUpdate }) => availableUpdate || offer());
  });
  expect(await topOf(page, 'Kalvio update ready')).toBeGreaterThan(before);
  expect(await topOf(page, 'Offline mode')).toBeGreaterThan(before);
  expect(await heroTop(page)).toBe(before);

  await page.getByTestId('nav-cabinet').click();
  await expect(page).toHaveURL(/cabinet/);
  await page.getByTestId('nav-today').click();
  await expect(page.getByTestId('hero-next-intake')).toBeVisible();
  const after = await heroTop(page);
  expect(await topOf(page, 'Kalvio update ready')).toBeLessThan(after);

  await page.evaluate(() => window.kalvioTest?.store.setState({ syncStatus: 'synced' }));
  await expect(page.getByText('Offline mode')).toBeHidden();
  expect(await heroTop(page)).toBe(after);
});
