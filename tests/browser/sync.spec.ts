import { expect, type Page } from '@playwright/test';
import { mapSessionResponse } from '../../src/data/session/mapSessionResponse';
import { test } from './accountServer';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function writeOnShoppingList(page: Page, name: string) {
  await button(page, 'Add item to shopping list').click();
  await page.getByTestId('shopping-name').fill(name);
  await page.getByTestId('shopping-submit').click();
  await expect(page.getByRole('checkbox', { name })).toBeVisible();
}

test('two devices of one person keep one shopping list, also over a lost connection', async ({
  browser,
  context,
  page: phone,
  server,
}) => {
  const tablet = await browser.newPage();
  for (const page of [phone, tablet]) {
    const session = mapSessionResponse(server.signIn('two@example.org'));
    await page.goto('/');
    await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
    await page.evaluate(
      (signedIn) => window.kalvioTest?.store.getState().setAuthenticatedSession(signedIn),
      session,
    );
  }
  await phone.goto('/cabinet/shopping');
  await writeOnShoppingList(phone, 'Charcoal');
  await tablet.goto('/cabinet/shopping');
  await expect(tablet.getByRole('checkbox', { name: 'Charcoal' })).toBeVisible();

  await context.route('http://server.localhost/**', (route) => route.abort());
  await writeOnShoppingList(phone, 'Iodine');
  await phone.goto('/profile');
  await expect(phone.getByRole('button', { name: 'Sync status' })).toContainText('Offline');
  await phone.goto('/family');
  const waiting = phone.getByTestId('family-sync');
  await expect(waiting).toContainText('Pending sync: 1');

  await context.unroute('http://server.localhost/**');
  // On a slow machine the start's own last pass may be quicker than the finger.
  await expect(async () => {
    if (await waiting.isVisible())
      await waiting.getByRole('button', { name: 'Sync now' }).click({ timeout: 2000 });
    await expect(waiting).toBeHidden();
  }).toPass({ timeout: 30_000 });
  await phone.goto('/profile');
  await expect(phone.getByRole('button', { name: 'Sync status' })).toContainText('Synced');
  await tablet.reload();
  await expect(tablet.getByRole('checkbox', { name: 'Iodine' })).toBeVisible();
});
