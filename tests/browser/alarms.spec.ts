import { expect, type Page } from '@playwright/test';
import { aCourse, aMedicine, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { hasAlarms, openFamily, shownAlarms } from './openFamily';
import { test } from './test';

const TODAY = '2026-03-10';

/** Opens the app on Anna's course of one Paracetamol a day, at the given time of the page's zone. */
async function openAt(page: Page, time: string): Promise<void> {
  await page.clock.install({ time: new Date(`${TODAY}T${time}+03:00`) });
  await page.goto('/');
  await page.waitForFunction(() => window.kalvioTest !== undefined);
  const family = aSnapshot({
    cabinetMedicines: [aMedicine()],
    medications: [aCourse({ startDateIso: TODAY })],
    intakeSlots: [aSlot({ dateIso: TODAY })],
    lastActiveDateIso: TODAY,
  });
  await page.evaluate((snapshot) => window.kalvioTest?.saveFamily(snapshot), family);
  await page.reload();
  await hasAlarms(page);
}

test('an intake rings at its time, and is quiet once it is taken', async ({ page, context, baseURL }) => {
  await context.grantPermissions(['notifications'], { origin: baseURL });
  await openAt(page, '07:50:00');
  const banner = page.getByTestId('live-intake-banner-card');

  // However long the start took.
  await page.clock.pauseAt(new Date(`${TODAY}T07:59:30+03:00`));
  await expect(banner).toBeHidden();
  // Before the app's own look at the clock, which comes in the twelfth second of a minute.
  await page.clock.runFor('00:35');
  await page.clock.resume();
  await expect(banner).toContainText('Paracetamol');
  await expect.poll(() => shownAlarms(page)).toMatchObject([{ title: 'Kalvio · Dose time' }]);

  await page.getByTestId('live-banner-take-btn').click();
  await expect(banner).toBeHidden();
  await expect.poll(() => shownAlarms(page)).toEqual([]);
  // The reminder after ten minutes is gone with the intake.
  await page.clock.runFor('15:00');
  await expect(banner).toBeHidden();
  expect(await shownAlarms(page)).toEqual([]);
});

test('of two medicines due together, a double press takes one and the other follows', async ({ page }) => {
  const names = ['Aspirin', 'Bisoprolol'];
  const family = aSnapshot({
    medications: names.map((name) => aCourse({ id: name, name, startDateIso: TODAY })),
    intakeSlots: names.map((name) => aSlot({ medicationId: name, dateIso: TODAY })),
    lastActiveDateIso: TODAY,
  });
  await openFamily(page, family, { at: `${TODAY}T07:58:00` });
  await hasAlarms(page);
  const banner = page.getByTestId('live-intake-banner-card');
  const taken = () =>
    page.evaluate(
      () =>
        window.kalvioTest?.store.getState().snapshot.intakeSlots.filter(({ status }) => status === 'TAKEN')
          .length,
    );

  await page.clock.runFor('02:30');
  await page.getByTestId('live-banner-take-btn').dblclick();
  await expect.poll(taken).toBe(1);
  await page.clock.runFor('01:00');
  await page.getByTestId('live-banner-take-btn').click();
  await expect(banner).toBeHidden();
  expect(await taken()).toBe(2);
});
