import { expect, type Page } from '@playwright/test';
import { openFamily } from './openFamily';
import { test } from './test';
import { unreadableTexts } from './unreadableTexts';
import { TODAY, wordyFamily } from './wordyFamily';

/** The narrowest window of each layout. */
const WIDTHS = [360, 600, 1025];

/** Each with something that is drawn last on it. */
const SCREENS = [
  { path: '/today', shows: 'care-event-card-shot' },
  { path: '/course/new', shows: 'wizard-member-child' },
  { path: '/family/member/granny', shows: 'member-add-course' },
  { path: '/history', shows: 'history-adherence' },
];

// A name that slides is wider than its box on purpose.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

async function expectReadable(page: Page) {
  for (const language of ['KK', 'RU'] as const) {
    await page.evaluate((chosen) => window.kalvioTest?.store.getState().setLanguage(chosen), language);
    await expect(page.locator('html')).toHaveAttribute('lang', language.toLowerCase());
    for (const width of WIDTHS) {
      await page.setViewportSize({ width, height: 800 });
      await page.evaluate(
        () => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))),
      );
      await expect.poll(() => unreadableTexts(page), `${page.url()}, ${language}, ${width}`).toEqual([]);
    }
  }
}

const open = (page: Page, path: string) => openFamily(page, wordyFamily, { at: `${TODAY}T07:40:00`, path });

for (const { path, shows } of SCREENS) {
  test(`no word of ${path} is cut or broken`, async ({ page }) => {
    await open(page, path);
    await expect(page.getByTestId(shows)).toBeVisible();
    await expectReadable(page);
  });
}

test('while the family is synchronised, "Taken" stays under the finger', async ({ page }) => {
  await open(page, '/course/drafts');
  await page.setViewportSize({ width: 360, height: 800 });
  const back = page.getByRole('button', { name: 'Артқа' });
  await expect(back).toBeVisible();
  const chip = page.getByTestId('today-sync-chip');
  const synchronise = (syncStatus: 'synced' | 'syncing') =>
    page.evaluate((state) => window.kalvioTest?.store.setState(state), {
      authMode: 'authenticated',
      lastSyncedMs: 1,
      syncStatus,
    } as const);
  const placeWhile = async (syncStatus: 'synced' | 'syncing') => {
    await synchronise(syncStatus);
    await expect(chip).toHaveText('Синхрондалды');
    await expect(chip).toHaveAttribute('aria-busy', String(syncStatus === 'syncing'));
    return page.getByTestId('hero-take-btn').boundingBox();
  };

  await synchronise('syncing');
  await back.click();
  const place = await placeWhile('syncing');
  expect(place).not.toBeNull();
  for (const syncStatus of ['synced', 'syncing'] as const)
    expect(await placeWhile(syncStatus)).toEqual(place);
});

test('rows of settings keep their title and their value', async ({ page }) => {
  await open(page, '/family/settings');
  await expect(page.getByText('Ортақ қобдишаны өзгерту')).toBeVisible();
  await expectReadable(page);
});

test('the banner of a due intake says in full whose it is and what its buttons do', async ({ page }) => {
  await open(page, '/profile/security');
  await expect(page.getByText('Деректерді қорғау')).toBeVisible();
  await page.evaluate(() =>
    window.kalvioTest?.store.getState().setLiveIntakeBanner({
      slotId: 'slot',
      medicationName: 'Кардиомагнил',
      doseLabel: '1 таб.',
      mealLabel: 'Тамақтан кейін',
      memberName: 'Валентина Петровна',
      scheduledTime: '08:00',
      medicationForm: 'TABLET',
    }),
  );
  await expect(page.getByRole('button', { name: 'Қабылданды, Кардиомагнил' })).toBeVisible();
  await expectReadable(page);
});

test('on a page zoomed to 200 %, a title keeps its words whole beside its buttons', async ({ page }) => {
  await open(page, '/family');
  await page.setViewportSize({ width: 206, height: 457 });
  for (const path of ['/family', '/cabinet/shopping', '/scanner']) {
    await page.goto(path);
    const title = await page.getByRole('heading', { level: 1 }).innerText();
    const faultsOfTitle = async () => (await unreadableTexts(page)).filter((fault) => fault.endsWith(title));
    await expect.poll(faultsOfTitle, path).toEqual([]);
  }
});

test('on a low page, the buttons at the foot of a screen scroll with the rest of it', async ({ page }) => {
  await open(page, '/today');
  await page.setViewportSize({ width: 320, height: 180 });
  for (const [path, button] of [
    ['/cabinet/shopping', 'shopping-add-btn'],
    ['/care-event/new', 'care-event-save'],
    ['/report/doctor', 'report-export-pdf-btn'],
  ]) {
    await page.goto(path);
    await expect(page.getByTestId(button)).toBeAttached();
    await expect(page.getByTestId(button), path).not.toBeInViewport();
  }
});
