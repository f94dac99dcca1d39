import { expect, type Page } from '@playwright/test';
import { aMember, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const boris = aMember({ id: 'boris', name: 'Boris', role: 'HELPER', isCurrentUser: false });
const clara = aMember({ id: 'clara', name: 'Clara', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });

const keptChild = (page: Page) =>
  page.evaluate(() => {
    const { members } = window.kalvioTest!.store.getState().snapshot;
    const child = members.find(({ role }) => role === 'CHILD_NO_DEVICE');
    const names = child?.caregiverMemberIds?.map((id) => members.find((member) => member.id === id)?.name);
    return child && { name: child.name, initials: child.initials, isArchived: child.isArchived, names };
  });

test('a child is added, renamed, given a caregiver and archived, and stays so after a restart', async ({
  page,
}) => {
  await openFamily(page, aSnapshot({ members: [aMember(), boris, clara] }), { path: '/family' });
  await page.getByRole('button', { name: 'Add family member or pet' }).dblclick();
  await page.getByRole('radio', { name: 'Child' }).click();
  await page.getByLabel('Name & display label').fill('Misha');
  await page.getByRole('button', { name: 'Create profile' }).click();

  await page.getByRole('button', { name: /Misha.*Managed by Anna/ }).click();
  await page.getByRole('button', { name: 'Edit name' }).click();
  const name = page.getByLabel('Profile name');
  await name.fill('  ');
  await page.getByRole('button', { name: 'Save name' }).click();
  await expect(page.getByText('Enter member name')).toBeVisible();
  await name.fill('Mikhail Kowalski');
  await page.getByRole('button', { name: 'Save name' }).click();
  await expect(page.getByRole('heading', { name: 'Mikhail Kowalski' })).toBeVisible();
  await page.getByRole('button', { name: 'Back', exact: true }).click();

  await page.getByRole('button', { name: 'Family Settings' }).first().click();
  await page.getByRole('button', { name: 'Dependent caregivers' }).click();
  const caregivers = page.getByRole('group', { name: /Mikhail/ });
  await expect(caregivers.getByRole('button', { pressed: true })).toHaveText(['Anna · Org', 'Boris']);
  await caregivers.getByRole('button', { name: 'Clara' }).click();
  await caregivers.getByRole('button', { name: 'Boris' }).click();
  await expect(caregivers.getByRole('button', { pressed: true })).toHaveText(['Anna · Org', 'Clara']);

  await page.getByRole('button', { name: 'Members & roles' }).click();
  const archived = page.getByRole('button', { name: 'Archived profiles' });
  await expect(archived).toContainText('0');
  // The child's button is the last: the others stand before him.
  await page.getByRole('button', { name: 'Archive', exact: true }).last().click();
  await page.getByRole('dialog').getByRole('button', { name: 'Archive' }).click();
  await expect(page.getByText('Mikhail Kowalski removed from family')).toBeVisible();

  await page.reload();
  await archived.click();
  await expect(page.getByRole('button', { name: 'Restore: Mikhail Kowalski' })).toBeVisible();
  expect(await keptChild(page)).toEqual({
    name: 'Mikhail Kowalski',
    initials: 'MK',
    isArchived: true,
    names: ['Anna', 'Clara'],
  });
  await page.goto('/family');
  await expect(page.getByText('Home · 3 members')).toBeVisible();
  await expect(page.getByText('Mikhail Kowalski')).toHaveCount(0);
});
