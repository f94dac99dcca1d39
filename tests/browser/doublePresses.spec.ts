import { expect, type Locator, type Page } from '@playwright/test';
import { aCourse, aMember, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

async function middleOf(button: Locator) {
  const box = await button.boundingBox();
  if (!box) throw new Error('The button is not there');
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}

/** As many people press: the second half falls on whatever has come under the finger meanwhile. */
async function pressTwice(page: Page, { x, y }: { x: number; y: number }) {
  await page.mouse.move(x, y);
  for (const clickCount of [1, 2]) {
    await page.mouse.down({ clickCount });
    await page.mouse.up({ clickCount });
    await page.waitForTimeout(150);
  }
  await page.waitForTimeout(700);
}

const statuses = (page: Page) =>
  page.evaluate(() => window.kalvioTest?.store.getState().snapshot.medications.map(({ status }) => status));

async function openCourse(page: Page, tab: string) {
  const course = aCourse({ cabinetMedicineId: null });
  await openFamily(page, aSnapshot({ members: [aMember()], medications: [course] }));
  await page.goto(`/course/${course.id}`);
  await page.getByRole('tab', { name: tab }).click();
}

test('a double press on what deletes a course only asks', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await openCourse(page, 'Done / Archive');
  const ask = page.getByTestId('course-archive-delete-btn');
  const dialog = page.getByRole('dialog');
  const answer = dialog.getByRole('button', { name: /^Delete/ });
  await ask.click();
  const [{ y: asked }, { x, y: answered }] = [await middleOf(ask), await middleOf(answer)];
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await expect(dialog).toHaveCount(0);
  // On a screen of this height the answer comes where the finger is.
  await page.setViewportSize({ width: 360, height: Math.round(740 + 2 * (asked - answered)) });
  await page.waitForTimeout(500);

  await pressTwice(page, { x, y: (await middleOf(ask)).y });
  await expect(answer).toBeVisible();
  expect(await statuses(page)).toEqual(['ACTIVE']);
});

test('a double press pauses a course, and another one resumes it', async ({ page }) => {
  await openCourse(page, 'Pause / Resume');
  for (const [label, status] of [
    ['Pause course', 'PAUSED'],
    ['Resume now', 'ACTIVE'],
  ]) {
    await pressTwice(page, await middleOf(page.getByRole('button', { name: label })));
    expect(await statuses(page)).toEqual([status]);
  }
});

test('a key held down pauses a course and does not resume it', async ({ page }) => {
  await openCourse(page, 'Pause / Resume');
  await page.getByRole('button', { name: 'Pause course' }).focus();
  for (let repetition = 0; repetition < 3; repetition++) {
    await page.keyboard.down('Enter');
    await page.waitForTimeout(500);
  }
  await page.keyboard.up('Enter');
  expect(await statuses(page)).toEqual(['PAUSED']);
});

test('a double press on a choice leaves alone the row that comes under the finger', async ({ page }) => {
  await openFamily(page, aSnapshot({ members: [aMember()] }), { path: '/profile/reminders' });
  const below = page.getByRole('button', { name: /^Remind in advance/ });
  const row = page.getByRole('button', { name: /^Repeat if missed/ });
  await pressTwice(page, await middleOf(row));
  await pressTwice(page, await middleOf(page.getByRole('radio', { name: /^Off/ })));
  await expect(row).toHaveText(/Off/);
  await expect(row).toHaveAttribute('aria-expanded', 'false');
  await expect(below).toHaveAttribute('aria-expanded', 'false');
});

test('a double press deletes one stage of a course', async ({ page }) => {
  const course = aCourse({
    cabinetMedicineId: null,
    startDateIso: '2099-01-01',
    schedule: {
      kind: 'COURSE',
      takeDays: 21,
      pauseDays: 7,
      repeatCount: null,
      pauseStartMode: 'FROM_PLANNED_CYCLE_END',
      times: ['08:00'],
      titrationSteps: [2, 3, 4].map((doseAmount) => ({ doseAmount, durationValue: 7, isCycles: false })),
    },
  });
  await openFamily(page, aSnapshot({ members: [aMember()], medications: [course] }), {
    path: `/course/${course.id}/edit`,
  });
  const stages = page.getByRole('button', { name: /^Delete stage/ });
  await expect(stages).toHaveCount(3);
  await stages.first().scrollIntoViewIfNeeded();
  await pressTwice(page, await middleOf(stages.first()));
  await expect(stages).toHaveCount(2);
});
