import { expect, type Page } from '@playwright/test';
import { aMedicine, aMember, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

/* Real prescriptions, entered as a new user would, mistakes included: from the wizard to the stock and the doctor. */

const TODAY = '2026-03-10';
const addDays = (dateIso: string, days: number) =>
  new Date(Date.parse(dateIso) + days * 86_400_000).toISOString().slice(0, 10);
const misha = aMember({
  id: 'misha',
  name: 'Misha',
  role: 'CHILD_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});
const family = aSnapshot({
  members: [aMember(), misha],
  cabinetMedicines: [aMedicine({ remainingUnits: 20 })],
  lastActiveDateIso: TODAY,
});

test.beforeEach(({ page }) => openFamily(page, family, { at: `${TODAY}T08:00:00`, path: '/course/new' }));

const snapshot = (page: Page) => page.evaluate(() => window.kalvioTest!.store.getState().snapshot);

async function press(page: Page, ...names: string[]) {
  for (const name of names) await page.getByRole('button', { name, exact: true }).click();
}

async function nameMedicine(page: Page, name: string) {
  await press(page, 'Next');
  await page.getByLabel('Name & strength').fill(name);
  await press(page, 'Next');
}

async function create(page: Page) {
  await page.getByTestId('wizard-step-chips').getByText('Review').click();
  await press(page, 'Create course');
  await expect(page).toHaveURL(/\/today$/);
}

/** How many intakes the days have, counted from today. */
function intakesOn(page: Page, days: number[]): Promise<number[]> {
  return page.evaluate(
    (dates) => {
      const { getState } = window.kalvioTest!.store;
      for (const date of dates) getState().ensureSlotsForDate(date);
      return dates.map(
        (date) => getState().snapshot.intakeSlots.filter((slot) => slot.dateIso === date).length,
      );
    },
    days.map((day) => addDays(TODAY, day)),
  );
}

async function openIntake(page: Page, dateIso = TODAY) {
  const slot = (await snapshot(page)).intakeSlots.find((slot) => slot.dateIso === dateIso);
  await page.goto(`/intake/${slot?.id}`);
}

/** Takes the open intake, and gives its dose and what is then left of each medicine. */
async function take(page: Page) {
  await page.getByTestId('intake-mark-taken-btn').click();
  await expect(page).toHaveURL(/\/today$/);
  const { intakeSlots, cabinetMedicines } = await snapshot(page);
  return {
    dose: intakeSlots.find(({ status }) => status === 'TAKEN')?.actualDoseAmount,
    left: Object.fromEntries(
      cabinetMedicines.map(({ name, form, remainingUnits }) => [`${name} ${form}`, remainingUnits]),
    ),
  };
}

async function expectReport(page: Page, text: RegExp, memberId = 'member_anna') {
  await page.goto(`/report/doctor?memberId=${memberId}`);
  await expect(page.locator('body')).toContainText(text);
}

test('digoxin, 250 mcg, first typed as 0.25 mg', async ({ page }) => {
  await nameMedicine(page, 'Digoxin 0.25 mg');
  await press(page, 'mg', 'Next', 'Next', '1× / day');
  const amount = page.getByLabel('Amount (mg)');
  // The field selects its text a moment after it gets the focus, sooner than a person types.
  await amount.focus();
  await expect.poll(() => page.evaluate(() => String(getSelection()))).toBe('100');
  await amount.pressSequentially('0.25');
  await press(page, 'Next');
  await expect(page.getByTestId('wizard-error')).toContainText('0.25 mg is 250 mcg');
  await page.getByTestId('wizard-step-chips').getByText('Review').click();
  await expect(page.getByLabel('Amount (mg)')).toHaveValue('0.25');
  await press(page, 'mcg');
  await create(page);
  expect(await intakesOn(page, [0, 30, 400])).toEqual([1, 1, 1]);

  await openIntake(page);
  await press(page, 'Edit time / dose');
  await page.getByLabel('Amount (mcg)').fill('0.25');
  await page.getByTestId('intake-mark-taken-btn').click();
  await expect(page.getByText('Enter a dose from 5 to 5000 mcg').first()).toBeVisible();
  await page.getByLabel('Amount (mcg)').fill('250');
  expect(await take(page)).toMatchObject({ dose: 250, left: { 'Digoxin 0.25 mg TABLET': 29 } });
  await expectReport(page, /Digoxin.*250 mcg/);
});

test('a patch every 3 days, first typed as 72 hours', async ({ page }) => {
  await nameMedicine(page, 'Fentanyl');
  await page.getByRole('button', { name: /all/i }).click();
  await page.getByTestId('wizard-form-patch').click();
  await press(page, 'Next', 'Every N hours');
  await page.getByLabel('Interval (hours)').fill('72');
  await press(page, 'Next');
  await expect(page.getByTestId('wizard-error')).toContainText('choose "Every N days"');
  await press(page, 'Every N days', 'Every 3 days');
  await create(page);
  expect(await intakesOn(page, [0, 1, 2, 3, 6])).toEqual([1, 0, 0, 1, 1]);

  await openIntake(page);
  expect(await take(page)).toMatchObject({ dose: 1, left: { 'Fentanyl PATCH': 9 } });
  await expectReport(page, /Fentanyl.*every 3 days/i);
});

test('a taper from 40 to 5 mg, typed stage by stage', async ({ page }) => {
  await nameMedicine(page, 'Prednisolone 5 mg');
  await press(page, 'mg', 'Next', 'Next', '1× / day');
  const amounts = page.getByLabel('Amount (mg)');
  await press(page, 'Next');
  await page.getByRole('switch', { name: /titration/i }).click();
  await press(page, 'Next');
  await amounts.nth(0).fill('40');
  await amounts.nth(1).fill('0.3');
  await press(page, 'Next');
  await expect(page.getByTestId('wizard-error')).toContainText('0.3 mg is 300 mcg');
  await amounts.nth(1).fill('30');
  await expect(page.getByTestId('wizard-error')).toBeHidden();
  for (const [index, dose] of ['20', '10', '5'].entries()) {
    await press(page, 'Add titration stage');
    await amounts.nth(index + 2).fill(dose);
  }
  await page.getByTestId('wizard-step-chips').getByText('Review').click();
  await expect(page.getByTestId('wizard-summary')).toContainText('Dose: 40 mg');
  await create(page);
  const [{ schedule }] = (await snapshot(page)).medications;
  const titrationSteps = [40, 30, 20, 10, 5].map((doseAmount) => ({ doseAmount, durationValue: 7 }));
  expect(schedule).toMatchObject({ titrationSteps });
});

test('a taper of 40, 20 and 10 mg', async ({ page }) => {
  await nameMedicine(page, 'Prednisolone 10 mg');
  await press(page, 'mg', 'Next', 'Next', '1× / day');
  await page.getByLabel('Amount (mg)').fill('40');
  await press(page, 'Next');
  await page.getByRole('switch', { name: /titration/i }).click();
  await create(page);

  const [{ id }] = (await snapshot(page)).medications;
  await page.goto(`/course/${id}/edit`);
  await press(page, 'Add titration stage');
  const stages = page.getByLabel('Dose (mg)');
  await expect(stages.first()).toHaveValue('40');
  await stages.nth(1).fill('20');
  await stages.nth(2).fill('0.1');
  await press(page, 'Save course settings');
  await expect(page.getByText('Enter a dose from 0.5 to 5000 mg').first()).toBeVisible();
  await stages.nth(2).fill('10');
  await press(page, 'Save course settings');
  await expect(page).toHaveURL(/\/today$/);

  const eleventh = addDays(TODAY, 10);
  await page.clock.setSystemTime(new Date(`${eleventh}T08:00:00+03:00`));
  await page.goto(`/course/${id}`);
  await expect(page.getByLabel('Dosage (mg)')).toHaveValue('20');
  await openIntake(page, eleventh);
  expect(await take(page)).toMatchObject({ dose: 20, left: { 'Prednisolone 10 mg TABLET': 28 } });
  await expectReport(page, /Prednisolone.*40 mg.*20 mg.*10 mg/);
});

test('40 mg for ten days, then a taper that the doctor orders', async ({ page }) => {
  await nameMedicine(page, 'Prednisolone');
  await press(page, 'mg', 'Next', 'Next', '1× / day');
  await page.getByLabel('Amount (mg)').fill('40');
  await create(page);
  const [{ id }] = (await snapshot(page)).medications;
  const goTo = async (day: number, path: string) => {
    await page.clock.setSystemTime(new Date(`${addDays(TODAY, day)}T08:00:00+03:00`));
    await page.goto(path);
  };

  await goTo(10, `/course/${id}/edit`);
  for (const [index, dose] of ['30', '20', '10'].entries()) {
    await press(page, 'Add titration stage');
    await page.getByLabel('Dose (mg)').nth(index).fill(dose);
    await page.getByLabel('Duration (days)').nth(index).fill('5');
  }
  await press(page, 'Save course settings');
  await expect(page).toHaveURL(/\/today$/);
  for (const [day, dose] of [
    [10, '30 mg'],
    [15, '20 mg'],
    [20, '10 mg'],
  ] as const) {
    await goTo(day, '/today');
    await expect(page.getByText(dose).first()).toBeVisible();
  }
  await page.goto(`/intake/slot_${id}_${addDays(TODAY, 5)}_0830`);
  await expect(page.getByText('40 mg').first()).toBeVisible();
});

test('a pill of 21 days and a pause of 7, for a year', async ({ page }) => {
  await nameMedicine(page, 'Jarina');
  await press(page, 'Next', 'Cycle with pauses', 'Next', '1× / day', 'Next');
  await expect(page.getByRole('button', { name: 'Ongoing', pressed: true })).toBeVisible();
  await page.getByRole('button', { name: /Custom/ }).click();
  await page.getByTestId('wizard-custom-days').fill('365');
  await press(page, 'Next');
  await page.getByLabel('Pause days').fill('0');
  await press(page, 'Next');
  await expect(page.getByTestId('wizard-error')).toContainText('Enter a whole number from 1');
  await page.getByLabel('Pause days').fill('7');
  await create(page);
  expect(await intakesOn(page, [20, 21, 27, 28, 30, 364, 365])).toEqual([1, 0, 0, 1, 1, 1, 0]);

  await openIntake(page);
  expect(await take(page)).toMatchObject({ dose: 1, left: { 'Jarina TABLET': 29 } });
  await expectReport(page, /Jarina.*21.*7/);
});

test("a child's syrup beside tablets of the same name", async ({ page }) => {
  await page.getByRole('radio', { name: 'Misha' }).click();
  await nameMedicine(page, 'Paracetamol');
  await page.getByTestId('wizard-form-syrup').click();
  await press(page, 'Next', 'Next');
  await page.getByLabel('Amount (ml)').fill('7,5');
  await create(page);
  expect(await intakesOn(page, [0, 1])).toEqual([2, 2]);

  await openIntake(page);
  expect(await take(page)).toEqual({
    dose: 7.5,
    left: { 'Paracetamol TABLET': 20, 'Paracetamol SYRUP': 92.5 },
  });
  await expectReport(page, /Paracetamol.*7.5 ml/, 'misha');
});
