import { mkdir, writeFile } from 'node:fs/promises';
import { chromium, expect, type Page } from '@playwright/test';
import { aCourse, aMedicine, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const TODAY = '2026-03-10';
const slot = aSlot({ dateIso: TODAY });
const { id: SLOT_ID, medicationId } = slot;

/** Anna's course of one Paracetamol a day at 08:00. */
const family = aSnapshot({
  cabinetMedicines: [aMedicine()],
  medications: [aCourse({ startDateIso: TODAY })],
  intakeSlots: [slot],
  lastActiveDateIso: TODAY,
});

const tab = (page: Page, name: string) => page.getByRole('tab', { name, selected: true });

async function intake(page: Page) {
  await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
  return page.evaluate((slotId) => {
    const { snapshot } = window.kalvioTest!.store.getState();
    const found = snapshot.intakeSlots.find(({ id }) => id === slotId);
    return [found?.status, found?.takenAtIso, snapshot.medications[0]?.remainingUnits];
  }, SLOT_ID);
}

test('a fresh device goes on offline to Today, and finds its data again after a reload', async ({ page }) => {
  await page.goto('/');
  await page.getByTestId('auth-continue-offline-btn').click();
  // A fresh browser may not remind yet, so the permissions open over Today at once.
  await page.getByTestId('permissions-later-btn').click();
  await expect(tab(page, 'Today')).toBeVisible();
  await page.evaluate(() => window.kalvioTest!.store.getState().renameSpace('Kowalscy'));

  await page.goto('/family');
  await expect(tab(page, 'Family')).toBeVisible();
  expect(await page.evaluate(() => window.kalvioTest!.store.getState().snapshot.spaceName)).toBe('Kowalscy');
});

test('a second tab is told that the app is open, and starts once the first is closed', async ({
  page,
  context,
}) => {
  await openFamily(page, family);
  await expect(tab(page, 'Today')).toBeVisible();
  const second = await context.newPage();
  await second.goto('/');
  await expect(second.getByText('Kalvio is already open')).toBeVisible();

  await page.close();
  await second.getByRole('button', { name: 'Try again' }).click();
  await expect(tab(second, 'Today')).toBeVisible();
});

test('a link to an intake opens it above Today, once, also after a reload', async ({ page }) => {
  await page.addInitScript(() => {
    const watch = () => {
      const below = document.elementFromPoint(innerWidth / 2, innerHeight - 20);
      if (below?.closest('[role=tablist]')) Object.assign(window, { hasShownToday: true });
      requestAnimationFrame(watch);
    };
    requestAnimationFrame(watch);
  });
  await openFamily(page, family, { at: `${TODAY}T07:00:00`, path: `/intake/${SLOT_ID}` });
  // A browser shows the address at once, the app its screen once the family is loaded.
  const openScreen = () =>
    page.evaluate(() => window.kalvioTest?.store.getState().initialized && location.pathname);
  const isOpen = () => expect.poll(openScreen).toBe(`/intake/${SLOT_ID}`);
  await isOpen();
  expect(await page.evaluate(() => 'hasShownToday' in window)).toBe(false);
  await page.goBack();
  await expect(tab(page, 'Today')).toBeVisible();
  await expect.poll(() => page.evaluate(() => 'hasShownToday' in window)).toBe(true);

  // A link that reaches the open app comes as such a message.
  await page.evaluate(
    (link) => window.postMessage({ kalvioLink: link }, location.origin),
    `kalvio://intake/${SLOT_ID}`,
  );
  await isOpen();
  await page.reload();
  await isOpen();
  await page.goBack();
  await expect(tab(page, 'Today')).toBeVisible();
});

test('tabs take one another’s place, and what lies above them leads back', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 900 });
  await openFamily(page, family, { path: '/family' });
  await expect(tab(page, 'Family')).toBeVisible();
  for (const name of ['Today', 'Cabinet', 'Profile']) {
    await page.getByRole('tab', { name }).click();
    await expect(tab(page, name)).toBeVisible();
  }
  await page.getByRole('tab', { name: 'History' }).click();
  await expect(page).toHaveURL('/history');
  await page.goBack();
  await expect(tab(page, 'Profile')).toBeVisible();
});

test('a screen reader can jump to the content of each page, and to the tabs', async ({ page }) => {
  const content = page.getByRole('main');
  const tabs = page.getByRole('navigation');
  await page.goto('/');
  await expect(content.getByTestId('auth-continue-offline-btn')).toBeVisible();
  await openFamily(page, family);
  for (const width of [412, 1280]) {
    await page.setViewportSize({ width, height: 900 });
    await page.goto('/profile');
    await expect(content.getByRole('heading', { name: 'Profile' })).toBeVisible();
    await expect(tabs.getByRole('tab', { name: 'Profile' })).toBeVisible();
    // The page below stays in the document.
    await page.getByRole('button', { name: /^Family settings/ }).click();
    await expect(content.getByRole('heading', { name: 'Family Settings' })).toBeVisible();
    await expect(tabs).toHaveCount(0);
  }
});

test('an address without a screen, or without a user, opens the app at its door', async ({ page }) => {
  await page.goto('/course/c1');
  await expect(page.getByTestId('auth-continue-offline-btn')).toBeVisible();
  await page.goto('/no/such/screen');
  await expect(page.getByTestId('auth-continue-offline-btn')).toBeVisible();
});

test('an invitation in capitals opens, and a link that leads nowhere does not hold the splash', async ({
  page,
}) => {
  await openFamily(page, family, { path: '/JOIN/FAM-12AB' });
  await expect(page).toHaveURL('/invite/FAM-12AB');

  await page.goto('/join/?token=%20');
  // A click waits until nothing covers its target.
  await page.getByRole('tab', { name: 'Cabinet' }).click();
  await expect(tab(page, 'Cabinet')).toBeVisible();
});

test('a Take pressed while the app was closed counts once, at its time', async ({ page }) => {
  await openFamily(page, family, { at: `${TODAY}T08:30:00` });
  await expect(tab(page, 'Today')).toBeVisible();
  const before = await intake(page);
  const pressed = {
    actionId: 'press-1',
    action: 'TAKE',
    timestampMs: new Date(`${TODAY}T08:04:00+03:00`).getTime(),
    slotId: SLOT_ID,
    medicationId,
    dateIso: TODAY,
    scheduledTime: '08:00',
  };
  // Where the notification's button leaves its press.
  await page.evaluate(async (action) => {
    const cache = await caches.open('kalvio-pressed-alarms');
    await cache.put(`/${action.actionId}`, new Response(JSON.stringify(action)));
  }, pressed);
  await page.reload();
  const taken = ['TAKEN', '08:04', Number(before[2]) - 1];
  await expect.poll(() => intake(page)).toEqual(taken);

  await page.evaluate((action) => window.kalvioTest!.emit('KalvioIntakeAction', action), pressed);
  await page.reload();
  await expect(tab(page, 'Today')).toBeVisible();
  await expect.poll(() => intake(page)).toEqual(taken);
  // A second count would follow shortly.
  await page.waitForTimeout(300);
  expect(await intake(page)).toEqual(taken);
});

test('a crash leaves a way on and loses nothing', async ({ page }) => {
  await openFamily(page, family, { at: `${TODAY}T07:00:00` });
  await expect(tab(page, 'Today')).toBeVisible();
  await page.evaluate(() => {
    const { store } = window.kalvioTest!;
    const { snapshot } = store.getState();
    Object.assign(window, { sound: snapshot });
    store.setState({ snapshot: { ...snapshot, members: JSON.parse('null') } });
  });
  const restart = page.getByRole('button', { name: 'Reload screen' });
  await expect(restart).toBeVisible();
  await page.evaluate(() => {
    const { sound } = window as unknown as { sound: typeof family };
    window.kalvioTest!.store.setState({ snapshot: sound });
  });
  await restart.click();
  await expect(tab(page, 'Today')).toBeVisible();
  expect(await intake(page)).toContain('UPCOMING');
});

test('feedback from an invitation says where it was written, without the code that lets people in', async ({
  page,
}) => {
  await openFamily(page, aSnapshot(), { path: '/invite/FAM-1234' });
  await page.getByTestId('feedback-fab-btn').click();
  await page.getByTestId('feedback-message-input').fill('I cannot join');
  const [request] = await Promise.all([
    page.waitForRequest('**/v1/feedback'),
    page.getByTestId('feedback-submit-btn').click(),
  ]);
  expect(request.postDataJSON()).toMatchObject({ screen: '/invite/[token]' });
  expect(request.postData()).not.toContain('FAM-1234');
});

test('a browser that lets the page store nothing says so, and does not blame another tab', async ({
  launchOptions,
  baseURL,
}, testInfo) => {
  const profile = testInfo.outputPath('profile');
  await mkdir(`${profile}/Default`, { recursive: true });
  const settings = { profile: { default_content_setting_values: { cookies: 2 } } };
  await writeFile(`${profile}/Default/Preferences`, JSON.stringify(settings));
  const context = await chromium.launchPersistentContext(profile, { ...launchOptions, baseURL });
  const page = await context.newPage();
  await page.goto('/');
  await expect(page.getByText(/^The browser gives this page no room to store anything/)).toBeVisible();
  await context.close();
});

for (const [where, fault] of [
  [
    "Safari's private window",
    "StorageManager.prototype.getDirectory = async () => { throw new DOMException('', 'UnknownError'); }",
  ],
  ['a page without HTTPS', "Object.defineProperty(navigator, 'locks', { value: undefined })"],
]) {
  test(`${where} says that the browser lets it store nothing`, async ({ page }) => {
    await page.route('**/database-*.js', async (route) => {
      const response = await route.fetch();
      await route.fulfill({ response, body: `${fault};${await response.text()}` });
    });
    await page.goto('/');
    await expect(page.getByText(/^The browser gives this page no room to store anything/)).toBeVisible();
  });
}

test('a page that the browser keeps for its back button saves its last change, leaves the data to the next one and comes back anew', async ({
  page,
  context,
}) => {
  const spaceName = (of: Page) => of.evaluate(() => window.kalvioTest!.store.getState().snapshot.spaceName);
  await openFamily(page, family);
  await expect(tab(page, 'Today')).toBeVisible();
  await page.evaluate(async () => {
    const { ensureSaved, renameSpace } = window.kalvioTest!.store.getState();
    // What the start has planned: a change made meanwhile would wait for it.
    await ensureSaved();
    void renameSpace('Kowalscy');
    dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true }));
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' });
  });
  // Between its listeners a browser lets promises go on, which a script that sends the event does not.
  await page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')));
  await page.evaluate(() => void window.dispatchEvent(new Event('visibilitychange')));

  const next = await context.newPage();
  await next.goto('/');
  await expect(tab(next, 'Today')).toBeVisible();
  expect(await spaceName(next)).toBe('Kowalscy');
  await next.evaluate(() => window.kalvioTest!.store.getState().renameSpace('Nowakowie'));
  await next.close();

  const comeBack = () => void dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  await Promise.all([page.waitForEvent('load'), page.evaluate(comeBack)]);
  await expect(tab(page, 'Today')).toBeVisible();
  expect(await spaceName(page)).toBe('Nowakowie');
});

test('a page that is left while it loads leaves the data to the next one as well', async ({
  page,
  context,
}) => {
  await page.route('**/main-*.js', () => {});
  await page.goto('/', { waitUntil: 'commit' });
  const holdsData = () => navigator.locks.query().then(({ held }) => held?.length);
  await expect.poll(() => page.evaluate(holdsData)).toBe(1);
  await page.evaluate(() => void dispatchEvent(new Event('beforeunload')));

  const next = await context.newPage();
  await next.goto('/');
  await expect(next.getByTestId('auth-continue-offline-btn')).toBeVisible();
});

test('a full disk is named as what keeps the app from opening', async ({ page, context, baseURL }) => {
  const browser = await context.newCDPSession(page);
  await browser.send('Storage.overrideQuotaForOrigin', { origin: String(baseURL), quotaSize: 1000 });
  await page.goto('/');
  await expect(page.getByText(/free some space on the disk/)).toBeVisible();
});
