import { type BrowserContext, expect, type Locator, type Page } from '@playwright/test';
import { aMedicine, aSnapshot } from '../fixtures/smallFamily';
import { test } from './accountServer';
import { CONTENTS_OFFSET, flipBit } from './flipBit';
import { openFamily } from './openFamily';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/** Not the one that opened it, which may bear the same name. */
const inDialog = (page: Page, name: string) =>
  page.getByRole('dialog').getByRole('button', { name, exact: true });
const message = (page: Page, text: string) => page.getByRole('alert').filter({ hasText: text });

/** Does what opens the provider's page, and answers what the page asks. */
async function atProvider(opener: Locator, email: string, answer: 'Sign in' | 'Refuse' = 'Sign in') {
  const opened = opener.page().waitForEvent('popup');
  await opener.click();
  const popup = await opened;
  await popup.getByLabel('E-mail address').fill(email);
  await button(popup, answer).click();
}

/** Signs in on the welcome screen with a code. */
async function signInByCode(page: Page, email: string, codeFor: (email: string) => string | undefined) {
  await page.getByTestId('auth-email-input').fill(email);
  await page.getByTestId('auth-send-otp-btn').click();
  await expect(page.getByTestId('auth-otp-input')).toBeVisible();
  await page.getByTestId('auth-otp-input').fill(codeFor(email) ?? '');
  await page.getByTestId('auth-verify-otp-btn').click();
}

async function isSignedIn(page: Page): Promise<void> {
  await expect
    .poll(() => page.evaluate(() => window.kalvioTest?.store.getState().authMode))
    .toBe('authenticated');
  // Left before, the app would still go back from the welcome screen, away from the address that is opened next.
  await expect(page).toHaveURL(/\/(today|permissions-setup)$/);
}

/** A device that keeps passkeys, and whose user always agrees. */
async function addPasskeyDevice(context: BrowserContext, page: Page): Promise<void> {
  const devtools = await context.newCDPSession(page);
  await devtools.send('WebAuthn.enable');
  await devtools.send('WebAuthn.addVirtualAuthenticator', {
    options: {
      protocol: 'ctap2',
      transport: 'internal',
      hasResidentKey: true,
      hasUserVerification: true,
      isUserVerified: true,
    },
  });
}

test('a code leads in, after a lost connection, wrong codes and one that came too late', async ({
  page,
  context,
  server,
}) => {
  await page.clock.install();
  await page.goto('/');
  await page.getByTestId('auth-email-input').fill(' Code@Example.org ');
  await context.setOffline(true);
  await page.getByTestId('auth-send-otp-btn').click();
  await expect(message(page, 'No connection')).toBeVisible();
  await context.setOffline(false);
  await page.getByTestId('auth-send-otp-btn').click();

  const code = page.getByTestId('auth-otp-input');
  const verify = page.getByTestId('auth-verify-otp-btn');
  await expect(code).toBeFocused();
  const sent = server.codeFor('code@example.org') ?? '';
  await code.fill(sent === '111111' ? '222222' : '111111');
  for (let tries = 0; tries < 5; tries++) {
    const answered = page.waitForResponse(/verify-otp/);
    await verify.click();
    await answered;
    await expect(message(page, 'Wrong code')).toBeVisible();
  }
  await code.fill(sent);
  await verify.click();
  await expect(message(page, 'no longer valid')).toBeVisible();

  // The mail is read in another app, which ends this one.
  server.expireCodes();
  await page.reload();
  await expect(code).toBeVisible();
  await page.clock.fastForward('10:00');
  await expect(message(page, 'Code expired')).toBeVisible();
  await page.getByTestId('auth-resend-otp-btn').click();
  await expect(message(page, 'Code expired')).toBeHidden();
  await code.fill(`Your code: ${server.codeFor('code@example.org')}`);
  await verify.click();
  await isSignedIn(page);
});

test('whoever the server no longer knows signs in again, and his changes get there after all', async ({
  page,
  server,
}) => {
  await page.goto('/');
  await signInByCode(page, 'again@example.org', server.codeFor);
  await isSignedIn(page);
  server.data.sessions = server.data.sessions.filter(
    ({ userId }) => server.data.users.find(({ id }) => id === userId)?.email !== 'again@example.org',
  );
  await page.evaluate(() => window.kalvioTest?.store.getState().renameSpace('Birch house'));
  await page.goto('/profile');
  await page.getByRole('button', { name: 'Sync status' }).filter({ hasText: 'Sign in' }).click();
  await signInByCode(page, 'again@example.org', server.codeFor);
  await expect.poll(() => JSON.stringify(server.data.spaces)).toContain('Birch house');
});

test('an account made at a provider gets an address and a passkey, which leads into it again', async ({
  page,
  context,
  server,
}) => {
  await addPasskeyDevice(context, page);
  await page.goto('/');
  const vk = page.getByTestId('social-login-vk');
  await atProvider(vk, '', 'Refuse');
  await expect(vk).toBeEnabled();
  await expect(page.getByRole('alert')).toHaveCount(0);
  await atProvider(vk, '');
  await isSignedIn(page);

  await page.goto('/profile/security');
  await page.getByTestId('account-link-email').click();
  await page.getByTestId('account-email-input').fill('linked@example.org');
  await button(page, 'Send verification code').click();
  await expect(page.getByTestId('account-code-input')).toBeFocused();
  await page.getByTestId('account-code-input').fill(server.codeFor('linked@example.org') ?? '');
  await button(page, 'Verify & link email').click();
  await expect(page.getByText('linked@example.org', { exact: true })).toBeVisible();

  await atProvider(page.getByTestId('account-provider-yandex'), 'yandex@example.org');
  await expect(page.getByText('yandex@example.org')).toBeVisible();
  await button(page, 'Unlink: VK ID').click();
  await expect(button(page, 'Link: VK ID')).toBeVisible();

  await page.getByTestId('account-add-passkey').click();
  await page.getByTestId('account-passkey-name').fill('My laptop');
  await button(page, 'Create Passkey on this device').click();
  await expect(page.getByText('Passkey · 1')).toBeVisible();

  server.signIn('linked@example.org', 'Lost phone');
  await page.reload();
  await page.getByTestId('account-sessions').click();
  await expect(page.getByText('Lost phone')).toBeVisible();
  await page.getByTestId('account-revoke-others').click();
  await expect(page.getByText('Lost phone')).toBeHidden();

  await page.getByTestId('account-sign-out').click();
  await inDialog(page, 'Sign out').click();
  await page.getByTestId('auth-passkey-btn').click();
  await isSignedIn(page);
  await page.goto('/profile/security');
  await expect(page.getByText('linked@example.org')).toBeVisible();
});

test('a blocked sign-in window is named, and an open one outlasts a look at another tab', async ({
  page,
}) => {
  await page.goto('/');
  const yandex = page.getByTestId('social-login-yandex');
  await page.evaluate(() => {
    const { open } = window;
    window.open = () => {
      window.open = open;
      return null;
    };
  });
  await yandex.click();
  await expect(message(page, 'blocked the sign-in window')).toBeVisible();

  const opened = page.waitForEvent('popup');
  await yandex.click();
  const popup = await opened;
  await page.evaluate(async () => {
    for (const value of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }
    // Longer than a phone waits for the provider's link.
    await new Promise((resolve) => setTimeout(resolve, 1000));
  });
  await popup.getByLabel('E-mail address').fill('window@example.org');
  await button(popup, 'Sign in').click();
  await isSignedIn(page);
});

test('an invitation leads into the family, also who has to sign in first', async ({
  page,
  browser,
  server,
}) => {
  await page.goto('/');
  await signInByCode(page, 'host@example.org', server.codeFor);
  await isSignedIn(page);
  await page.goto('/family');
  await page.getByTestId('family-invite-btn').click();
  const invitation = await page.locator('textarea').inputValue();
  const [link = ''] = /\/join\/\S+/.exec(invitation) ?? [];

  const guest = await (await browser.newContext()).newPage();
  await guest.goto(new URL(link, page.url()).href);
  await expect(guest.getByText('Invited by: host')).toBeVisible();
  await guest.getByTestId('invite-accept-btn').click();
  await expect(message(guest, 'Family invitation')).toBeVisible();
  await signInByCode(guest, 'guest@example.org', server.codeFor);
  await expect(button(guest, 'Accept invitation')).toBeEnabled();
  await guest.getByTestId('invite-accept-btn').click();
  await expect(guest).toHaveURL(/family/);
  await button(guest, 'Great!').click();
  await page.reload();
  for (const device of [page, guest]) {
    await expect(device.getByText(/· 2 members/)).toBeVisible();
    for (const name of ['Host', 'Guest']) await expect(device.getByRole('button', { name })).toHaveCount(1);
  }

  await page.goto('/profile/security');
  await page.getByTestId('account-delete').click();
  await button(page, 'Delete account').click();
  await expect(message(page, 'organize a family')).toBeVisible();
  await expect(page.getByTestId('account-transfer')).toBeVisible();
  await guest.context().close();
});

test('a backup moves into the account, unsent changes outlive a sign-out, and nothing the deletion', async ({
  page,
  context,
  server,
}) => {
  await openFamily(page, aSnapshot({ cabinetMedicines: [aMedicine({ name: 'Aspirin' })] }), {
    path: '/profile',
  });
  await button(page, 'Sign in').click();
  await expect(message(page, 'This device already has local items')).toBeVisible();
  const saved = page.waitForEvent('download');
  await button(page, 'Save backup').click();
  const backup = await (await saved).path();

  await signInByCode(page, 'keeper@example.org', server.codeFor);
  // The way to Today would overtake the next address.
  await expect(page).toHaveURL(/\/today$/);
  await page.goto('/profile/security');
  await page.getByTestId('account-restore').click();
  await context.setOffline(true);
  const choice = page.waitForEvent('filechooser');
  await button(page, 'Choose the backup file').press('Enter');
  await (await choice).setFiles(backup);
  await expect(page.getByTestId('account-backup-text')).toBeHidden();

  const signOut = async () => {
    await page.getByTestId('account-sign-out').click();
    await inDialog(page, 'Sign out').click();
  };
  await signOut();
  // The first question may still be fading out.
  const question = page.getByRole('dialog', { name: 'Some changes are not saved to the cloud' });
  await question.getByRole('button', { name: 'Cancel' }).click();
  await context.setOffline(false);
  await signOut();

  await signInByCode(page, 'keeper@example.org', server.codeFor);
  await isSignedIn(page);
  await page.goto('/cabinet');
  await expect(page.getByText('Aspirin')).toBeVisible();

  await page.goto('/profile/security');
  await page.getByTestId('account-delete').click();
  await button(page, 'Delete account').click();
  await expect(page.getByTestId('auth-email-input')).toBeVisible();
  expect(JSON.stringify(server.data)).not.toContain('keeper@example.org');
  expect(JSON.stringify(server.data)).not.toContain('Aspirin');
});

test('what a device can no longer read comes back from the account', async ({ page, server }) => {
  await page.goto('/');
  await signInByCode(page, 'damaged@example.org', server.codeFor);
  await isSignedIn(page);
  await page.evaluate(
    (medicine) => window.kalvioTest?.store.getState().upsertCabinetMedicine(medicine),
    aMedicine({ name: 'Aspirin' }),
  );
  await expect.poll(() => JSON.stringify(server.data)).toContain('Aspirin');

  await flipBit(page, 'kalvio_v2_enc.db', CONTENTS_OFFSET + 500);
  await page.goto('/cabinet');
  await button(page, 'Begin anew').click();
  await expect(page.getByText('Aspirin')).toBeVisible();
});
