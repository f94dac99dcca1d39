import { expect, type Page } from '@playwright/test';
import sharp from 'sharp';
import { aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

/** Gives everyone but the owner as the app keeps them, with the measures of an own photo. */
const keptMembers = (page: Page) =>
  page.evaluate(async () => {
    const { members, weightRecords } = window.kalvioTest!.store.getState().snapshot;
    return Promise.all(
      members.slice(1).map(async ({ id, name, role, birthDateIso, allergies, avatarBase64 }) => {
        const photo = new Image();
        photo.src = avatarBase64 ?? '';
        if (avatarBase64) await photo.decode();
        const weightsKg = weightRecords
          .filter(({ memberId }) => memberId === id)
          .map(({ weightKg }) => weightKg);
        return { name, role, birthDateIso, allergies, weightsKg, photo: [photo.width, photo.height] };
      }),
    );
  });

test('a child and a dog with a photo are added once each, and are there after a restart', async ({
  page,
}) => {
  await openFamily(page, aSnapshot(), { path: '/family/member/new' });
  // Without an account there is nothing to invite to, and so nobody who would remind him.
  await expect(page.getByText(/no phone reminds of their medicines/)).toBeVisible();
  await expect(page.getByRole('checkbox')).toHaveCount(0);
  await page.getByRole('radio', { name: 'Child' }).click();
  const create = page.getByRole('button', { name: 'Create profile' });
  await create.click();
  const name = page.getByLabel('Name & display label');
  await expect(name).toBeFocused();
  await name.fill('Misha');
  await page.getByTestId('new-member-birth-date').click();
  await page.locator('input[type=date]').fill('2019-05-04');
  await page.getByRole('button', { name: '✓' }).click();
  await page.getByLabel('Allergies').fill('Penicillin, lactose');
  await create.dblclick();
  await page.waitForURL('**/family');

  await page.goto('/family/member/new?preset=pet');
  await page.getByLabel('Pet name').fill('Rex');
  await page.getByRole('button', { name: 'Dog' }).click();
  await page.getByLabel('Weight (kg)', { exact: true }).fill('12,5');
  await page.getByRole('button', { name: 'Choose photo or 3D avatar' }).click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Gallery' }).click();
  const buffer = await sharp({ create: { width: 1600, height: 900, channels: 3, background: 'brown' } })
    .png()
    .toBuffer();
  await (await chooser).setFiles({ name: 'rex.png', mimeType: 'image/png', buffer });
  // The photo itself: until it is cut to size, the picture of a dog stands there.
  await expect(page.locator('img[src^="data:image/jpeg"]')).toBeAttached();
  await create.click();
  await page.waitForURL('**/family');

  await page.reload();
  await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
  expect(await keptMembers(page)).toEqual([
    {
      name: 'Misha',
      role: 'CHILD_NO_DEVICE',
      birthDateIso: '2019-05-04',
      allergies: ['Penicillin', 'lactose'],
      weightsKg: [],
      photo: [0, 0],
    },
    {
      name: 'Rex',
      role: 'PET_NO_DEVICE',
      birthDateIso: null,
      allergies: [],
      weightsKg: [12.5],
      photo: [512, 512],
    },
  ]);
});
