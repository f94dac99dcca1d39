import { expect, it, vi } from 'vitest';
import type { KalvioAlarmModule } from '@/platform/nativeModules/types';
import { sanitizeFileName } from './apkUpdater';
import { createScriptedPhone, PACKAGE_URI, PACKAGE_URL } from './testing/scriptedPhone';

function start(url = PACKAGE_URL, { expectedSize = 0, expectations = {} } = {}) {
  const script = createScriptedPhone();
  const onProgress = vi.fn();
  const again = () => script.updater.startDownload(url, 'kalvio.apk', expectedSize, onProgress, expectations);
  return { ...script, onProgress, again, download: again() };
}

it('gives a package that the verifier has accepted, with the digests in the form it expects', async () => {
  const expectations = { expectedSha256: ' AB12 ', expectedSignerSha256: 'cd:34' };
  const { phone, download, transferStarted } = start(PACKAGE_URL, { expectations });
  const verify = vi.fn(async () => ({ ok: true }));
  phone.verify = verify;
  phone.cache.set(PACKAGE_URI, 777);
  (await transferStarted()).finish(5_000_000);
  expect(await download.promise).toEqual({
    localUri: PACKAGE_URI,
    contentUri: 'content://kalvio/kalvio.apk',
    sizeBytes: 5_000_000,
  });
  expect(verify.mock.calls).toEqual([[PACKAGE_URI, 'ab12', 'CD:34']]);
});

const answers = (answer: Awaited<ReturnType<NonNullable<KalvioAlarmModule['verifyApkIntegrity']>>>) => () =>
  Promise.resolve(answer);

it.each<[string, number, KalvioAlarmModule['verifyApkIntegrity'], RegExp]>([
  ['is too small to be one', 102_399, answers({ ok: true }), /corrupted/],
  ['nothing can verify', 102_400, undefined, /verifier is unavailable/],
  ['is signed by a stranger', 102_400, answers({ ok: false, reason: 'Foreign signer' }), /^Foreign signer$/],
  ['is refused without a reason', 102_400, answers({ ok: false, reason: '' }), /signature check failed/],
  ['gets no answer', 102_400, answers(null), /signature check failed/],
  ['the verifier stumbles over', 102_400, () => Promise.reject(new Error('No memory')), /^No memory$/],
  ['the verifier crashes on', 102_400, () => Promise.reject(new Error('')), /verification failed/],
])('deletes a package that %s', async (_case, bytes, verify, message) => {
  const { phone, download, transferStarted } = start();
  phone.verify = verify;
  (await transferStarted()).finish(bytes);
  await expect(download.promise).rejects.toMatchObject({
    isSecurityError: true,
    message: expect.stringMatching(message),
  });
  expect(phone.cache.size).toBe(0);
});

it('transfers nothing from elsewhere', async () => {
  const { phone, download, soon } = start('https://evil.test/releases/kalvio.apk');
  await expect(download.promise).rejects.toMatchObject({ isSecurityError: true });
  await soon();
  expect(phone.transfers).toEqual([]);
});

it('passes a broken transfer on as it is, and leaves what has arrived to the next one', async () => {
  const { phone, download, transferStarted } = start();
  (await transferStarted()).fail(new Error('Connection reset'));
  const error = await download.promise.catch((reason) => reason);
  expect(error).toMatchObject({ message: 'Connection reset' });
  expect(error).not.toHaveProperty('isSecurityError');
  expect(phone.cache.has(PACKAGE_URI)).toBe(true);
});

it.each([
  ['the reported size', 200, 400, { bytesWritten: 100, totalBytes: 200, progress: 0.5 }],
  ['the expected size where the server gives none', -1, 400, { totalBytes: 400, progress: 0.25 }],
  ['nothing where no size is known', 0, 0, { totalBytes: 0, progress: 0 }],
  ['a size that proves too small', 50, 0, { progress: 1 }],
])('measures the progress by %s', async (_case, totalBytes, expectedSize, expected) => {
  const { onProgress, transferStarted } = start(PACKAGE_URL, { expectedSize });
  (await transferStarted()).report({ bytesWritten: 100, totalBytes });
  expect(onProgress).toHaveBeenCalledWith(expect.objectContaining(expected));
});

it.each(['transfer', 'verification'])('gives nothing once cancelled during the %s', async (stage) => {
  const { phone, download, onProgress, transferStarted, soon, again } = start();
  const transfer = await transferStarted();
  let answer = (_: { ok: boolean }) => {};
  phone.verify = () => new Promise((resolve) => (answer = resolve));
  if (stage === 'verification') {
    transfer.finish();
    await soon();
  }
  download.cancel();
  expect(await download.promise).toBeNull();

  // The next one takes the same name at once: whatever is still being cleared away must not hit its file.
  const next = again();
  (await transferStarted(1)).finish(6_000_000);
  answer({ ok: false });
  transfer.report({ bytesWritten: 1, totalBytes: 2 });
  await soon();
  answer({ ok: true });
  expect(await next.promise).toMatchObject({ sizeBytes: 6_000_000 });
  await soon();
  expect(phone.cache.get(PACKAGE_URI)).toBe(6_000_000);
  expect(onProgress).not.toHaveBeenCalled();
});

it('deletes what a cancelled download has written', async () => {
  const { phone, download, transferStarted, soon } = start();
  await transferStarted();
  download.cancel();
  await soon();
  await soon();
  expect(phone.cache.size).toBe(0);
});

it.each([
  ['Kalvio 2.4 (beta).apk', 'Kalvio_2.4__beta_.apk'],
  ['update.APK', 'update.APK'],
  ['../../files/db', '.._.._files_db.apk'],
  ['обновление', '__________.apk'],
  ['', 'kalvio-update.apk'],
])('names the file of "%s" %s', (name, expected) => expect(sanitizeFileName(name)).toBe(expected));

it.each([
  ['Requires permission REQUEST_INSTALL_PACKAGES', true, /unknown sources/],
  [`No activity found ${'x'.repeat(200)}`, false, /: No activity found x{122}$/],
])('says why the installer did not open: %s', async (failure, needsUnknownSourcesPermission, message) => {
  const { phone, updater } = createScriptedPhone();
  phone.cache.set(PACKAGE_URI, 5_000_000);
  phone.openPackage = () => Promise.reject(new Error(failure));
  expect(await updater.installApk(PACKAGE_URI, '')).toEqual({
    ok: false,
    needsUnknownSourcesPermission,
    message: expect.stringMatching(message),
  });
  expect(phone.opened).toEqual(['content://kalvio/kalvio.apk']);
});

it('installs no package that is gone', async () => {
  const { phone, updater } = createScriptedPhone();
  expect(await updater.installApk(PACKAGE_URI, 'content://x')).toEqual({
    ok: false,
    message: expect.stringMatching(/not found in cache/),
  });
  expect(phone.opened).toEqual([]);
});

it('opens the app’s own settings where there is no page for unknown sources', async () => {
  const { phone, updater } = createScriptedPhone();
  await updater.openUnknownSourcesSettings();
  phone.hasUnknownSourcesPage = false;
  await updater.openUnknownSourcesSettings();
  expect(phone.opened).toEqual(['unknown sources', 'unknown sources', 'app settings']);
});
