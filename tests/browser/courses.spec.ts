import { expect, type Page } from '@playwright/test';
import { courseFamily, TODAY } from './courseFamily';
import { openFamily } from './openFamily';
import { test } from './test';

async function open(page: Page, path: string): Promise<void> {
  await openFamily(page, courseFamily, { at: `${TODAY}T08:20:00` });
  await visit(page, path);
}

/** An address opens Today first, and its own screen above it. */
async function visit(page: Page, path: string): Promise<void> {
  await page.goto(path);
  await expect(
    page.getByRole('heading', { name: /^(Manage|Medication|Advanced) course|^Intake details/ }),
  ).toBeVisible();
}

const courseOf = (page: Page, id: string) =>
  page.evaluate(
    (courseId) => window.kalvioTest?.store.getState().snapshot.medications.find((one) => one.id === courseId),
    id,
  );
const slotOf = (page: Page, id: string) =>
  page.evaluate(
    (slotId) => window.kalvioTest?.store.getState().snapshot.intakeSlots.find((one) => one.id === slotId),
    id,
  );

async function pick(page: Page, testId: string, value: string): Promise<void> {
  await page.getByTestId(testId).click();
  const input = page.locator('input[type=date], input[type=time]');
  await input.fill(value);
  await page.getByRole('button', { name: '✓' }).click();
  await expect(input).toHaveCount(0);
}

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

test('a dose and a time are changed for all intakes to come', async ({ page }) => {
  await open(page, '/course/daily');
  await page.getByLabel('Dosage (tab.)').fill('1,5');
  await pick(page, 'course-edit-time-1', '21:15');
  await button(page, 'Save').click();
  await expect(page.getByText('Past intake history (4 records)')).toBeVisible();
  await button(page, 'Apply to future').click();

  await expect(page.getByText('Course changes applied to future doses')).toBeVisible();
  await expect(page.getByText('Next dose: Today at 21:15')).toBeVisible();
  expect(await courseOf(page, 'daily')).toMatchObject({
    doseAmount: 1.5,
    unitsPerIntake: 1.5,
    dailyConsumption: 3,
    schedule: { times: ['08:00', '21:15'] },
  });
  expect(await slotOf(page, 'slot_daily_2026-03-10_2000')).toBeUndefined();
  expect(await slotOf(page, 'slot_daily_2026-03-10_0800')).toMatchObject({
    status: 'TAKEN',
    actualDoseAmount: 1,
  });
});

test('a dose that changes on a later day holds from that day on, whatever else is edited', async ({
  page,
}) => {
  await open(page, '/course/daily');
  await page.getByLabel('Dosage (tab.)').fill('2');
  await page.getByRole('tab', { name: 'From date' }).click();
  await pick(page, 'course-effective-date-btn', '2026-03-12');
  await expect(page.getByText('2 tab. at 08:00, 20:00')).toBeVisible();
  await button(page, 'Apply from Mar 12').click();
  await expect(page.getByTestId('course-coming-change')).toHaveText(
    'From Mar 12: 2 tab. · Daily · 08:00, 20:00',
  );

  await page.getByRole('tab', { name: 'Edit' }).click();
  await pick(page, 'course-edit-time-1', '21:15');
  const save = async () => {
    await button(page, 'Save').click();
    await button(page, 'Apply to future').click();
  };
  await save();
  await expect(page.getByText('From Mar 12: 2 tab. · Daily · 08:00, 21:15')).toBeVisible();
  for (const [date, dose] of [
    ['2026-03-11', '1 tab. · Tablets'],
    ['2026-03-12', '2 tab. · Tablets'],
  ]) {
    await visit(page, `/intake/slot_daily_${date}_2115`);
    await expect(page.getByText(dose)).toBeVisible();
  }

  await visit(page, '/course/daily');
  await page.getByLabel('Dosage (tab.)').fill('3');
  await save();
  await expect(page.getByText('The change planned from Mar 12 no longer applies')).toBeVisible();
});

test('a save that fails says so and leaves what was entered', async ({ page }) => {
  const breakDisk = () =>
    page.evaluate(() => {
      const fail = () => Promise.reject(new Error('disk full'));
      window.kalvioTest?.store.setState({ updateCourse: fail, setCourseStatus: fail, skipSlot: fail });
    });
  const courseMessage = page.getByText('Could not save course. Please try again.');
  const clearToast = () => page.evaluate(() => window.kalvioTest?.store.getState().showToast(null));

  await open(page, '/course/daily');
  await breakDisk();
  await page.getByLabel('Dosage (tab.)').fill('3');
  await button(page, 'Save').click();
  await button(page, 'Apply to future').click();
  await expect(courseMessage).toBeVisible();
  await expect(page.getByText('Apply only to future events?')).toBeHidden();
  await expect(page.getByLabel('Dosage (tab.)')).toHaveValue('3');

  await clearToast();
  await page.getByRole('tab', { name: 'Done / Archive' }).click();
  await button(page, 'Complete').click();
  await expect(courseMessage).toBeVisible();

  await clearToast();
  await page.getByRole('tab', { name: 'Edit' }).click();
  await button(page, 'Advanced').click();
  await page.getByLabel('Dose (tab.)').first().fill('4');
  await button(page, 'Save course settings').click();
  await expect(courseMessage).toBeVisible();
  await expect(page.getByLabel('Dose (tab.)').first()).toHaveValue('4');

  await visit(page, '/intake/slot_daily_2026-03-10_2000');
  await breakDisk();
  await button(page, /^Skip, /).click();
  await page.getByLabel('Comment (optional)').fill('Asleep');
  await button(page, 'Mark as missed').click();
  await expect(page.getByText('Could not complete the action')).toBeVisible();
  await button(page, /^Skip, /).click();
  await expect(page.getByLabel('Comment (optional)')).toHaveValue('Asleep');
});

test('what is being typed stays when the course changes elsewhere, until the course is gone', async ({
  page,
}) => {
  await open(page, '/course/daily');
  await page.getByLabel('Dosage (tab.)').fill('2,2');
  await page.evaluate(() => window.kalvioTest?.store.getState().setCourseStatus('daily', 'PAUSED'));
  await expect(page.getByText('Paused', { exact: true })).toBeVisible();
  await expect(page.getByLabel('Dosage (tab.)')).toHaveValue('2,2');
  await page.evaluate(() => window.kalvioTest?.store.getState().deleteCourse('daily'));
  await expect(page.getByText('Course not found')).toBeVisible();
  await button(page, 'Back').last().click();
  await expect(page).toHaveURL(/today/);
});

test('a course is paused until a day, completed, archived and restored', async ({ page }) => {
  await open(page, '/course/daily');
  await page.getByRole('tab', { name: 'Pause / Resume' }).click();
  await pick(page, 'course-resume-date-btn', '2026-03-20');
  await button(page, 'Pause course').click();
  await expect(page.getByText('Course paused until Mar 20')).toBeVisible();
  expect(await slotOf(page, 'slot_daily_2026-03-10_2000')).toBeUndefined();
  await button(page, 'Resume now').click();
  await expect(page.getByText('Course resumed')).toBeVisible();
  expect(await slotOf(page, 'slot_daily_2026-03-10_2000')).toBeDefined();

  await page.getByRole('tab', { name: 'Done / Archive' }).click();
  await button(page, 'Complete').click();
  await expect(page.getByText('Course completed')).toBeVisible();
  await expect(button(page, 'Complete')).toBeHidden();
  await button(page, 'Archive').click();
  await expect(page.getByText('Status: Archived')).toBeVisible();
  await button(page, 'Restore from archive').click();
  await expect(page.getByText('Status: Active')).toBeVisible();
});

test('deleting a course leaves its page and that of its intake, and neither says that it is gone', async ({
  page,
}) => {
  await open(page, '/intake/slot_daily_2026-03-10_2000');
  await page.getByText('Open course →').click();
  await page.getByTestId('course-delete-btn').click();
  const notFound = page.getByText(/not found/).waitFor({ timeout: 3000 });
  await page.getByRole('dialog').getByRole('button', { name: 'Delete course' }).click();
  await expect(page.getByText('Course "Ibuprofen" deleted')).toBeVisible();
  await expect(page).toHaveURL(/today/);
  await expect(notFound).rejects.toThrow();
});

test('who may not manage a course reads it', async ({ page }) => {
  await open(page, '/course/others');
  await expect(page.getByText('Boris · 2.5 mg · Daily · 08:00, 20:00')).toBeVisible();
  await expect(page.getByRole('tab')).toHaveCount(0);
  await visit(page, '/course/others/edit');
  await expect(page.getByText('Editing unavailable')).toBeVisible();
  await visit(page, '/intake/slot_others_2026-03-10_0800');
  await expect(page.getByText('Boris logs their own intakes.')).toBeVisible();
  await expect(page.getByTestId('intake-mark-taken-btn')).toHaveCount(0);
});

test('the advanced editor shows the coming month as it is typed, and saves it', async ({ page }) => {
  await open(page, '/course/daily/edit');
  await expect(page.getByLabel('Mar 20, 1 tab.')).toBeVisible();
  await button(page, 'Add titration stage').click();
  await expect(page.getByText('Stage 1 · Days 21–27')).toBeVisible();
  await page.getByLabel('Dose (tab.)').fill('1.5');
  await expect(page.getByLabel('Mar 20, 1.5 tab.')).toBeVisible();
  await button(page, 'Save course settings').click();
  await expect(page.getByText('Course settings updated')).toBeVisible();
  await expect(page).toHaveURL(/today/);
  const titrationSteps = [
    { doseAmount: 1, durationValue: 20, isCycles: false },
    { doseAmount: 1.5, durationValue: 7, isCycles: false },
  ];
  expect(await courseOf(page, 'daily')).toMatchObject({ doseAmount: 1, schedule: { titrationSteps } });
});

test('an intake is taken once with what was entered, and undone', async ({ page }) => {
  await open(page, '/course/daily');
  const path = '/intake/slot_daily_2026-03-10_2000';
  await visit(page, path);
  await expect(page.getByText('27 tab. (~13 d)')).toBeVisible();
  await button(page, 'Edit time / dose').click();
  await pick(page, 'intake-taken-time-btn', '19:40');
  await page.getByLabel('Amount (tab.)').fill('1,5');
  await page.getByLabel('Intake note').fill(' After a walk ');
  await page.getByTestId('intake-mark-taken-btn').dblclick();
  await expect(page).toHaveURL(/today/);
  expect(await slotOf(page, 'slot_daily_2026-03-10_2000')).toMatchObject({
    status: 'TAKEN',
    takenAtIso: '19:40',
    actualDoseAmount: 1.5,
    note: 'After a walk',
  });

  await visit(page, path);
  await expect(page.getByText('25.5 tab. (~12 d)')).toBeVisible();
  await page.getByTestId('intake-undo-btn').click();
  await expect(page).toHaveURL(/today/);
  await visit(page, path);
  await expect(page.getByText('27 tab. (~13 d)')).toBeVisible();
});

test('an intake is put off from now once it is due, moved within its day, or skipped with a reason', async ({
  page,
}) => {
  const due = 'slot_childs_2026-03-10_0800';
  await open(page, `/intake/${due}`);
  await page.getByLabel('Snooze for 30 minutes').click();
  await expect(page).toHaveURL(/today/);
  expect(await slotOf(page, due)).toMatchObject({ status: 'SNOOZED', oneTimeOverrideTimeIso: '08:50' });

  await visit(page, `/intake/${due}`);
  await button(page, 'Other time').click();
  await pick(page, 'intake-reschedule-time-btn', '11:05');
  await button(page, 'Save new time').click();
  await expect(page).toHaveURL(/today/);
  expect(await slotOf(page, due)).toMatchObject({ oneTimeOverrideTimeIso: '11:05', dateIso: TODAY });

  await visit(page, `/intake/${due}`);
  await button(page, /^Skip, /).click();
  await button(page, 'Out of stock').click();
  await button(page, 'Mark as missed').click();
  await expect(page).toHaveURL(/today/);
  expect(await slotOf(page, due)).toMatchObject({ status: 'MISSED', skipReason: 'OUT_OF_STOCK' });
});

test('a double press on the back arrow leaves the editor, not also the course below it', async ({ page }) => {
  await open(page, '/course/daily');
  await button(page, 'Advanced').click();
  await expect(button(page, 'Save course settings')).toBeVisible();
  await button(page, 'Back').last().dblclick();
  await page.getByRole('tab', { name: 'Pause / Resume' }).click();
  await expect(button(page, 'Pause course')).toBeVisible();
  await expect(page).toHaveURL(/course\/daily$/);
});
