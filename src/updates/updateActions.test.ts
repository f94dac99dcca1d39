import { afterEach, expect, it, vi } from 'vitest';
import { createScriptedPhone, PACKAGE_URI, PACKAGE_URL } from './testing/scriptedPhone';
import { type ApkDownloadRequest, type ApkDownloadState, INITIAL_APK_DOWNLOAD } from './types';
import { abortActiveApkDownload, createUpdateActions, type UpdateState } from './updateActions';

const request: ApkDownloadRequest = {
  versionName: '2.4.0',
  versionCode: 42,
  fileName: 'kalvio.apk',
  downloadUrl: PACKAGE_URL,
  sha256: 'ab12',
  signerSha256: 'CD34',
  sizeBytes: 0,
  releaseTitle: 'Title',
  notes: 'Notes',
  changelog: ['Item'],
};

function setUp({ isInForeground = true } = {}) {
  const script = createScriptedPhone();
  const verify = vi.fn(async () => ({ ok: true }));
  script.phone.verify = verify;
  const showToast = vi.fn();
  const sendUpdateNotification = vi.fn(async () => true);
  let state: UpdateState = { availableUpdate: null, apkDownload: { ...INITIAL_APK_DOWNLOAD } };
  const set = (partial: Partial<UpdateState>) => {
    state = { ...state, ...partial };
  };
  const actions = createUpdateActions(set, () => ({ ...state, showToast }), {
    check: () => Promise.reject(new Error('Not asked for')),
    updater: script.updater,
    notifications: { sendUpdateNotification, dismissUpdateNotifications: async () => {} },
    isInForeground: () => isInForeground,
  });
  const shown = (): ApkDownloadState => state.apkDownload;

  /** Downloads the package to its end. */
  async function download(changes: Partial<ApkDownloadRequest> = {}) {
    const index = script.phone.transfers.length;
    const ended = actions.startInAppApkDownload({ ...request, ...changes });
    (await script.transferStarted(index)).finish();
    await ended;
  }

  return { ...script, actions, set, shown, download, verify, showToast, sendUpdateNotification };
}

afterEach(() => {
  abortActiveApkDownload();
  vi.useRealTimers();
});

it('downloads in the background, then opens the dialog and tells whoever is elsewhere', async () => {
  const { actions, shown, transferStarted, showToast, sendUpdateNotification } = setUp({
    isInForeground: false,
  });
  const ended = actions.startInAppApkDownload(request);
  expect(shown()).toMatchObject({ status: 'downloading', totalBytes: 52_428_800, promptVisible: true });
  actions.backgroundApkDownload();
  expect(shown()).toMatchObject({ isBackgrounded: true, promptVisible: false });
  expect(showToast).toHaveBeenCalledWith('Downloading Kalvio v2.4.0 in the background');

  (await transferStarted()).finish(5_000_000);
  await ended;
  expect(shown()).toMatchObject({
    status: 'ready',
    progress: 1,
    totalBytes: 5_000_000,
    localUri: PACKAGE_URI,
    isBackgrounded: false,
    promptVisible: true,
    changelog: ['Item'],
  });
  expect(sendUpdateNotification.mock.calls).toEqual([
    [expect.objectContaining({ kind: 'apk-ready', downloadUrl: PACKAGE_URL })],
  ]);
  actions.backgroundApkDownload();
  expect(showToast).toHaveBeenCalledTimes(1);
});

it('shows the dialog again for what is being downloaded or ready, and gives it up for another version', async () => {
  const { phone, actions, shown, transferStarted, download, soon } = setUp();
  const first = actions.startInAppApkDownload(request);
  await transferStarted();
  actions.backgroundApkDownload();
  await actions.startInAppApkDownload(request);
  expect(shown()).toMatchObject({ promptVisible: true, isBackgrounded: false });
  expect(phone.transfers).toHaveLength(1);

  await download({ versionCode: 43, fileName: 'newer.apk' });
  await first;
  await soon();
  expect([...phone.cache.keys()]).toEqual(['file:///cache/newer.apk']);
  actions.dismissApkInstallPrompt();
  expect(shown()).toMatchObject({ status: 'ready', promptVisible: false });
  await actions.startInAppApkDownload({ ...request, versionCode: 43 });
  expect(shown()).toMatchObject({ status: 'ready', versionCode: 43, promptVisible: true });
  expect(phone.transfers).toHaveLength(2);
});

it('says why a download failed, and tries again with the same expectations and the size it has learnt', async () => {
  const { actions, shown, transferStarted, verify } = setUp();
  const ended = actions.startInAppApkDownload(request);
  const transfer = await transferStarted();
  transfer.report({ bytesWritten: 100, totalBytes: 900_000 });
  transfer.fail(new Error('Connection reset'));
  await ended;
  expect(shown()).toMatchObject({
    status: 'error',
    errorMessage: 'Connection reset',
    isSecurityError: false,
    promptVisible: true,
  });

  const retried = actions.retryInAppApkDownload();
  expect(shown()).toMatchObject({ status: 'downloading', totalBytes: 900_000, progress: 0 });
  expect(shown()).not.toHaveProperty('errorMessage');
  (await transferStarted(1)).finish(10);
  await retried;
  expect(shown()).toMatchObject({ status: 'error', isSecurityError: true });

  const third = actions.retryInAppApkDownload();
  (await transferStarted(2)).finish(900_000);
  await third;
  expect(verify.mock.calls).toEqual([[PACKAGE_URI, 'ab12', 'CD34']]);
  expect(shown().status).toBe('ready');
});

it('tells its caller when a transfer cannot begin, and leaves no dialog that waits for it', async () => {
  const { phone, actions, shown } = setUp();
  phone.beforeTransfer = () => {
    throw new Error('No room');
  };
  await expect(actions.startInAppApkDownload(request)).rejects.toThrow('No room');
  expect(shown()).toMatchObject({ status: 'error', errorMessage: 'No room', isSecurityError: false });
  actions.dismissApkInstallPrompt();
  expect(shown()).toEqual(INITIAL_APK_DOWNLOAD);
});

it('cancels: a running transfer ends without a trace, a package that is ready is deleted', async () => {
  const { phone, actions, shown, transferStarted, download, soon } = setUp();
  const ended = actions.startInAppApkDownload(request);
  await transferStarted();
  actions.cancelApkDownload();
  await ended;
  expect(shown()).toEqual(INITIAL_APK_DOWNLOAD);

  await download();
  actions.cancelApkDownload();
  // Started at once, the next download keeps its file.
  await download();
  await soon();
  expect(shown().status).toBe('ready');
  expect(phone.cache.size).toBe(1);
});

it('changes nothing once the user has signed out', async () => {
  const { phone, actions, set, shown, transferStarted, soon } = setUp();
  const ended = actions.startInAppApkDownload(request);
  const transfer = await transferStarted();
  abortActiveApkDownload();
  set({ apkDownload: { ...INITIAL_APK_DOWNLOAD } });
  transfer.report({ bytesWritten: 1, totalBytes: 1 });
  transfer.fail(new Error('Too late'));
  await ended;
  await soon();
  expect(shown()).toEqual(INITIAL_APK_DOWNLOAD);
  expect(phone.cache.size).toBe(0);
});

it('applies a report each 80 ms, and always the last ones', async () => {
  const { actions, shown, transferStarted } = setUp();
  void actions.startInAppApkDownload(request);
  const transfer = await transferStarted();
  vi.useFakeTimers({ toFake: ['performance'] });
  const applied = (bytesWritten: number, afterMs: number) => {
    vi.advanceTimersByTime(afterMs);
    transfer.report({ bytesWritten, totalBytes: 1000 });
    return shown().downloadedBytes === bytesWritten;
  };
  expect(applied(100, 0)).toBe(true);
  expect(applied(200, 79)).toBe(false);
  expect(applied(300, 1)).toBe(true);
  expect(applied(994, 1)).toBe(false);
  expect(applied(995, 1)).toBe(true);
  expect(shown()).toMatchObject({ progress: 0.995, totalBytes: 1000 });
});

it('keeps a package that was not installed, with the reason', async () => {
  const { phone, actions, shown, download } = setUp();
  expect(await actions.installDownloadedApk()).toBe(false);
  await download();
  phone.openPackage = () => Promise.reject(new Error('Permission denied'));
  actions.dismissApkInstallPrompt();
  expect(await actions.installDownloadedApk()).toBe(false);
  expect(shown()).toMatchObject({ status: 'ready', promptVisible: true, needsInstallPermission: true });
  expect(shown().errorMessage).toMatch(/Allow installing/);

  phone.openPackage = async () => {};
  expect(await actions.installDownloadedApk()).toBe(true);
  expect(shown()).toMatchObject({ status: 'ready', needsInstallPermission: false });
  expect(shown().errorMessage).toBeUndefined();
});
