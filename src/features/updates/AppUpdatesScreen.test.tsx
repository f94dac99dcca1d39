/*
 * Runs the whole updates screen against the real store, with the store's check, download and sync
 * actions replaced by mocks. Each test sets the answer of the check, opens the screen, and then
 * reads the status region, the buttons or the toast. Router parameters come from a shared object,
 * which lets a test play a tapped notification by changing it and drawing again. The last two
 * tests follow the questions asked before a reinstall, without and with a session.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { localStorageAdapter } from '@/data/localDatabase/localStorageAdapter';
import type { AuthSession } from '@/data/session/types';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import type { OverTheAirUpdate, PackageUpdate } from '@/domain/records/release';
import { useKalvioStore } from '@/store/useKalvioStore';
import * as overTheAir from '@/updates/overTheAir';
import { INITIAL_APK_DOWNLOAD, type UpdateCheckResult } from '@/updates/types';
import { AppUpdatesScreen } from './AppUpdatesScreen';

/**
 * Vitest lifts vi.mock above the imports, and vi.hoisted lifts this object along with it, so the
 * factory below can refer to it.
 */
const params = vi.hoisted(() => ({ ts: undefined as string | undefined }));
// The parameters are copied at each call, so a redraw picks up the current ts.
vi.mock('expo-router', () => ({ router: {}, useLocalSearchParams: () => ({ ...params }) }));
// With spy the real functions keep working, and a test can still override a single one.
vi.mock('@/updates/overTheAir', { spy: true });

const offer: PackageUpdate = {
  key: 'apk:42',
  kind: 'apk-required',
  versionName: '2.4.0',
  versionCode: 42,
  sizeBytes: 1,
  downloadUrl: 'https://kalvio.example/releases/kalvio.apk',
  signerSha256: 'AB',
  updatedAt: '',
  fileName: 'kalvio.apk',
  changelog: ['Calmer mornings'],
};
const scripts: OverTheAirUpdate = {
  key: 'ota:41:id:u1',
  kind: 'ota-ready',
  updateId: 'u1',
  changelog: ['Fixes'],
};

/**
 * The resting answer, which the screen shows as up to date. Other results are spread from it and
 * change just what their case needs.
 */
const nothing: UpdateCheckResult = {
  availableUpdate: null,
  latestApkRelease: null,
  otaResult: { status: 'unsupported' },
};
const offered = (availableUpdate: PackageUpdate): UpdateCheckResult => ({
  ...nothing,
  availableUpdate,
  otaResult: { status: 'up-to-date' },
});

const draw = () => (
  <PhoneWindow>
    <AppUpdatesScreen />
  </PhoneWindow>
);

const checkAppUpdates = vi.fn<() => Promise<UpdateCheckResult>>();
const startInAppApkDownload = vi.fn(async () => {});
const syncNow = vi.fn(async () => {});

// Clearing the mocks forgets their calls but not what they were told to answer, so the check gets
// its default answer back here. The store outlives a test as well, hence the reset of each field
// the tests touch.
beforeEach(() => {
  vi.clearAllMocks();
  syncI18nLocale('en');
  params.ts = undefined;
  checkAppUpdates.mockResolvedValue(nothing);
  useKalvioStore.setState({
    availableUpdate: null,
    apkDownload: { ...INITIAL_APK_DOWNLOAD },
    toastMessage: null,
    session: null,
    authMode: 'local-only',
    outbox: [],
    checkAppUpdates,
    startInAppApkDownload,
    syncNow,
  });
});

/**
 * An empty async act lets settled promises and the state changes they cause come through before
 * the next assertion.
 */
const settle = () => act(async () => {});
/**
 * The answer has to be set before rendering, because the screen checks as soon as it opens. The
 * returned rerender draws the same screen again with changed parameters.
 */
async function open(result: UpdateCheckResult | Error = nothing) {
  if (result instanceof Error) checkAppUpdates.mockRejectedValue(result);
  else checkAppUpdates.mockResolvedValue(result);
  const { rerender } = render(draw());
  await settle();
  return rerender;
}
const status = () => screen.getByRole('status').textContent;
const buttons = () => screen.getAllByRole('button').map((button) => button.getAttribute('aria-label'));
const press = async (name: string) => {
  fireEvent.click(screen.getByRole('button', { name }));
  await settle();
};

it('looks for updates when it opens, on request and with each tapped notification', async () => {
  const rerender = await open();
  expect(status()).toMatch(/^You are up to dateChecked today at \d\d:\d\d$/);
  expect(screen.getByText("What's new in this version")).toBeTruthy();

  // The promise hands its resolve function to answer, so the check stays open until the test ends
  // it.
  let answer = (_: UpdateCheckResult) => {};
  checkAppUpdates.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await press('Check for updates');
  expect(status()).toContain('Checking for updates');
  // A notification that arrives during a check starts no second one: the two calls are those of
  // the opening and of the button.
  params.ts = '1';
  rerender(draw());
  await settle();
  expect(checkAppUpdates).toHaveBeenCalledTimes(2);
  await act(async () => answer(nothing));

  // Once the check has ended, a new ts starts another. The total of three also shows that the
  // notification skipped before is not made up for.
  params.ts = '2';
  rerender(draw());
  await settle();
  expect(checkAppUpdates).toHaveBeenCalledTimes(3);
});

// A check can fail in three ways: it resolves with an error for the over-the-air part, resolves
// with a reason, or rejects. The last two share a message.
it.each<[string, UpdateCheckResult | Error, string]>([
  [
    'cannot ask the update service',
    { ...nothing, otaResult: { status: 'error' } },
    'Could not check for updates. Check your',
  ],
  [
    'gets no release file',
    { ...nothing, unknownBecause: 'requestFailed' },
    'Could not reach the update server',
  ],
  ['fails', new Error('Broken'), 'Could not reach the update server'],
])('says why there is no answer when the check %s', async (_case, result, expected) => {
  await open(result);
  expect(status()).toContain(expected);
  // Without an answer the badge must not claim that the app is the newest.
  expect(screen.queryByText('Up to date')).toBeNull();
  checkAppUpdates.mockResolvedValue(nothing);
  await press('Try again');
  expect(status()).toContain('You are up to date');
});

// The offer is in the store before the screen opens, and a rejected check must neither remove it
// nor cover it with the error.
it('keeps offering a known package when the check fails', async () => {
  useKalvioStore.setState({ availableUpdate: offer });
  await open(new Error('Broken'));
  expect(status()).toBe('Version 2.4.0 available');
});

// The reload is made to reject, so the toast asks for a restart by hand and the button stays for
// another try.
it('restarts into an update that came over the air, or says that it could not', async () => {
  vi.mocked(overTheAir.applyPendingUpdateReload).mockRejectedValue(new Error('Broken'));
  useKalvioStore.setState({ availableUpdate: scripts });
  await open({ ...nothing, availableUpdate: scripts, otaResult: { status: 'available', updateId: 'u1' } });
  expect(screen.getByText('Fixes')).toBeTruthy();
  await press('Update & Restart');
  expect(useKalvioStore.getState().toastMessage).toBe('Please restart the app to finish updating');
  expect(buttons()).toContain('Update & Restart');
});

it('downloads a package at once, though it names its signer', async () => {
  await open(offered(offer));
  expect(screen.queryByText("What's new in this version")).toBeNull();
  await press('Download & Install');
  expect(startInAppApkDownload).toHaveBeenCalledExactlyOnceWith(offer);

  // Each state starts from the initial download, so nothing is left over from the one before. The
  // act makes the screen redraw before the buttons are read.
  const shown = (state: object) =>
    act(() => useKalvioStore.setState({ apkDownload: { ...INITIAL_APK_DOWNLOAD, ...state } }));
  shown({ status: 'downloading', progress: 0 });
  expect(buttons()).toContain('Downloading (0%)');
  shown({ status: 'ready', progress: 1 });
  expect(buttons()).toContain('Install update');
});

it('says when a download cannot start', async () => {
  // Rejects a single call; later ones succeed again.
  startInAppApkDownload.mockRejectedValueOnce(new Error('No space'));
  await open(offered(offer));
  await press('Download & Install');
  expect(useKalvioStore.getState().toastMessage).toBe('Could not start update download');
});

const session: AuthSession = {
  userId: 'u1',
  email: 'anna@example.org',
  displayName: 'Anna',
  avatarBase64: '',
  authMode: 'bearer',
  accessToken: 'a',
  refreshToken: 'r',
  expiresAtEpochMs: 0,
  sharedDevice: false,
};
/**
 * The same package as the plain offer. The flag alone brings up the questions before the download.
 */
const reinstall: PackageUpdate = { ...offer, requiresReinstall: true };

// The store is reset to local-only without a session, so the data exists on this device alone.
// Going back from the second question leads to the first one, and the download starts with the
// final yes and not before.
it('asks twice before a reinstall that loses what is only on this device', async () => {
  await open(offered(reinstall));
  await press('Download & Install');
  expect(screen.getByRole('alert').textContent).toContain('Unsynced data on this device');
  await press('Sync now');
  // With no session, tapping the button does not reach the store's sync.
  expect(syncNow).not.toHaveBeenCalled();

  await press('Continue without saving');
  expect(screen.getByRole('alert').textContent).toContain('Continue without saving?');
  await press('Back to sync');
  await press('Continue without saving');
  expect(startInAppApkDownload).not.toHaveBeenCalled();
  await press('Yes, continue without saving');
  expect(startInAppApkDownload).toHaveBeenCalledOnce();
  expect(buttons()).toContain('Download & Install');
});

it('lets a synchronised family reinstall after one notice', async () => {
  // With an empty outbox and no drafts, nothing is left that a reinstall could lose.
  vi.spyOn(localStorageAdapter, 'listOutbox').mockResolvedValue([]);
  vi.spyOn(localStorageAdapter, 'listDrafts').mockResolvedValue([]);
  useKalvioStore.setState({
    authMode: 'authenticated',
    session,
    syncStatus: 'error',
    syncError: 'Broken',
    lastSyncedMs: 1,
  });
  // The store begins with a failed sync, and the mock turns it into a successful one. The milder
  // notice therefore follows the sync that the download button starts.
  syncNow.mockImplementation(async () => useKalvioStore.setState({ syncStatus: 'synced', syncError: null }));
  await open(offered(reinstall));
  await press('Download & Install');
  expect(syncNow).toHaveBeenCalledOnce();
  expect(screen.getByRole('alert').textContent).toContain('One-time reinstall required');
  // Putting the update off closes the notice, and the download button is there to ask again.
  await press('Update later');
  await press('Download & Install');
  await press('Continue update');
  expect(startInAppApkDownload).toHaveBeenCalledOnce();
});
