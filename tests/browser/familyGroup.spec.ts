import { expect, type Page } from '@playwright/test';
import { mapSessionResponse } from '../../src/data/session/mapSessionResponse';
import { aCourse, aMember } from '../fixtures/smallFamily';
import { test } from './accountServer';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name });

/** Ends when the device has sent all that it had, and has what the others sent. */
async function synchronise(page: Page) {
  await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
  const pass = () =>
    page.evaluate(async () => {
      const { getState } = window.kalvioTest!.store;
      const isPull = getState().outbox.length === 0 && getState().syncStatus !== 'syncing';
      await getState().syncNow();
      return isPull && getState().syncStatus === 'synced' && getState().outbox.length === 0;
    });
  await expect.poll(pass).toBe(true);
}

async function openMembers(page: Page) {
  await page.goto('/family/settings');
  await page.getByTestId('family-members').click();
}

async function inviteFromSettings(page: Page): Promise<string> {
  await page.goto('/family/settings');
  await page.getByTestId('family-create-invite').click();
  return page.locator('textarea').inputValue();
}

async function accept(page: Page, invitation: string) {
  const [link = ''] = /\/join\/\S+/.exec(invitation) ?? [];
  await page.goto(link);
  await page.getByTestId('invite-accept-btn').click();
  await expect(page.getByText(/^Joined “.+” as Dad$/)).toBeVisible();
  await synchronise(page);
}

test('two adults go through roles, archiving, removal and leaving, and each stays who he is', async ({
  browser,
  page: anna,
  server,
}) => {
  // The app starts some twenty times.
  test.setTimeout(360_000);
  const ben = await (await browser.newContext()).newPage();
  for (const [page, address] of [
    [anna, 'anna@roles.example'],
    [ben, 'ben@roles.example'],
  ] as const) {
    await page.goto('/');
    await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
    await page.evaluate(
      (session) => window.kalvioTest?.store.getState().setAuthenticatedSession(session),
      mapSessionResponse(server.signIn(address)),
    );
  }
  const dad = await anna.evaluate(
    (member) => window.kalvioTest!.store.getState().addMember(member),
    aMember({ name: 'Dad', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false }),
  );
  const dadsPage = `/family/member/${dad}`;

  async function expectBenOnHisOwn() {
    await synchronise(ben);
    await ben.goto('/family');
    await expect(ben.getByText('ben (You)')).toBeVisible();
    await expect(ben.getByText(/anna/i)).toHaveCount(0);
    await ben.goto('/profile/privacy');
    await expect(ben.getByRole('switch', { name: /Sertraline/ })).toBeChecked();
  }

  await test.step('he joins as the member that she made for him', async () => {
    await anna.goto(dadsPage);
    await anna.getByTestId('member-device').click();
    await anna.getByTestId('member-share-invite').click();
    await accept(ben, await anna.locator('textarea').inputValue());
    await openMembers(anna);
    await expect(anna.getByText('ben@roles.example')).toHaveCount(1);
    await expect(anna.getByTestId(/^family-remove-/)).toHaveText(['Remove']);
  });

  await test.step('his private mode hides his course from her', async () => {
    await ben.evaluate(
      (course) => window.kalvioTest!.store.getState().addCourse(course),
      aCourse({ name: 'Sertraline', memberId: dad, visibility: 'SHARED' }),
    );
    await ben.goto('/profile/privacy');
    await ben.getByTestId('privacy-FAMILY_SUPERVISED').click();
    await synchronise(ben);
    await anna.goto(dadsPage);
    await expect(anna.getByTestId('member-privacy')).toContainText('Supervised');
    await expect(anna.getByText('Sertraline')).toBeVisible();

    await ben.getByTestId('privacy-PRIVATE').click();
    await expect(dialog(ben, 'Hide your courses too?')).toContainText('Sertraline');
    await button(ben, 'Hide').click();
    await synchronise(ben);
    await synchronise(anna);
    await expect(anna.getByTestId('member-privacy')).toContainText('Private');
    await expect(anna.getByText('Sertraline')).toBeHidden();
  });

  await test.step('she makes him a helper, but nobody without a device', async () => {
    await anna.getByTestId('member-role').click();
    await expect(anna.getByRole('radio')).toHaveCount(3);
    await anna.getByRole('radio', { name: /^Helper/ }).click();
    await synchronise(anna);
    await ben.goto(dadsPage);
    await expect(ben.getByTestId('member-role')).toContainText('Caregiver');
    await expect(ben.getByText('Sertraline')).toBeVisible();
    await expect(ben.getByTestId('member-archive')).toBeHidden();
  });

  await test.step('archiving his profile takes him out of the family', async () => {
    await anna.getByTestId('member-archive').click();
    await dialog(anna, 'Remove Dad?').getByRole('button', { name: 'Remove' }).click();
    await expect(anna.getByText('Profile archived')).toBeVisible();
    await synchronise(anna);
    await expectBenOnHisOwn();
  });

  await test.step('he comes back to his profile, and is removed', async () => {
    await accept(ben, await inviteFromSettings(anna));
    await openMembers(anna);
    await anna.getByTestId(`family-remove-${dad}`).click();
    await dialog(anna, 'Remove Dad?').getByRole('button', { name: 'Remove' }).click();
    await expect(anna.getByText('Dad removed from family')).toBeVisible();
    await synchronise(anna);
    await expectBenOnHisOwn();
  });

  await test.step('he comes back once more, and leaves by himself', async () => {
    await accept(ben, await inviteFromSettings(anna));
    await ben.goto('/family/settings');
    await expect(ben.getByText('Family settings (view only)')).toBeVisible();
    await ben.getByTestId('family-leave').click();
    await button(ben, 'Leave').click();
    await expect(ben.getByText('You left the family group')).toBeVisible();
    await expectBenOnHisOwn();

    await openMembers(anna);
    await expect(anna.getByTestId(/^family-remove-/)).toHaveText(['Archive']);
    const kept = await anna.evaluate(() => JSON.stringify(window.kalvioTest!.store.getState().snapshot));
    expect(kept).not.toContain('Sertraline');
  });
  await ben.context().close();
});
