import { expect, type Page } from '@playwright/test';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const TODAY = '2026-10-07';

/** Anna takes Paracetamol in the morning and late in the evening, and has little of it left. */
const family = aSnapshot({
  members: [aMember()],
  cabinetMedicines: [aMedicine({ remainingUnits: 2 })],
  medications: [
    aCourse({
      startDateIso: TODAY,
      schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00', '23:50'] },
    }),
  ],
  intakeSlots: [
    aSlot({ id: 'morning', dateIso: TODAY, status: 'TAKEN', takenAtIso: '08:00' }),
    aSlot({ id: 'evening', dateIso: TODAY, scheduledTimeIso: '23:50' }),
  ],
  lastActiveDateIso: TODAY,
});

async function openToday(page: Page, time = '10:00') {
  await openFamily(page, family, { at: `${TODAY}T${time}:00`, path: '/today' });
  await expect(page.getByTestId(`date-pager-${TODAY}`)).toBeVisible();
}

const selectedDate = (page: Page) => page.evaluate(() => window.kalvioTest?.store.getState().selectedDateIso);

test('the calendar opens by keyboard, is left by Escape and gives the focus back', async ({ page }) => {
  await openToday(page);
  const opener = page.getByTestId('today-month-btn');
  const calendar = page.getByRole('dialog', { name: 'October 2026' });

  await opener.focus();
  await page.keyboard.press('Enter');
  await expect(calendar).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(calendar).toBeHidden();
  await expect(opener).toBeFocused();
});

test('a date of another month is chosen by keyboard alone, and shows its week', async ({ page }) => {
  await openToday(page);
  await page.getByTestId('today-month-btn').focus();
  await page.keyboard.press('Enter');
  await page.getByTestId('month-next-btn').focus();
  for (let month = 0; month < 3; month++) await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog', { name: 'January 2027' })).toBeVisible();
  await page.getByTestId('month-day-2027-01-01').focus();
  await page.keyboard.press('Enter');

  await expect(page.getByTestId('date-pager-2027-01-01')).toHaveAttribute('aria-pressed', 'true');
  await expect(page.getByTestId('date-pager-2026-12-28')).toBeVisible();
  await expect(page.getByTestId('today-month-btn')).toBeFocused();
});

test('a double press on a date chooses it, and presses nothing that lies beneath', async ({ page }) => {
  await openToday(page);
  await page.getByTestId('today-month-btn').click();
  await page.getByTestId('month-day-2026-10-28').dblclick();
  await expect.poll(() => selectedDate(page)).toBe('2026-10-28');
  await page.waitForTimeout(300);
  expect(new URL(page.url()).pathname).toBe('/today');
});

test('an intake put off past midnight leaves the day and stands in the next', async ({ page }) => {
  await openToday(page, '23:55');
  await page.getByTestId('hero-snooze-btn').click();
  await page.getByRole('button', { name: '+15 min, tomorrow 00:10' }).click();
  await expect(page.getByTestId('slot-card-evening')).toBeHidden();
  await page.getByTestId('date-pager-2026-10-08').click();
  await expect(page.getByTestId('slot-card-evening')).toContainText('00:10');
});

test('a swipe turns the week, and chooses no day on its way', async ({ page }) => {
  await openToday(page);
  const chosen = await page.evaluateHandle(() => {
    const dates: string[] = [];
    window.kalvioTest?.store.subscribe(({ selectedDateIso }, former) => {
      if (selectedDateIso !== former.selectedDateIso) dates.push(selectedDateIso);
    });
    return dates;
  });
  const day = await page.getByTestId('date-pager-2026-10-10').boundingBox();
  if (!day) throw new Error('The strip is not shown');
  const [x, y] = [day.x + day.width / 2, day.y + 20];
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x - 80, y, { steps: 8 });
  await page.mouse.up();
  await expect(page.getByTestId('date-pager-2026-10-14')).toHaveAttribute('aria-pressed', 'true');
  expect(await chosen.jsonValue()).toEqual(['2026-10-14']);
});

test('the inbox opens what an entry is about, and Today is there again after going back', async ({
  page,
}) => {
  await openToday(page);
  const inbox = page.getByRole('dialog', { name: 'Notifications' });
  await page.getByTestId('today-notifications-btn').click();
  await inbox.getByRole('tab', { name: 'Cabinet' }).click();
  await inbox.getByRole('button', { name: /^Running low: Paracetamol/ }).click();
  await expect(page).toHaveURL(/\/cabinet\/cab_paracetamol$/);
  await page.goBack();
  await expect(page.getByTestId('today-month-btn')).toBeVisible();
  await expect(inbox).toBeHidden();

  await page.getByTestId('today-notifications-btn').click();
  await inbox.getByRole('button', { name: 'Mark all as read' }).click();
  await page.keyboard.press('Escape');
  await expect(page.getByTestId('today-notifications-badge')).toBeHidden();
});

test('in a wide window a chosen intake is taken and undone beside the day', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 900 });
  await openToday(page);
  const inspector = page.getByTestId('slot-inspector');
  await expect(inspector).toContainText('23:50');
  await page
    .getByTestId('slot-card-morning')
    .getByRole('button', { name: /^Paracetamol/ })
    .click();
  await expect(inspector).toContainText('08:00');
  await inspector.getByRole('button', { name: 'Undo intake' }).click();
  await expect(inspector).toContainText('3 tab.');
  await inspector.getByRole('button', { name: 'Taken' }).click();
  await expect(inspector).toContainText('2 tab.');
});
