import { readFileSync } from 'node:fs';
import { expect, type Page } from '@playwright/test';
import { hasAlarms, shownAlarms } from './openFamily';
import { test } from './test';

const MORNING = new Date('2026-03-10T07:50:00+03:00');
const PHONE = { width: 412, height: 915 };
const WIDE = { width: 1280, height: 900 };

interface Texts {
  auth: {
    welcome: { headline: string };
    onboarding: { steps: Record<string, { title: string; titlePlain?: string }> };
  };
  notifications: { planner: { maskedIntakeTitle: string } };
}

function textsOf(language: string): Texts {
  const read = (name: string) => JSON.parse(readFileSync(`src/texts/${language}/${name}.json`, 'utf8'));
  return { auth: read('auth'), notifications: read('notifications') };
}

const goOn = (page: Page) => page.getByTestId('onboarding-primary-btn').click();
const fill = (page: Page, field: string, text: string) =>
  page.getByTestId(`onboarding-${field}-input`).fill(text);

async function openOnboarding(page: Page) {
  await page.clock.install({ time: MORNING });
  await page.goto('/');
  await page.getByTestId('auth-open-onboarding-btn').click();
  await expect(page.getByTestId('onboarding-owner-name-input')).toBeVisible();
}

const family = (page: Page) =>
  page.evaluate(() => {
    const { members, medications, spaceName } = window.kalvioTest!.store.getState().snapshot;
    return {
      spaceName,
      names: members.map(({ name }) => name),
      courses: medications.map(({ name, schedule }) => [name, 'times' in schedule ? schedule.times : null]),
    };
  });

for (const { language, changes, viewport } of [
  { language: 'en', changes: 0, viewport: PHONE },
  { language: 'be', changes: 1, viewport: WIDE },
  { language: 'kk', changes: 2, viewport: PHONE },
  { language: 'ru', changes: 3, viewport: WIDE },
]) {
  test(`from the first page to the first reminder, ${viewport.width} wide, in "${language}"`, async ({
    page,
    context,
    baseURL,
  }) => {
    const { auth, notifications } = textsOf(language);
    const titles = Object.values(auth.onboarding.steps).map(({ title, titlePlain }) => titlePlain ?? title);
    const expectTitle = (title: string | undefined) =>
      expect(page.getByRole('heading', { level: 1 })).toHaveText(title ?? '');
    await context.grantPermissions(['notifications'], { origin: baseURL });
    await page.setViewportSize(viewport);
    await page.clock.install({ time: MORNING });

    await page.goto('/');
    for (let press = 0; press < changes; press++) await page.getByTestId('auth-language-btn').click();
    await expectTitle(auth.welcome.headline);
    await page.getByTestId('auth-open-onboarding-btn').click();

    await expectTitle(titles.shift());
    await fill(page, 'owner-name', 'Anna Lee');
    await fill(page, 'space-name', 'Our home');
    await goOn(page);
    await expectTitle(titles.shift());
    await fill(page, 'member-name', 'Mary');
    await goOn(page);
    await expectTitle(titles.shift());
    await fill(page, 'medication-name', 'Vitamin D3');
    await goOn(page);
    await expectTitle(titles.shift());
    await page.getByTestId('onboarding-time-input').click();
    await page.locator('dialog input').fill('08:05');
    await page.locator('dialog').getByRole('button', { name: '✓' }).click();
    await goOn(page);
    for (const title of titles) {
      await expectTitle(title);
      await goOn(page);
    }

    await expect(page).toHaveURL(/\/today$/);
    expect(await family(page)).toEqual({
      spaceName: 'Our home',
      names: ['Anna Lee', 'Mary'],
      courses: [['Vitamin D3', ['08:05']]],
    });
    const banner = page.getByTestId('live-intake-banner-card');
    await expect(banner).toBeHidden();
    await hasAlarms(page);
    await page.clock.runFor('15:05');
    await expect(banner).toContainText('Vitamin D3');
    await expect(banner).toContainText('Mary');
    await expect
      .poll(() => shownAlarms(page))
      .toMatchObject([{ title: notifications.planner.maskedIntakeTitle }]);
  });
}

test('pressing twice, going back and coming back leave one of everything', async ({ page }) => {
  await openOnboarding(page);
  await fill(page, 'owner-name', 'Anna');
  const pressTwice = async () => {
    const box = await page.getByTestId('onboarding-primary-btn').boundingBox();
    if (!box) throw new Error('The button is not there');
    await page.mouse.move(box.x + box.width / 2, box.y + box.height / 2);
    for (const clickCount of [1, 2]) {
      await page.mouse.down({ clickCount });
      await page.mouse.up({ clickCount });
      await page.waitForTimeout(150);
    }
  };
  await pressTwice();
  await fill(page, 'member-name', 'Mary');
  await pressTwice();
  await expect(page.getByText('Who takes it: Mary')).toBeVisible();
  await fill(page, 'medication-name', 'Iron');
  await pressTwice();
  await expect(page.getByTestId('onboarding-time-input')).toBeVisible();
  await expect(page.getByText('Who takes it: Mary')).toBeVisible();
  await goOn(page);
  await expect(page.getByText('Step 5 of 7')).toBeVisible();

  // What has been added stands still on the way back.
  const back = page.getByTestId('onboarding-back-btn');
  await back.click();
  await expect(page.getByTestId('onboarding-added-time')).toHaveValue('08:30');
  await expect(page.getByTestId('onboarding-added-time')).not.toBeEditable();
  await back.click();
  await back.click();
  await expect(page.getByTestId('onboarding-member-name-input')).not.toBeEditable();
  await back.click();
  await back.click();

  await page.getByTestId('auth-open-onboarding-btn').click();
  await expect(page.getByTestId('onboarding-owner-name-input')).toHaveValue('Anna');
  await goOn(page);
  await fill(page, 'member-name', 'mary');
  await goOn(page);
  await fill(page, 'medication-name', 'Iron');
  await goOn(page);
  await goOn(page);
  await expect(page.getByText('Step 5 of 7')).toBeVisible();
  await page.getByTestId('onboarding-skip-btn').click();
  await expect(page).toHaveURL(/\/(today|permissions-setup)$/);
  expect(await family(page)).toMatchObject({ names: ['Anna', 'Mary'], courses: [['Iron', ['08:30']]] });
});

test('the first medication is its owner’s where nobody was added before it', async ({ page }) => {
  await openOnboarding(page);
  await fill(page, 'owner-name', 'Anna');
  await goOn(page);
  await goOn(page);
  await expect(page.getByText('Who takes it: Anna')).toBeVisible();
  await fill(page, 'medication-name', 'Iron');
  await goOn(page);
  await goOn(page);
  await expect(page.getByText('Step 5 of 7')).toBeVisible();
  for (let step = 5; step > 2; step--) await page.getByTestId('onboarding-back-btn').click();
  await fill(page, 'member-name', 'Olya');
  await goOn(page);
  await expect(page.getByText('Who takes it: Anna')).toBeVisible();
});

test('without answers the way leads through the permissions to Today, and does so once', async ({ page }) => {
  await openOnboarding(page);
  // Without a medication there is no time to choose.
  for (const step of [1, 2, 3, 5, 6, 7]) {
    await expect(page.getByText(`Step ${step} of 7`)).toBeVisible();
    await goOn(page);
  }
  await expect(page).toHaveURL(/\/permissions-setup$/);
  await page.getByTestId('permissions-later-btn').click();
  await expect(page).toHaveURL(/\/today$/);
  await page.reload();
  await expect(page.getByRole('tab', { selected: true })).toBeVisible();
  await page.clock.runFor('00:05');
  await expect(page).toHaveURL(/\/today$/);
});

test('a browser without notifications, like that of an iPhone, says so once and blames no setting', async ({
  page,
}) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'Notification'));
  await page.goto('/');
  await page.getByTestId('auth-continue-offline-btn').click();
  const reason = 'This browser shows no notifications from web pages.';
  await expect(page.getByTestId('permission-notifications')).toContainText(reason);
  await page.getByTestId('permissions-done-btn').click();
  await expect(page.getByRole('tab', { selected: true })).toBeVisible();
  await expect(page.getByText('Notifications are disabled')).toBeHidden();

  await page.goto('/profile/reminders');
  await expect(page.getByTestId('notification-access')).toContainText('Mobile app');
  await page.getByRole('button', { name: 'Notification', exact: true }).click();
  await expect(page.getByText(reason)).toBeVisible();
});

test('who has just allowed notifications is not told on Today that they are off', async ({
  page,
  context,
  baseURL,
}) => {
  await openOnboarding(page);
  for (const step of [1, 2, 3]) {
    await expect(page.getByText(`Step ${step} of 7`)).toBeVisible();
    await goOn(page);
  }
  await expect(page.getByText('Step 5 of 7')).toBeVisible();
  await context.grantPermissions(['notifications'], { origin: baseURL });
  await goOn(page);
  await page.getByTestId('onboarding-skip-btn').click();
  await expect(page.getByRole('tab', { selected: true })).toBeVisible();
  await expect(page.getByText('Notifications are disabled')).toBeHidden();
});
