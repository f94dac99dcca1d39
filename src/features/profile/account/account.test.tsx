/*
 * Drives the whole security and account screen through its buttons and fields, with the server's
 * methods, the provider and passkey sign-ins, the file export and the router mocked. The store is
 * the real one, but some of its actions are replaced, so a test sees both the requests made and
 * the state that results. Each test starts from an authenticated account with one linked provider,
 * one passkey and one other session, and changes only what it is about.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { downloadOrShareTextFile } from '@/data/export/exportFiles';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { ApiFailure, MeProfile } from '@/data/server/types';
import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import {
  createPasskeyCredential,
  defaultPasskeyDeviceLabel,
  getPasskeySupportInfo,
} from '@/data/signIn/passkeys';
import { startSocialOAuth } from '@/data/signIn/socialSignIn';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { files } from '@/platform/files';
import type { StoreState } from '@/store/storeState';
import { aSession } from '@/store/testing/aSession';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMedicine, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { SecurityAndAccountScreen } from '../SecurityAndAccountScreen';

vi.mock('@/data/signIn/socialSignIn');
vi.mock('@/data/signIn/passkeys');
vi.mock('@/data/export/exportFiles');
/**
 * `vi.mock` is moved above the imports, so the router that its factory returns has to be made by
 * `vi.hoisted`; an ordinary constant would not exist yet.
 */
const { router } = vi.hoisted(() => ({ router: { push: vi.fn(), replace: vi.fn() } }));
vi.mock('expo-router', () => ({ router }));

const done = <Data,>(data: Data) => ({ ok: true, status: 200, data }) as const;
/**
 * By default a refusal by the server with status 409 and an empty code; a test passes only the
 * fields that matter to it.
 */
const refused = (more: object = {}): ApiFailure => ({
  ok: false,
  kind: 'server',
  status: 409,
  code: '',
  message: 'Refused',
  ...more,
});
const vk = {
  id: 'vk',
  displayName: 'VK ID',
  configured: true,
  clientId: '1',
  authorizeUrl: '',
  redirectUri: '',
  scope: '',
};
/**
 * The address is a synthetic one, the passkey has no label and was never used, and the provider is
 * in capitals. So the plain profile already goes through the fallbacks of the rows.
 */
const profile: MeProfile = {
  user: { id: 'user_anna', email: '17@vk.kalvio.example', displayName: 'Anna' },
  passkeys: [{ id: 'p1', label: '', createdAtEpochMs: Date.UTC(2026, 2, 10), lastUsedEpochMs: 0 }],
  socialIdentities: [{ provider: 'VK', email: '' }],
};
const laptop = { id: 's2', deviceName: 'Laptop', createdAtEpochMs: Date.UTC(2026, 2, 10, 12) };

/**
 * A spy without a given result still calls the real method, so a test has to set an answer for
 * each request that it causes.
 */
const server = {
  getSocialProviders: vi.spyOn(kalvioApi, 'getSocialProviders'),
  getFamilyOverview: vi.spyOn(kalvioApi, 'getFamilyOverview'),
  listSessions: vi.spyOn(kalvioApi, 'listSessions'),
  startLinkEmail: vi.spyOn(kalvioApi, 'startLinkEmail'),
  verifyLinkEmail: vi.spyOn(kalvioApi, 'verifyLinkEmail'),
  linkSocialAccount: vi.spyOn(kalvioApi, 'linkSocialAccount'),
  unlinkSocialAccount: vi.spyOn(kalvioApi, 'unlinkSocialAccount'),
  logoutAll: vi.spyOn(kalvioApi, 'logoutAll'),
  deleteServerAccount: vi.spyOn(kalvioApi, 'deleteServerAccount'),
  exportServerAccount: vi.spyOn(kalvioApi, 'exportServerAccount'),
  getPasskeyRegisterOptions: vi.spyOn(kalvioApi, 'getPasskeyRegisterOptions'),
  verifyPasskeyRegister: vi.spyOn(kalvioApi, 'verifyPasskeyRegister'),
  deletePasskey: vi.spyOn(kalvioApi, 'deletePasskey'),
};
/**
 * These actions replace the store's own in `beforeEach`. `importLocalJson` accepts a text that
 * contains `members`, which is enough to tell a snapshot from other input.
 */
const store = {
  showToast: vi.fn(),
  refreshProfileMe: vi.fn(async () => {}),
  refreshStorageSecurityStatus: vi.fn(async () => null),
  logout: vi.fn(async () => {}),
  syncNow: vi.fn(async () => {}),
  readFormerFamily: vi.fn<StoreState['readFormerFamily']>(async () => null),
  importLocalJson: vi.fn(async (text: string) => text.includes('members')),
};

/**
 * Advancing by zero runs the timers that are due and lets pending promises go on, and `act`
 * applies the renders that follow.
 */
const settle = () => act(() => vi.advanceTimersByTimeAsync(0));
/**
 * A name given as a string must match in full, so `Delete` does not find `Delete account` or
 * `Delete key`.
 */
const press = async (name: string) => {
  fireEvent.click(screen.getByRole('button', { name }));
  await settle();
};
const pressId = async (id: string) => {
  fireEvent.click(screen.getByTestId(id));
  await settle();
};
const type = (id: string, text: string) =>
  fireEvent.change(screen.getByTestId(id), { target: { value: text } });
/**
 * Undefined when no alert is shown, which is how the tests check that there was no error.
 */
const banner = () => screen.queryByRole('alert')?.textContent;
const lastToast = () => store.showToast.mock.lastCall?.[0];

async function open() {
  const page = render(<SecurityAndAccountScreen />, { wrapper: PhoneWindow });
  await settle();
  return page;
}

beforeEach(() => {
  // Only the timeouts are faked; `Date.now()` and the promises keep working as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Forgets the calls. Results that a test may change, such as `readFormerFamily`, are set again
  // below, so that they do not leak into the next one.
  vi.clearAllMocks();
  syncI18nLocale('en');
  vi.mocked(defaultPasskeyDeviceLabel).mockReturnValue('Acme One');
  vi.mocked(getPasskeySupportInfo).mockResolvedValue({ supported: true, platformLabel: 'Acme One' });
  vi.mocked(downloadOrShareTextFile).mockResolvedValue(true);
  store.readFormerFamily.mockResolvedValue(null);
  server.getSocialProviders.mockResolvedValue(done({ providers: [vk] }));
  server.listSessions.mockResolvedValue(done({ sessions: [laptop] }));
  useKalvioStore.setState({
    authMode: 'authenticated',
    lastSyncedMs: Date.now(),
    session: aSession(),
    me: profile,
    snapshot: aSnapshot(),
    ...store,
  });
});
afterEach(() => void vi.useRealTimers());

// Follows the linking from a malformed address to a confirmed code, with a refusal at each of the
// two requests.
it('links an address to an account made without one', async () => {
  const { container } = await open();
  expect(container.textContent).not.toContain('kalvio.example');
  await pressId('account-link-email');
  type('account-email-input', 'anna');
  await press('Send verification code');
  expect(banner()).toContain('Enter a valid email address.');
  type('account-email-input', ' Anna@Example.com ');
  // A refusal that names a waiting time means that a code is already on its way. The flow goes on
  // to the code step with a notice and shows no error.
  server.startLinkEmail.mockResolvedValue(refused({ retryAfterSeconds: 30 }));
  await press('Send verification code');
  expect(server.startLinkEmail.mock.calls).toEqual([['access-1', 'anna@example.com']]);
  expect(banner()).toBeUndefined();
  expect(screen.getByRole('status').textContent).toContain('already sent to anna@example.com');

  type('account-code-input', '123-456');
  // The first check is refused and the second accepted. The code is not typed again in between, so
  // this also proves that a refusal keeps it in the field.
  server.verifyLinkEmail.mockResolvedValueOnce(refused()).mockResolvedValue(done({}));
  await press('Verify & link email');
  expect(banner()).toContain('Refused');
  await press('Verify & link email');
  expect(server.verifyLinkEmail).toHaveBeenLastCalledWith('access-1', 'anna@example.com', '123456');
  expect(lastToast()).toBe('Email linked to your account');
  expect(screen.queryByTestId('account-code-input')).toBeNull();
});

it('links a provider and lets go of it', async () => {
  const proof = { authorizationCode: 'c', codeVerifier: 'v', redirectUri: 'r', deviceId: 'd', state: 's' };
  // The first sign-in is cancelled and every later one is completed.
  vi.mocked(startSocialOAuth)
    .mockResolvedValueOnce({ kind: 'cancelled' })
    .mockResolvedValue({ kind: 'completed', provider: 'vk', ...proof });
  server.unlinkSocialAccount.mockResolvedValue(done({}));
  server.linkSocialAccount.mockResolvedValue(done({}));
  await open();
  await press('Unlink: VK ID');
  expect(lastToast()).toBe('Provider unlinked');
  // The profile is not fetched again here, since `refreshProfileMe` is mocked, so the test itself
  // takes the identity away to turn the button into a link button.
  act(() => useKalvioStore.setState({ me: { ...profile, socialIdentities: [] } }));
  await press('Link: VK ID');
  // The same press twice: the cancelled one must not reach the server, so exactly one call is
  // expected after both.
  await press('Link: VK ID');
  expect(server.linkSocialAccount.mock.calls).toEqual([
    ['access-1', 'vk', { ...proof, deviceName: 'Kalvio android' }],
  ]);
  expect(lastToast()).toBe('VK ID linked');
});

it('makes a passkey on this device, and deletes one after a question', async () => {
  server.getPasskeyRegisterOptions.mockResolvedValue(done({ challengeId: 'c', optionsJson: '{}' }));
  // The first attempt is cancelled by the user, which must show no error and must leave the form
  // open for the second.
  vi.mocked(createPasskeyCredential)
    .mockResolvedValueOnce({ ok: false, cancelled: true, message: 'Cancelled' })
    .mockResolvedValue({ ok: true, credentialJson: '{"id":1}' });
  server.verifyPasskeyRegister.mockResolvedValue(done({}));
  server.deletePasskey.mockResolvedValue(done({}));
  await open();
  await pressId('account-add-passkey');
  // A name of only spaces counts as none, so the device's default label `Acme One` is sent and
  // named in the toast.
  type('account-passkey-name', ' ');
  await press('Create Passkey on this device');
  expect(banner()).toBeUndefined();
  await press('Create Passkey on this device');
  expect(server.verifyPasskeyRegister.mock.calls).toEqual([['access-1', 'c', '{"id":1}', 'Acme One']]);
  expect(lastToast()).toBe('Passkey “Acme One” added');
  expect(screen.queryByTestId('account-passkey-name')).toBeNull();

  await press('Delete');
  // The saved passkey has an empty label, so the question calls it `Passkey`. Nothing may be
  // deleted until that question is confirmed.
  expect(screen.getByText(/Passkey “Passkey” will no longer work/)).toBeTruthy();
  expect(server.deletePasskey).not.toHaveBeenCalled();
  await press('Delete key');
  expect(server.deletePasskey.mock.calls).toEqual([['access-1', 'p1']]);
});

it('ends the other sessions and keeps this one with its new token', async () => {
  server.logoutAll.mockResolvedValue(
    done({ revokedSessions: 1, accessToken: 'access-2', expiresAtEpochMs: 99 }),
  );
  await open();
  await pressId('account-sessions');
  // Set only after the screen has loaded, so the laptop is listed at first and the refusal meets
  // the second request.
  server.listSessions.mockResolvedValue(refused());
  await pressId('account-revoke-others');
  expect(server.logoutAll.mock.calls).toEqual([['access-1', 'refresh-1']]);
  // The list is asked for with the token that `logoutAll` returned, and not with `access-1`.
  expect(server.listSessions).toHaveBeenCalledWith('access-2');
  // The answer brings no refresh token, so the old one has to survive beside the new access token,
  // both in the store and in the secure storage.
  const renewed = { accessToken: 'access-2', refreshToken: 'refresh-1', expiresAtEpochMs: 99 };
  expect(useKalvioStore.getState().session).toMatchObject(renewed);
  expect(await secureSessionStorage.readSession()).toMatchObject(renewed);
  expect(lastToast()).toBe('Ended 1 other session');
  expect(screen.queryByText('Laptop')).toBeNull();
});

it('whoever signs out while the other sessions end stays signed out', async () => {
  // The storage is shared between the tests, so a session written by an earlier one could make the
  // last check fail.
  await secureSessionStorage.clearSession();
  // The sign-out happens while the request is under way. The new token that comes back must not
  // bring the session to life again.
  server.logoutAll.mockImplementation(async () => {
    useKalvioStore.setState({ authMode: 'unauthenticated', session: null });
    return done({ revokedSessions: 0, accessToken: 'access-2' });
  });
  await open();
  await pressId('account-sessions');
  await pressId('account-revoke-others');
  expect(useKalvioStore.getState().session).toBeNull();
  expect(await secureSessionStorage.readSession()).toBeNull();
});

it('signs out once the server has every change, or when the user gives up those that it cannot get', async () => {
  const change = {
    clientMutationId: '1',
    entityType: 'settings',
    entityId: 'meta',
    operation: 'UPSERT',
  } as const;
  const outbox = [{ ...change, payloadJson: '{}', createdAtEpochMs: 0, attempts: 0 }];
  // Holds the resolver of the latest `syncNow`, so the test decides when each attempt to send
  // ends.
  let answer = () => {};
  const syncNow = vi.fn(() => new Promise<void>((resolve) => (answer = resolve)));
  // The outbox keeps its change throughout, since the mocked sync sends nothing; each attempt
  // therefore ends with something unsent.
  useKalvioStore.setState({ outbox, syncNow, syncStatus: 'offline' });
  await open();
  const confirm = () => press('Sign out');
  await pressId('account-sign-out');
  await confirm();
  await press('Cancel');
  // The sending ends only after the user has cancelled, so neither a sign-out nor the second
  // question may follow.
  answer();
  // Lets the cancelled attempt finish, so that the button is called `Sign out` again for the next
  // one.
  await settle();
  await pressId('account-sign-out');
  await confirm();
  answer();
  await settle();
  // This time nobody cancelled, yet the change is still unsent, so the second question has to come
  // before the logout.
  expect(store.logout).not.toHaveBeenCalled();
  await press('Sign out anyway');
  expect(store.logout).toHaveBeenCalledOnce();

  // With nothing to send the sign-out goes straight through: no resolver is called here, so
  // waiting for a sync would leave the count at one.
  useKalvioStore.setState({ outbox: [] });
  await pressId('account-sign-out');
  await confirm();
  expect(store.logout).toHaveBeenCalledTimes(2);
  expect(router.replace).toHaveBeenLastCalledWith('/(auth)/welcome');
});

it('deletes the account, unless its user must hand on a family first', async () => {
  // The first deletion is refused because of the family and the second goes through, so one test
  // covers both ends.
  server.deleteServerAccount
    .mockResolvedValueOnce(refused({ code: 'ORGANIZER_TRANSFER_REQUIRED', message: 'Hand it on' }))
    .mockResolvedValue(done({}));
  await open();
  await pressId('account-delete');
  await press('Delete account');
  expect(banner()).toContain('Hand it on');
  expect(lastToast()).toBe('Hand it on');
  // This button appears because the refusal carried the transfer code. It leads to the family's
  // settings, and the user stays signed in.
  await pressId('account-transfer');
  expect(router.push).toHaveBeenCalledExactlyOnceWith('/family/settings');
  expect(store.logout).not.toHaveBeenCalled();

  await pressId('account-delete');
  await press('Delete account');
  expect(store.logout).toHaveBeenCalledOnce();
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/(auth)/welcome');
});

it('without an account it offers what works on this device', async () => {
  // A medicine makes the device hold records, which is why the restore further down has to ask
  // before it replaces them.
  const snapshot = aSnapshot({ cabinetMedicines: [aMedicine()] });
  useKalvioStore.setState({ authMode: 'local-only', session: null, me: null, snapshot });
  const { container } = await open();
  expect(container.textContent).toContain('This device already has local items.');
  for (const id of ['account-sessions', 'account-cloud-data', 'account-delete']) {
    expect(screen.queryByTestId(id)).toBeNull();
  }
  await pressId('account-save-backup');
  const text = useKalvioStore.getState().exportLocalJson();
  const file = ['kalvio-backup.json', text, 'application/json;charset=utf-8'];
  expect(vi.mocked(downloadOrShareTextFile).mock.calls).toEqual([file]);
  expect(lastToast()).toBe('Backup file ready. Check that you have saved it.');

  await pressId('account-restore');
  // Pressed with an empty field, which must not start an import.
  await pressId('account-restore-btn');
  expect(store.importLocalJson).not.toHaveBeenCalled();
  // Valid JSON but no backup. It is turned down before `importLocalJson` is reached, as the check
  // after the cancelled question confirms.
  type('account-backup-text', '{}');
  await pressId('account-restore-btn');
  expect(banner()).toContain('Invalid JSON backup format.');
  type('account-backup-text', text);
  await pressId('account-restore-btn');
  // Cancelling imports nothing and keeps the text, so the next press can ask again without typing.
  await press('Cancel');
  expect(store.importLocalJson).not.toHaveBeenCalled();
  await pressId('account-restore-btn');
  await press('Replace');
  expect(store.importLocalJson).toHaveBeenLastCalledWith(text);
  expect(screen.queryByTestId('account-backup-text')).toBeNull();
});

const holds = (text: string) => screen.queryByText(new RegExp(text)) !== null;

it('names what a sign-out would delete for good, and saves it before', async () => {
  const mine = aSnapshot({ cabinetMedicines: [aMedicine({ name: 'Mine' })] });
  const former = aSnapshot({ cabinetMedicines: [aMedicine({ name: 'Former' })] });
  // The second argument of the export is the file's text, here of the latest save.
  const saved = () => vi.mocked(downloadOrShareTextFile).mock.lastCall?.[1];

  useKalvioStore.setState({ authMode: 'local-only', session: null, me: null, snapshot: mine });
  await open();
  await pressId('account-sign-out');
  expect(holds('kept on this device only')).toBe(true);
  // The first save fails. The dialog must stay open with its save button working, so the second
  // press can succeed before anything is deleted.
  vi.mocked(downloadOrShareTextFile).mockRejectedValueOnce(new Error('The disk is full'));
  await pressId('clearing-save');
  expect(lastToast()).toBe('Could not save backup');
  await pressId('clearing-save');
  expect(saved()).toContain('Mine');
  expect(store.logout).not.toHaveBeenCalled();
  await press('Delete everything');
  expect(store.logout).toHaveBeenCalledOnce();

  // The screen is already mounted, so the change of state needs `act` for its render to be
  // applied.
  act(() => useKalvioStore.setState({ authMode: 'authenticated', session: aSession() }));
  store.readFormerFamily.mockResolvedValue(former);
  // Both questions offer to save the family kept from before the sign-in, so the same steps are
  // run through each. Cancelling closes the dialog for the next round.
  for (const id of ['account-sign-out', 'account-delete']) {
    await pressId(id);
    expect(holds('a family from before you signed in')).toBe(true);
    await pressId('clearing-save-former');
    expect(saved()).toContain('Former');
    await press('Cancel');
  }
});

it('restores the chosen file, also after a choice that was cancelled', async () => {
  const backup = JSON.stringify(aSnapshot());
  // Null is what the picker gives when the user chooses nothing; that is no error.
  const pick = vi.spyOn(files, 'pick').mockResolvedValueOnce(null);
  useKalvioStore.setState({ authMode: 'local-only', session: null, me: null });
  await open();
  await pressId('account-restore');
  await pressId('account-choose-backup');
  expect(banner()).toBeUndefined();

  pick.mockResolvedValueOnce(new File(['GIF89a'], 'photo.gif'));
  await pressId('account-choose-backup');
  // One `settle` need not be enough for a file to be read, so the check is repeated until it
  // holds.
  await vi.waitFor(() => expect(banner()).toContain('Invalid JSON backup format.'));

  pick.mockResolvedValueOnce(new File([backup], 'kalvio-backup.json'));
  await pressId('account-choose-backup');
  await vi.waitFor(() => expect(store.importLocalJson).toHaveBeenCalledExactlyOnceWith(backup));
});

// Each row gives the title, the user ids in the family, the number of imports expected and the
// expected banner. One member alone gives one import and no banner; two members give none and a
// reason.
it.each([
  ['into an empty account without a question', ['user_anna'], 1, undefined],
  [
    'not into a shared family, and says why',
    ['user_anna', 'user_ben'],
    0,
    expect.stringContaining('another account'),
  ],
])('restores a backup %s', async (_, userIds, restores, said) => {
  const members = userIds.map((userId) => ({ userId, email: '', displayName: '', role: 'MEMBER' }));
  server.getFamilyOverview.mockResolvedValue(
    done({ group: { id: 'g', name: '', ownerUserId: 'user_anna' }, members }),
  );
  await open();
  await pressId('account-restore');
  type('account-backup-text', JSON.stringify(aSnapshot()));
  await pressId('account-restore-btn');
  expect(store.importLocalJson).toHaveBeenCalledTimes(restores);
  // `toEqual` takes both forms of the expectation: undefined for no banner, and a matcher for a
  // part of its text.
  expect(banner()).toEqual(said);
});
