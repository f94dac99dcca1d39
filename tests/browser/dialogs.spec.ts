import { expect, type Page } from '@playwright/test';
import { aMember, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

// What only a browser can tell: jsdom has neither modal dialogs, nor a layout, nor a back button.
test.beforeEach(async ({ page }) => {
  await page.goto('/__dev/components');
});

test('a sheet holds the focus until Escape, and gives it back', async ({ page }) => {
  const opener = page.getByRole('button', { name: 'Short sheet' });
  const sheet = page.getByRole('dialog', { name: 'Фильтр' });
  await opener.focus();
  await page.keyboard.press('Enter');
  await expect(sheet).toBeFocused();
  for (const name of ['Close', 'Имя', 'Удалить…']) {
    await page.keyboard.press('Tab');
    await expect(sheet.getByLabel(name, { exact: true })).toBeFocused();
  }
  // On through the browser's own controls, and back into the sheet instead of the screen behind it.
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await expect(sheet.getByLabel('Close', { exact: true })).toBeFocused();

  // The question takes the sheet's place, and the focus goes back to where the sheet had it from.
  await sheet.getByRole('button', { name: 'Удалить…' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(opener).toBeFocused();
});

test('the back button closes a sheet and stays on its screen', async ({ page }) => {
  // As if another screen of the app had led here.
  await page.evaluate(() => history.pushState(history.state, '', location.href));
  await page.getByRole('button', { name: 'Short sheet' }).click();
  await expect(page.getByRole('dialog')).toBeVisible();
  // The browser never reports the end of a way back that it did not go.
  await page.goBack({ timeout: 500 }).catch(() => {});
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page).toHaveURL('/__dev/components');
});

test('a touch beside a small button counts as one on it', async ({ page }) => {
  await page.getByRole('button', { name: 'Banner', exact: true }).click();
  const close = page.getByTestId('live-banner-close-btn');
  const box = await close.boundingBox();
  if (!box) throw new Error('The banner is not laid out');
  await page.mouse.click(box.x + box.width / 2, box.y - 5);
  await expect(close).toBeHidden();
});

test("the browser's own dialogs and fields follow the app's theme, not the system's", async ({ page }) => {
  await page.emulateMedia({ colorScheme: 'light' });
  await openFamily(page, aSnapshot({ themeMode: 'DARK' }), { path: '/care-event/new' });
  await page.getByTestId('care-event-date').click();
  await expect(page.locator('dialog')).toHaveCSS('background-color', 'rgb(18, 18, 18)');
});

/**
 * Opens the app in a frame as high as a phone's page. The window around it is what the phone shows of that: a keyboard
 * makes it lower, and the browser then moves the page up as far as it goes.
 */
async function openOnPhone(page: Page, path: string) {
  await page.setViewportSize({ width: 393, height: 727 });
  await page.route('/phone', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<style>body { margin: 0 } iframe { display: block; border: 0; width: 100%; height: 727px }</style>
        <script>onresize = () => scrollTo(0, 727)</script><iframe src="${path}"></iframe>`,
    }),
  );
  await page.goto('/phone');
  return page.frameLocator('iframe');
}

test('the field that is typed in stays in sight when the browser makes room for the keyboard as well', async ({
  page,
}) => {
  const rex = aMember({
    id: 'rex',
    role: 'PET_NO_DEVICE',
    isCurrentUser: false,
    petMeta: { species: 'Dog' },
  });
  await openFamily(page, aSnapshot({ members: [aMember(), rex] }));
  await page.addInitScript(() => {
    const phone = window.parent;
    if (phone === window) return;
    const viewport = Object.defineProperties(new EventTarget(), {
      scale: { value: 1 },
      width: { get: () => phone.innerWidth },
      height: { get: () => phone.innerHeight },
      offsetTop: { get: () => phone.scrollY },
    });
    Object.defineProperty(window, 'visualViewport', { value: viewport });
    for (const type of ['resize', 'scroll'])
      phone.addEventListener(type, () => viewport.dispatchEvent(new Event(type)));
  });

  for (const { path, opener, label } of [
    { path: '/family/member/new?preset=pet', opener: null, label: 'Notes' },
    { path: '/family/pet/rex', opener: 'pet-edit', label: 'Max weight (kg)' },
  ]) {
    const app = await openOnPhone(page, path);
    if (opener) await app.getByTestId(opener).click();
    const field = app.getByLabel(label);
    await field.focus();
    await page.setViewportSize({ width: 393, height: 427 });
    // The form scrolls a moment after the keyboard has come.
    await page.waitForTimeout(1000);
    await expect(field).toBeInViewport({ ratio: 1 });
  }
});
