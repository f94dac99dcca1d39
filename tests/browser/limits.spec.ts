// What a browser cannot do, no screen promises or offers.
import { expect } from '@playwright/test';
import { aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const ONLY_WHILE_OPEN = 'Reminders ring only while this page is open';
const OF_PHONES = /Android|Keystore|SQLCipher|Full-screen|fully protected|100%|shade|Push|phone library/i;

test('with notifications allowed, the screens say that reminders need the open page', async ({
  page,
  context,
  baseURL,
}) => {
  const app = page.locator('#root');
  await context.grantPermissions(['notifications'], { origin: baseURL });
  await openFamily(page, aSnapshot(), { path: '/permissions-setup' });
  await expect(page.getByRole('heading', { name: ONLY_WHILE_OPEN })).toBeVisible();
  await expect(app).not.toContainText(OF_PHONES);

  await page.goto('/profile/reminders');
  await expect(page.getByRole('alert')).toHaveText([new RegExp(ONLY_WHILE_OPEN)]);
  await page.getByTestId('melody-row').click();
  await expect(page.getByRole('radio', { name: 'Morning Forest' })).toBeVisible();
  await expect(app).not.toContainText(OF_PHONES);

  await page.goto('/profile/security');
  await page.getByTestId('account-protection').click();
  await expect(page.getByText(/whoever can use this browser can open Kalvio/)).toBeVisible();
  await expect(app).not.toContainText(OF_PHONES);

  await page.goto('/profile/updates');
  await expect(page.getByText(/A new version comes by itself/)).toBeVisible();
  await expect(app).not.toContainText(/up to date|Check automatically/i);
});

test('what the browser has blocked is explained, with no button to settings that cannot open', async ({
  page,
}) => {
  await page.addInitScript(() => {
    Object.defineProperty(Notification, 'permission', { value: 'denied' });
    navigator.mediaDevices.enumerateDevices = async () => [{ kind: 'videoinput' } as MediaDeviceInfo];
    navigator.permissions.query = async () => ({ state: 'denied' }) as PermissionStatus;
  });
  await openFamily(page, aSnapshot());
  for (const path of ['/today', '/permissions-setup', '/scanner']) {
    await page.goto(path);
    await expect(page.getByText(/Allow it in the settings of this site/).first()).toBeVisible();
    await expect(page.getByRole('button', { name: /(Open|Enable).* settings/i })).toBeHidden();
  }
});

test('where there is no camera, no settings are blamed for it', async ({ page }) => {
  await page.addInitScript(() => {
    navigator.mediaDevices.enumerateDevices = async () => [];
  });
  await openFamily(page, aSnapshot());
  for (const path of ['/scanner', '/permissions-setup']) {
    await page.goto(path);
    await expect(page.getByText('The browser finds no camera here')).toBeVisible();
    await expect(page.getByText(/settings of this site/)).toBeHidden();
  }
});
