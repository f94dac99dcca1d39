import { expect, type Page } from '@playwright/test';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';
import { unreadableTexts } from './unreadableTexts';

const TODAY = '2026-03-10';
const TOMORROW = '2026-03-11';

const anna = aMember({ id: 'anna', name: 'Anna' });
const tom = aMember({
  id: 'tom',
  name: 'Tom Smith',
  role: 'CHILD_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});

/** Anna takes three tablets a day from one pack; her son has drops in the evening. */
function family() {
  const times = ['08:00', '14:00', '20:00'];
  const tablets = aCourse({
    id: 'tablets',
    memberId: 'anna',
    startDateIso: TODAY,
    schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times },
  });
  const drops = aCourse({
    id: 'drops',
    memberId: 'tom',
    name: 'Vitamin D3',
    startDateIso: TODAY,
    cabinetMedicineId: null,
    schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['19:00'] },
  });
  const slotOf = (medicationId: string, memberId: string, time: string) =>
    aSlot({ id: `${medicationId} ${time}`, medicationId, memberId, dateIso: TODAY, scheduledTimeIso: time });
  return aSnapshot({
    members: [anna, tom],
    cabinetMedicines: [aMedicine()],
    medications: [tablets, drops],
    intakeSlots: [...times.map((time) => slotOf('tablets', 'anna', time)), slotOf('drops', 'tom', '19:00')],
  });
}

const card = (page: Page, slotId: string) => page.getByTestId(`slot-card-${slotId}`);
const hero = (page: Page) => page.getByTestId('hero-next-intake');

/** Tells how each intake of a course stands, and what is left in the cabinet. */
const stored = (page: Page) =>
  page.evaluate(() => {
    const { intakeSlots, cabinetMedicines } = window.kalvioTest!.store.getState().snapshot;
    return {
      taken: intakeSlots.filter((slot) => slot.status === 'TAKEN').map((slot) => slot.id),
      units: cabinetMedicines[0]?.remainingUnits,
    };
  });

test('a double press takes one intake; the next one stands ready, and the mark outlives the page', async ({
  page,
}) => {
  await openFamily(page, family(), { at: `${TODAY}T07:30:00` });
  await expect(hero(page)).toContainText('08:00');
  await expect(hero(page)).toContainText('in 30m');
  await page.getByTestId('hero-take-btn').dblclick();
  await expect(hero(page)).toContainText('14:00');
  expect(await stored(page)).toEqual({ taken: ['tablets 08:00'], units: 29 });

  // Below the card that shrinks, the second press must not open or take what moves up.
  await page.getByTestId('slot-card-tablets 14:00-take-btn').dblclick();
  await expect(card(page, 'tablets 14:00')).toContainText('Taken 07:30');
  await expect(page).toHaveURL(/today/);
  expect(await stored(page)).toEqual({ taken: ['tablets 08:00', 'tablets 14:00'], units: 28 });

  // It says so once it is saved.
  await expect(page.getByText('Taken: Paracetamol (07:30)')).toBeVisible();
  await page.reload();
  await expect(hero(page)).toContainText('Vitamin D3');
  await card(page, 'tablets 14:00').getByRole('button', { name: 'Undo intake' }).click();
  await expect(hero(page)).toContainText('14:00');
  expect(await stored(page)).toEqual({ taken: ['tablets 08:00'], units: 29 });
});

test('"Taken", pressed again with the keyboard, does not mark the next dose', async ({ page }) => {
  await openFamily(page, family(), { at: `${TODAY}T07:30:00` });
  await page.getByTestId('hero-take-btn').press('Enter');
  await expect(hero(page)).toContainText('14:00');
  // Too late for the rest of a double press.
  await page.waitForTimeout(500);
  await page.keyboard.press('Enter');
  expect((await stored(page)).taken).toEqual(['tablets 08:00']);
});

test('without animations, a long name says to its end for which eye the drops are', async ({ page }) => {
  const name = 'Dexamethasone 0.1% 5 ml, eye drops, bottle without preservatives, left eye';
  const medications = [aCourse({ name, startDateIso: TODAY })];
  await page.emulateMedia({ reducedMotion: 'reduce' });
  const drops = aSnapshot({ medications, intakeSlots: [aSlot({ dateIso: TODAY })] });
  await openFamily(page, drops, { at: `${TODAY}T07:30:00` });
  await expect(hero(page)).toContainText('left eye');
  expect(await unreadableTexts(page)).toEqual([]);
});

test('a double press takes one intake also where the first mark takes long to draw', async ({ page }) => {
  await openFamily(page, family(), { at: `${TODAY}T07:30:00` });
  await expect(hero(page)).toContainText('08:00');
  await page.evaluate(() => {
    const drawSlowly = () => {
      for (const end = Date.now() + 600; Date.now() < end; );
    };
    window.kalvioTest!.store.subscribe(drawSlowly);
  });
  await page.getByTestId('hero-take-btn').dblclick();
  await expect(hero(page)).toContainText('14:00');
  expect((await stored(page)).taken).toEqual(['tablets 08:00']);
});

test('separate presses count each, however fast; a key that is held down counts once', async ({ page }) => {
  await openFamily(page, family(), { at: `${TODAY}T07:30:00` });
  const take = page.getByTestId('hero-take-btn');
  await take.click();
  await take.click();
  expect((await stored(page)).taken).toEqual(['tablets 08:00', 'tablets 14:00']);

  await take.focus();
  for (let repeat = 0; repeat < 5; repeat++) await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await expect(hero(page)).toContainText('20:00');
  expect((await stored(page)).taken).toHaveLength(3);
});

test('the focus and the filters decide whose day is shown, down to a finished one', async ({ page }) => {
  await openFamily(page, family(), { at: `${TODAY}T15:00:00` });
  await expect(card(page, 'drops 19:00')).toBeVisible();
  await page.getByTestId('member-filter-tom').click();
  await expect(card(page, 'tablets 08:00')).toBeHidden();
  await page.getByTestId('slot-card-drops 19:00-take-btn').click();
  await expect(page.getByTestId('hero-all-done')).toContainText('1/1');

  await page.getByTestId('today-focus-pill').click();
  await expect(card(page, 'tablets 08:00')).toBeVisible();
  await page.getByTestId('today-focus-pill').click();
  await page.getByTestId('focus-preset-ONLY_ME').click();
  await page.getByTestId('focus-apply-btn').click();
  await expect(page.getByText('Showing only your intakes')).toBeVisible();
  await expect(card(page, 'drops 19:00')).toBeHidden();
  await page.reload();
  await expect(page.getByTestId('today-focus-pill')).toContainText('Only me');
});

test('after midnight an as-needed intake belongs to the new day, though the old one is still shown', async ({
  page,
}) => {
  const course = aCourse({
    id: 'ibuprofen',
    memberId: 'anna',
    startDateIso: TODAY,
    schedule: { kind: 'PRN', maxPerDay: 1, minIntervalHours: 0.5 },
  });
  const evening = aSlot({
    id: 'evening',
    medicationId: 'ibuprofen',
    memberId: 'anna',
    dateIso: TODAY,
    scheduledTimeIso: null,
    status: 'TAKEN',
    takenAtIso: '21:00',
  });
  const snapshot = aSnapshot({ members: [anna], medications: [course], intakeSlots: [evening] });
  await openFamily(page, snapshot, { at: `${TODAY}T23:58:00` });
  const log = page.getByTestId('prn-log-btn-ibuprofen');
  await expect(log).toBeDisabled();
  await page.clock.runFor('05:00');
  await log.click();
  await expect(log).toBeDisabled();
  const dates = await page.evaluate(() =>
    window
      .kalvioTest!.store.getState()
      .snapshot.intakeSlots.filter((slot) => slot.status === 'TAKEN')
      .map((slot) => slot.dateIso),
  );
  expect(dates).toEqual([TODAY, TOMORROW]);
});

test('a wide window shows the chosen intake beside the day, a phone opens it', async ({ page }) => {
  await openFamily(page, family(), { at: `${TODAY}T07:30:00` });
  await card(page, 'drops 19:00').getByRole('button').first().click();
  await expect(page).toHaveURL(/intake\/drops/);
  await page.goBack();

  await page.setViewportSize({ width: 1280, height: 900 });
  await card(page, 'drops 19:00').getByRole('button').first().click();
  await expect(page).toHaveURL(/today/);
  await expect(page.getByText('Selected · Scheduled')).toBeVisible();
});
