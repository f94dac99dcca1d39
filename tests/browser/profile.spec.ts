import { expect, type Page } from '@playwright/test';
import { aCourse, aMedicine, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { openFamily, shownAlarms } from './openFamily';
import { test } from './test';

const TODAY = '2026-03-10';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function pickTime(page: Page, testId: string, value: string): Promise<void> {
  await page.getByTestId(testId).click();
  const input = page.locator('input[type=time]');
  await input.fill(value);
  await page.getByRole('button', { name: '✓' }).click();
  await expect(input).toHaveCount(0);
}

/** Notes which melodies the page plays, and plays them. */
async function listen(page: Page): Promise<() => Promise<string[]>> {
  await page.addInitScript(() => {
    const play = HTMLMediaElement.prototype.play;
    HTMLMediaElement.prototype.play = async function () {
      await play.call(this);
      const heard = JSON.parse(sessionStorage.getItem('heard') ?? '[]');
      sessionStorage.setItem('heard', JSON.stringify([...heard, this.src]));
    };
  });
  return async () => {
    // Read and emptied at once: what plays in between would be lost.
    const heard = await page.evaluate(() => {
      const played = sessionStorage.getItem('heard') ?? '[]';
      sessionStorage.removeItem('heard');
      return played;
    });
    return JSON.parse(heard).map((url: string) => /kalvio_(\w+?)\./.exec(url)?.[1]);
  };
}

/**
 * Stops before the app's own look at the clock, which comes in the twelfth second of a minute, and before a reminder gives
 * up its melody, a second after it.
 */
async function passMinute(page: Page, time: string): Promise<void> {
  const minute = new Date(`${TODAY}T${time}:00+03:00`).getTime();
  await page.clock.pauseAt(minute - 5000);
  await page.clock.runFor(5500);
  await page.clock.resume();
}

test('quiet hours, sound and language hold after a restart, on the screen and for what rings', async ({
  page,
  context,
  baseURL,
}) => {
  await context.grantPermissions(['notifications'], { origin: baseURL });
  const heard = await listen(page);
  const schedule = { kind: 'DAILY' as const, daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['14:00', '14:35'] };
  const family = aSnapshot({
    cabinetMedicines: [aMedicine()],
    medications: [aCourse({ startDateIso: TODAY, schedule })],
    intakeSlots: schedule.times.map((time) => aSlot({ dateIso: TODAY, scheduledTimeIso: time })),
    lastActiveDateIso: TODAY,
  });
  await openFamily(page, family, { at: `${TODAY}T13:57:00`, path: '/profile/reminders' });

  await pickTime(page, 'quiet-start', '13:30');
  await pickTime(page, 'quiet-end', '14:30');
  await page.getByTestId('melody-row').click();
  const forest = page.getByRole('radio', { name: 'Morning Forest' });
  await button(page, 'Play Morning Forest').click();
  await expect.poll(heard).toEqual(['birds']);
  await forest.click();
  await expect(forest).toBeChecked();
  await page.goto('/profile');
  await page.getByTestId('profile-language').click();
  await page.getByRole('radio', { name: 'Русский' }).click();
  await expect(page.getByRole('heading', { name: 'Профиль' })).toBeVisible();

  await page.reload();
  await expect(page.getByText('13:30–14:30')).toBeVisible();
  await page.getByText('Звук и тихие часы').click();
  await expect(page.getByTestId('melody-row')).toContainText('Утренний лес');

  // The first intake falls into the quiet hours, the second does not.
  await passMinute(page, '14:00');
  const reminder = { title: 'Kalvio · Время приёма', silent: true };
  await expect.poll(() => shownAlarms(page)).toEqual([reminder]);
  expect(await heard()).toEqual([]);
  await passMinute(page, '14:35');
  await expect.poll(heard).toEqual(['birds']);
});

test('the tests of the reminders are seen and heard', async ({ page, context, baseURL }) => {
  await context.grantPermissions(['notifications'], { origin: baseURL });
  const heard = await listen(page);
  await openFamily(page, aSnapshot(), { path: '/profile/reminders' });

  await button(page, 'Banner').click();
  const banner = page.getByTestId('live-intake-banner-card');
  await expect(banner).toContainText('Vitamin D3');
  await expect.poll(heard).toEqual(['soft_chime']);
  await page.getByTestId('live-banner-take-btn').click();
  await expect(page.getByText('Test: marked as taken')).toBeVisible();
  await expect(banner).toBeHidden();

  await button(page, 'Notification').click();
  await expect(page.getByText('Test notification sent with selected sound')).toBeVisible();
  await expect.poll(heard).toEqual(['soft_chime']);
  expect(await shownAlarms(page)).toMatchObject([{ title: 'Kalvio · Time for intake' }]);
});

test('the marks of a day are taken back one by one, with their stock', async ({ page }) => {
  const family = aSnapshot({
    cabinetMedicines: [aMedicine({ remainingUnits: 28 })],
    medications: [
      aCourse({
        startDateIso: TODAY,
        remainingUnits: 28,
        schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00', '10:00', '12:00'] },
      }),
    ],
    intakeSlots: [
      aSlot({ dateIso: TODAY, scheduledTimeIso: '12:00', status: 'MISSED', skipReason: 'FORGOT' }),
      aSlot({ dateIso: TODAY, scheduledTimeIso: '10:00', status: 'TAKEN', takenAtIso: '10:05' }),
      aSlot({ dateIso: TODAY, status: 'TAKEN', takenAtIso: '08:10' }),
    ],
    lastActiveDateIso: TODAY,
  });
  await openFamily(page, family, { at: `${TODAY}T13:00:00`, path: '/history' });
  const marked = page.getByText(/Reason: Forgot|Taken at/);
  const adherence = page.getByTestId('history-adherence');
  await expect(adherence).toHaveText('67%');

  // What moves under the finger stays marked.
  await button(page, 'Undo mark').first().dblclick();
  await expect(page.getByText('Skip mark undone')).toBeVisible();
  await expect(marked).toHaveText(['Taken at 10:05', 'Taken at 08:10']);
  for (const left of [1, 0]) {
    await page.clock.runFor(500);
    await button(page, 'Undo mark').first().click();
    await expect(marked).toHaveCount(left);
  }
  await expect(adherence).toHaveText('0%');

  // What is saved after the marks has waited for them.
  await page.evaluate(() => window.kalvioTest!.store.getState().setThemeMode('LIGHT'));
  await page.reload();
  await expect(adherence).toHaveText('0%');
  const { cabinetMedicines, intakeSlots } = await page.evaluate(
    () => window.kalvioTest!.store.getState().snapshot,
  );
  expect(cabinetMedicines[0].remainingUnits).toBe(30);
  expect(intakeSlots.filter(({ dateIso }) => dateIso === '2026-03-10').map(({ status }) => status)).toEqual([
    'DUE',
    'DUE',
    'DUE',
  ]);
});
