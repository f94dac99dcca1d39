import { expect, type Page } from '@playwright/test';
import { aMember, aSnapshot } from '../fixtures/smallFamily';
import { test } from './test';

const TODAY = '2026-03-10';
const DAY_MS = 86_400_000;

const dependent = { hasOwnDevice: false, isCurrentUser: false } as const;
const members = [
  aMember(),
  aMember({ id: 'misha', name: 'Misha', role: 'CHILD_NO_DEVICE', ...dependent }),
  aMember({ id: 'viktor', name: 'Viktor', role: 'ADULT_NO_DEVICE', ...dependent }),
  aMember({ id: 'rex', name: 'Rex', role: 'PET_NO_DEVICE', ...dependent }),
];

test.beforeEach(async ({ page }) => {
  await page.clock.install({ time: new Date(`${TODAY}T07:00:00+03:00`) });
  await page.goto('/');
  await page.waitForFunction(() => window.kalvioTest !== undefined);
  const family = aSnapshot({ members, lastActiveDateIso: TODAY });
  await page.evaluate((snapshot) => window.kalvioTest?.saveFamily(snapshot), family);
  await page.goto('/course/new');
});

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function chooseMember(page: Page, name: string) {
  await page.getByRole('radio', { name }).click();
  await press(page, 'Next');
}

/** Names the medicine, and leaves it a tablet. */
async function nameMedicine(page: Page, name: string) {
  await page.getByLabel('Name & strength').fill(name);
  await press(page, 'Next');
  await press(page, 'Next');
}

async function pickTime(page: Page, label: string, time: string) {
  await page.getByRole('button', { name: label }).click();
  await page.locator('dialog input').fill(time);
  await press(page, '✓');
}

/** Goes past what needs no answer, and creates the course. */
async function finish(page: Page) {
  const create = page.getByRole('button', { name: 'Create course' });
  while (!(await create.isVisible())) await press(page, 'Next');
  await create.click();
  await expect(page).toHaveURL(/\/today$/);
}

/** The planned intakes so many days from today, as "who time". */
async function intakesIn(page: Page, daysAhead: readonly number[]): Promise<string[][]> {
  const dates = daysAhead.map((days) =>
    new Date(Date.parse(TODAY) + days * DAY_MS).toISOString().slice(0, 10),
  );
  return page.evaluate((dates) => {
    const { getState } = window.kalvioTest!.store;
    for (const dateIso of dates) getState().ensureSlotsForDate(dateIso);
    const { intakeSlots } = getState().snapshot;
    return dates.map((dateIso) =>
      intakeSlots
        .filter((slot) => slot.dateIso === dateIso)
        .map((slot) => `${slot.memberId} ${slot.scheduledTimeIso ?? slot.status}`)
        .sort(),
    );
  }, dates);
}

const courses = (page: Page) => page.evaluate(() => window.kalvioTest!.store.getState().snapshot.medications);

test("a child's antibiotic: three times a day for ten days", async ({ page }) => {
  await chooseMember(page, 'Misha');
  await nameMedicine(page, 'Amoxicillin 250 mg');
  await press(page, 'Daily');
  await press(page, 'Next');
  await press(page, '3× / day');
  await press(page, 'Next');
  await press(page, '10 days');
  await expect(page.getByText('Course lasts 10 days: Mar 10 to Mar 19')).toBeVisible();
  await expect(page.getByText('Estimated course usage: ~30 tab.')).toBeVisible();
  await finish(page);

  const threeTimes = ['misha 08:30', 'misha 14:00', 'misha 20:30'];
  expect(await intakesIn(page, [0, 1, 9, 10])).toEqual([threeTimes, threeTimes, threeTimes, []]);
  await expect(page.getByText('Amoxicillin 250 mg').first()).toBeVisible();
});

test("a grandfather's pills for blood pressure: half a tablet each morning, without an end", async ({
  page,
}) => {
  await chooseMember(page, 'Viktor');
  await nameMedicine(page, 'Lisinopril 10 mg');
  await press(page, 'Next');
  await press(page, '1× / day');
  await pickTime(page, 'Dose 1, 08:30', '07:45');
  await page.getByLabel('Amount (tab.)').fill('0,5');
  await press(page, 'Next');
  await press(page, 'Ongoing');
  await finish(page);

  expect(await intakesIn(page, [0, 400])).toEqual([['viktor 07:45'], ['viktor 07:45']]);
  expect(await courses(page)).toMatchObject([{ doseAmount: 0.5, unitsPerIntake: 0.5, endDateIso: null }]);
});

test('a pack of pills: 21 days and a pause of 7, nobody else sees it', async ({ page }) => {
  await page.getByRole('radio', { name: 'Only me' }).click();
  await press(page, 'Next');
  await nameMedicine(page, 'Jarina');
  await press(page, 'Cycle with pauses');
  await press(page, 'Next');
  await press(page, '1× / day');
  await press(page, 'Next');
  await press(page, 'Ongoing');
  await press(page, 'Next');
  await expect(page.getByLabel('Taking days')).toHaveValue('21');
  await finish(page);

  const evening = ['member_anna 08:30'];
  expect(await intakesIn(page, [0, 20, 21, 27, 28, 48, 49])).toEqual([
    evening,
    evening,
    [],
    [],
    evening,
    evening,
    [],
  ]);
  expect(await courses(page)).toMatchObject([{ visibility: 'PRIVATE' }]);
});

test('a painkiller as needed, with the limits as typed', async ({ page }) => {
  await press(page, 'Next');
  await nameMedicine(page, 'Ibuprofen 200 mg');
  await press(page, 'As needed (PRN)');
  await page.getByLabel('Min interval').fill('4,5');
  await page.getByLabel('Max per day').fill('4');
  await finish(page);

  expect(await intakesIn(page, [0, 1])).toEqual([['member_anna PRN'], []]);
  expect(await courses(page)).toMatchObject([
    { schedule: { kind: 'PRN', minIntervalHours: 4.5, maxPerDay: 4 }, endDateIso: null },
  ]);
});

test("a dog's monthly tablet", async ({ page }) => {
  await chooseMember(page, 'Rex');
  await nameMedicine(page, 'Bravecto');
  await press(page, 'Every N days');
  await page.getByLabel('Interval (days)').fill('30');
  await press(page, 'Next');
  await press(page, 'Next');
  await press(page, 'Ongoing');
  await finish(page);

  expect(await intakesIn(page, [0, 1, 29, 30, 60])).toEqual([
    ['rex 08:30'],
    [],
    [],
    ['rex 08:30'],
    ['rex 08:30'],
  ]);
});

test('who presses everything twice gets one step and one course', async ({ page }) => {
  await page.getByRole('button', { name: 'Next' }).dblclick();
  await expect(page.getByTestId('wizard-progress')).toHaveText('Step 2 of 8 · Medicine');
  await page.getByLabel('Name & strength').fill('Magne B6');
  await page.getByTestId('wizard-step-chips').getByText('8. Review').click();
  await page.getByRole('button', { name: 'Create course' }).dblclick();
  await expect(page).toHaveURL(/\/today$/);
  expect(await courses(page)).toHaveLength(1);
});

test('what cannot be saved stays as it was entered, and is saved at the next try', async ({ page }) => {
  await chooseMember(page, 'Misha');
  await nameMedicine(page, 'Amoxicillin');
  await page.getByTestId('wizard-step-chips').getByText('8. Review').click();
  await page.evaluate(() => {
    const { getState, setState } = window.kalvioTest!.store;
    const { addCourse } = getState();
    setState({
      async addCourse(course) {
        setState({ addCourse });
        await addCourse(course);
        throw new Error('The disk is full');
      },
    });
  });
  await press(page, 'Create course');
  await expect(page.getByTestId('wizard-error')).toContainText('Please try again. The disk is full');
  await press(page, 'Great!');
  await expect(page.getByTestId('wizard-summary')).toContainText('AmoxicillinMisha');
  // The course that is there already is no second one to be warned of.
  await expect(page.getByTestId('clinical-safety-card')).toBeHidden();
  await press(page, 'Create course');
  await expect(page).toHaveURL(/\/today$/);
  expect(await courses(page)).toMatchObject([{ name: 'Amoxicillin', memberId: 'misha' }]);
});

test('a draft goes on where it was left, and ends with its course', async ({ page }) => {
  await chooseMember(page, 'Misha');
  await nameMedicine(page, 'Vitamin D');
  await press(page, 'Specific days');
  await press(page, 'Draft');
  await expect(page.getByText('Saved drafts (1)')).toBeVisible();

  await page.reload();
  await press(page, 'Continue from step 4');
  await expect(page.getByTestId('wizard-progress')).toHaveText('Step 4 of 8 · Schedule');
  await press(page, 'Weekends');
  await finish(page);
  expect(await intakesIn(page, [3, 4, 5])).toEqual([
    [],
    ['misha 08:30', 'misha 20:30'],
    ['misha 08:30', 'misha 20:30'],
  ]);
  await page.goto('/course/drafts');
  await expect(page.getByText('No unfinished drafts')).toBeVisible();
});

test('"Only me" survives the scanner, also when its page is loaded again', async ({ page }) => {
  async function scan(name: string) {
    await page.getByRole('tab', { name: 'Search' }).click();
    await page.locator('input[inputmode=search]').fill(name);
    await page
      .getByRole('button', { name: new RegExp(name) })
      .first()
      .click();
    await expect(page.getByLabel('Name & strength')).toHaveValue(new RegExp(name));
  }
  await page.getByRole('radio', { name: 'Only me' }).click();
  await page.getByTestId('wizard-step-chips').getByText('6. Duration').click();
  await press(page, '10 days');
  await page.getByTestId('wizard-step-chips').getByText('2. Medicine').click();
  await press(page, 'Scanner / OCR');
  await scan('Нурофен');
  await finish(page);
  expect(await courses(page)).toMatchObject([{ visibility: 'PRIVATE', endDateIso: '2026-03-19' }]);

  await page.goto('/course/new');
  await page.getByRole('radio', { name: 'Only me' }).click();
  await press(page, 'Next');
  await press(page, 'Scanner / OCR');
  await expect(page).toHaveURL(/scanner/);
  await page.reload();
  await scan('Супрадин');
  await finish(page);
  expect(await courses(page)).toMatchObject([{ visibility: 'PRIVATE' }, { visibility: 'PRIVATE' }]);
});

test('quick presses on "+" raise the dose of a stage, whatever that changes around the button', async ({
  page,
}) => {
  await page.getByTestId('wizard-step-chips').getByText('6. Duration').click();
  await page.getByTestId('wizard-titration-switch').click();
  await press(page, 'Next');
  const plus = page.getByRole('button', { name: 'Increase amount', exact: true }).first();
  await plus.click();
  const { x, y } = (await plus.boundingBox())!;
  for (let presses = 0; presses < 3; presses++) {
    await page.mouse.click(x + 20, y + 20);
    await page.waitForTimeout(500);
  }
  await expect(page.getByLabel('Amount (tab.)').first()).toHaveValue('2');
});

test('the buttons of a stage say what they change, and can be pressed on a page zoomed to 200 %', async ({
  page,
}) => {
  await page.getByTestId('wizard-step-chips').getByText('6. Duration').click();
  await page.getByTestId('wizard-titration-switch').click();
  await press(page, 'Next');
  await page.setViewportSize({ width: 206, height: 457 });
  const stage = page.getByRole('group', { name: 'Stage 2' });
  await stage.getByRole('button', { name: 'Decrease amount' }).click();
  await expect(stage.getByLabel('Amount (tab.)')).toHaveValue('1');
  await stage.getByRole('button', { name: 'Duration: 7 days. Increase by 1' }).click();
  await expect(stage.getByText('Duration: 8 days')).toBeVisible();
});

for (const [held, width, height] of [
  ['upright', 180, 320],
  ['sideways', 360, 200],
] as const) {
  test(`a small phone held ${held}, zoomed to 200 %, has room for each step`, async ({ page }) => {
    await page.setViewportSize({ width, height });
    await press(page, 'Next');
    const name = page.getByLabel('Name & strength');
    await name.fill('Ramipril');
    // The form goes on scrolling to the field for a third of a second.
    await page.waitForTimeout(800);
    await expect(name).toBeInViewport({ ratio: 1 });
    await press(page, 'Next');
    await expect(page.getByText('Step 3 of 8')).toBeVisible();
  });
}

test('the keyboard goes on from the new step', async ({ page }) => {
  await page.getByRole('button', { name: 'Next' }).press('Enter');
  await expect(page.getByRole('heading', { name: /Step 2/ })).toBeFocused();
});

test('an address with a repeated parameter or a broken escape opens its screen', async ({ page }) => {
  for (const [address, text] of [
    ['/course/new?memberId=misha&memberId=rex', 'Step 2 of 8'],
    ['/cabinet/new/edit?prefillName=a&prefillName=b', 'Expiry'],
    ['/intake/%E0%A4%A', 'not found'],
    ['/intake/%', 'not found'],
    ['/care-event/%E0%A4%A', 'not found'],
    ['/care-event/%25zz', 'not found'],
  ]) {
    await page.goto(address);
    await expect.soft(page.getByText(text).first(), address).toBeVisible();
  }
});
