import { expect } from '@playwright/test';
import { aMember, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const rex = aMember({
  id: 'rex',
  name: 'Rex',
  role: 'PET_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
  petMeta: { species: 'Dog' },
});

test('a dog is vaccinated every year and weighed twice, and all of it is there after a restart', async ({
  page,
}) => {
  const family = aSnapshot({ members: [aMember(), rex] });
  await openFamily(page, family, { at: '2026-03-10T12:00', path: '/family/pet/rex' });

  await page.getByRole('button', { name: 'Add care event' }).last().click();
  await page.getByRole('button', { name: 'Vaccination' }).click();
  await expect(page.getByTestId('care-event-preview')).toHaveText(
    'Scheduled: Mar 10 at 10:00 · Yearly · Resp.: Anna',
  );
  await page.getByLabel('What to do').fill('Rabies');
  await page.getByRole('button', { name: 'Save' }).dblclick();

  const upcoming = page.getByTestId('pet-upcoming-care');
  const markDone = upcoming.getByRole('button', { name: 'Mark done: Rabies' });
  await expect(upcoming.getByText('Today · 10:00')).toBeVisible();
  await markDone.dblclick();
  await expect(page.getByRole('status')).toHaveText('Completed · next: Mar 10');
  await expect(markDone).toHaveCount(1);
  await expect(page.getByTestId('pet-care-timeline')).toContainText('Vaccination · Rabies');

  await page.getByRole('button', { name: 'Open chart & add weight' }).click();
  const weight = page.getByTestId('weigh-in-form').getByLabel('Weight (kg)');
  await weight.fill('12,5');
  await page.getByRole('button', { name: 'Save weigh-in' }).dblclick();
  await expect(page.getByText('Baseline')).toBeVisible();
  await page.getByRole('button', { name: 'Log' }).click();
  const sheet = page.getByRole('dialog');
  await expect(sheet.getByLabel('Weight (kg)')).toHaveValue('12.50');
  await sheet.getByRole('button', { name: 'Increase by 0.05 kg' }).click();
  await sheet.getByRole('button', { name: 'Save' }).click();

  const chart = page.getByRole('img', { name: 'Weight trend' });
  await expect(chart.locator('circle')).toHaveCount(2);
  await page.reload();
  await expect(chart.locator('circle')).toHaveCount(2);
  await expect(chart.locator('polyline')).toBeVisible();
  await expect(page.getByTestId('weight-log')).toContainText('+0.05 kg');

  await page.goto('/family/pet/rex');
  await expect(page.getByTestId('pet-hero')).toContainText('12.55 kg (+0.05)');
  await expect(upcoming.getByText('Mar 10 · 10:00')).toBeVisible();
  const events = await page.evaluate(() =>
    window
      .kalvioTest!.store.getState()
      .snapshot.careEvents.map(({ title, dateIso, status }) => [title, dateIso, status]),
  );
  expect(events).toEqual([
    ['Rabies', '2026-03-10', 'DONE'],
    ['Rabies', '2027-03-10', 'SCHEDULED'],
  ]);
});
