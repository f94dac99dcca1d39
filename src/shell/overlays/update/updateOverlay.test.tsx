import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { linking } from '@/platform/linking';
import { useKalvioStore } from '@/store/useKalvioStore';
import { apkUpdater } from '@/updates/apkUpdater';
import { createScriptedPhone, PACKAGE_URL } from '@/updates/testing/scriptedPhone';
import { INITIAL_APK_DOWNLOAD } from '@/updates/types';
import { abortActiveApkDownload, createUpdateActions } from '@/updates/updateActions';
import { InAppUpdateOverlay } from '../InAppUpdateOverlay';

vi.mock('react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web.js', async () =>
  (await import('@/design/testing/animatedStyles')).loadWebUtils(),
);

const offer = {
  versionName: '2.4.0',
  versionCode: 42,
  fileName: 'kalvio.apk',
  downloadUrl: PACKAGE_URL,
  sizeBytes: 20 * 1024 * 1024,
  releaseTitle: 'Calmer mornings',
  changelog: ['One', 'Two', 'Three'],
};

const { getState: store, setState } = useKalvioStore;
const { phone, updater, transferStarted, soon } = createScriptedPhone();

beforeEach(() => {
  syncI18nLocale('en');
  phone.verify = async () => ({ ok: true });
  phone.openPackage = async () => {};
  phone.transfers.length = 0;
  phone.opened.length = 0;
  const notifications = {
    sendUpdateNotification: async () => true,
    dismissUpdateNotifications: async () => {},
  };
  setState({
    apkDownload: { ...INITIAL_APK_DOWNLOAD },
    toastMessage: null,
    ...createUpdateActions(setState, store, {
      check: () => Promise.reject(new Error('Not asked for')),
      updater,
      notifications,
      isInForeground: () => true,
    }),
  });
  render(<InAppUpdateOverlay />, { wrapper: PhoneWindow });
});

afterEach(abortActiveApkDownload);

const settle = () => act(soon);
const dialog = () => screen.queryByRole('dialog')?.getAttribute('aria-label') ?? null;
const pill = () => screen.queryByTestId('update-pill')?.getAttribute('aria-label') ?? null;
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const pressBack = () => fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' });

/** Starts the download and waits until the phone transfers. */
async function startDownload() {
  await act(async () => {
    void store().startInAppApkDownload(offer);
    await transferStarted();
  });
  return phone.transfers[0];
}

async function downloadAll() {
  const transfer = await startDownload();
  transfer.finish(20 * 1024 * 1024);
  // The package is checked after its transfer, which takes longer on a busy machine.
  await act(() => vi.waitFor(() => expect(store().apkDownload.status).not.toBe('downloading')));
}

it('a download is followed in the dialog and, put in the background, in the pill', async () => {
  expect([dialog(), pill()]).toEqual([null, null]);
  const transfer = await startDownload();
  expect([dialog(), pill()]).toEqual(['Downloading Kalvio update', null]);
  expect(screen.getByText('0.0 / 20.0 MB')).toBeTruthy();
  expect(screen.getByText('+ 1 more improvement')).toBeTruthy();

  act(() => transfer.report({ bytesWritten: 5 * 1024 * 1024, totalBytes: 20 * 1024 * 1024 }));
  expect(screen.getByRole('progressbar').getAttribute('aria-valuenow')).toBe('25');
  pressBack();
  expect([dialog(), pill()]).toEqual([null, 'Downloading update 25%']);
  expect(store().toastMessage).toContain('in the background');

  fireEvent.click(screen.getByTestId('update-pill'));
  expect([dialog(), pill()]).toEqual(['Downloading Kalvio update', null]);
  press('Cancel download');
  expect([dialog(), pill()]).toEqual([null, null]);
});

it('a finished package waits in the pill until it is installed', async () => {
  await downloadAll();
  expect(dialog()).toBe('Update ready to install');
  expect(screen.getByText(/build 42\) is downloaded \(20\.0 MB\)/)).toBeTruthy();
  press('Install later');
  expect([dialog(), pill()]).toEqual([null, 'Install Kalvio 2.4.0']);

  fireEvent.click(screen.getByTestId('update-pill'));
  press('Install Now');
  await settle();
  expect(phone.opened).toEqual(['content://kalvio/kalvio.apk']);
  expect(screen.queryByRole('alert')).toBeNull();
});

it('whoever may not install packages yet is led to where that is allowed', async () => {
  const openSettings = vi.spyOn(apkUpdater, 'openUnknownSourcesSettings').mockResolvedValue();
  phone.openPackage = async () => {
    throw new Error('Permission denied');
  };
  await downloadAll();
  press('Install Now');
  await settle();
  expect(screen.getByRole('alert').textContent).toContain('Allow');
  press('Open install settings');
  expect(openSettings).toHaveBeenCalledOnce();

  phone.openPackage = async () => {};
  press('Install Now');
  await settle();
  expect(screen.queryByRole('alert')).toBeNull();
});

it('a transfer that broke off can be repeated, or left to the browser', async () => {
  const open = vi.spyOn(linking, 'open').mockResolvedValue();
  const transfer = await startDownload();
  transfer.fail(new Error('Connection lost'));
  await settle();
  expect(dialog()).toBe('APK download failed');
  expect(screen.getByText('Connection lost')).toBeTruthy();

  press('Download again');
  await act(() => transferStarted(1));
  expect(dialog()).toBe('Downloading Kalvio update');
  phone.transfers[1].fail(new Error('Connection lost'));
  await settle();
  press('Download in browser');
  expect(open).toHaveBeenCalledExactlyOnceWith(PACKAGE_URL);
  expect([dialog(), pill()]).toEqual([null, null]);
});

it('a package that failed the check is never offered through the browser', async () => {
  phone.verify = async () => ({ ok: false, reason: 'Signed by somebody else' });
  await downloadAll();
  expect(screen.getByText('Signed by somebody else')).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Download in browser' })).toBeNull();
  pressBack();
  expect([dialog(), pill()]).toEqual([null, null]);
});
