/*
 * Pins down how createUpdateCheck chooses between a package and an update over the air, when it
 * takes notifications back, and how callers share one run. setUp wraps mocks around a fixed build
 * number, so a test varies only the release, the answer over the air and whether packages can be
 * installed. The last test instead runs checkForAppUpdates with the app's own parts and watches
 * fetch.
 */
import { expect, it, vi } from 'vitest';
import type { ReleaseFile } from '@/data/server/releaseFile';
import type { OtaCheckResult } from './types';
import { checkForAppUpdates, createUpdateCheck } from './updateCheck';

/**
 * Without arguments the release request fails, nothing waits over the air and packages can be
 * installed. A null release therefore means a failed request, not an answer that names no release.
 */
function setUp({
  release = null as ReleaseFile | null,
  ota = { status: 'up-to-date' } as OtaCheckResult,
  installsPackages = true,
}) {
  const getLatestRelease = vi.fn(async () =>
    release
      ? { ok: true as const, data: release, status: 200 }
      : { ok: false as const, kind: 'network' as const, message: 'Offline' },
  );
  const checkAndFetchOtaUpdate = vi.fn(async () => ota);
  const dismissUpdateNotifications = vi.fn(async () => {});
  // Build 41 is the yardstick for the tests: versionCode 42 counts as newer, 41 does not.
  const check = createUpdateCheck({
    config: { buildNumber: 41, apiBaseUrl: 'https://kalvio.test' },
    installsPackages: () => installsPackages,
    getLatestRelease,
    checkAndFetchOtaUpdate,
    dismissUpdateNotifications,
  });
  return { check, getLatestRelease, checkAndFetchOtaUpdate, dismissUpdateNotifications };
}

it('a newer package goes before an update over the air', async () => {
  const release = { versionCode: 42 };
  const { check, checkAndFetchOtaUpdate } = setUp({ release, ota: { status: 'available' } });
  // The mock would say "available", so "up-to-date" here is the value that the check fills in
  // itself when it returns early with the package.
  expect(await check()).toMatchObject({
    availableUpdate: { key: 'apk:42' },
    latestApkRelease: release,
    otaResult: { status: 'up-to-date' },
  });
  expect(checkAndFetchOtaUpdate).not.toHaveBeenCalled();
});

// The last column counts release requests. Where no package can be installed the check skips the
// request, hence 0. In the first row the request fails, yet the update is still offered, because
// "available" is looked at before the failure.
it.each([
  ['without a network', null, true, 1],
  ['with an old package', { versionCode: 41 }, true, 1],
  ['where none can be installed', { versionCode: 42 }, false, 0],
])('%s the update over the air is offered', async (_case, release, installsPackages, requests) => {
  const releaseNotes = { title: 'Title', items: ['• One'], rawNotes: 'Notes' };
  const { check, getLatestRelease } = setUp({
    release,
    installsPackages,
    ota: { status: 'available', updateId: 'u1', releaseNotes },
  });
  // The key joins the running build and the update's id. The raw notes pass through unchanged,
  // while the bullet is stripped from the item: "• One" becomes "One".
  expect((await check()).availableUpdate).toEqual({
    key: 'ota:41:id:u1',
    kind: 'ota-ready',
    updateId: 'u1',
    releaseTitle: 'Title',
    notes: 'Notes',
    changelog: ['One'],
  });
  expect(getLatestRelease).toHaveBeenCalledTimes(requests);
});

// The second column counts dismissals. Only "up-to-date" proves that nothing is on offer; after
// "unsupported" or "error" an earlier announcement may still hold, so it stays.
it.each([
  ['up-to-date', 1],
  ['unsupported', 0],
  ['error', 0],
] as const)(
  '"%s" offers nothing, and takes back what was announced only when it is known',
  async (status, dismissed) => {
    // The request succeeds with a package that is not newer. The check thus goes on over the air,
    // and "unsupported" gets no unknownBecause, since somebody did answer.
    const release = { versionCode: 41 };
    const { check, dismissUpdateNotifications } = setUp({ release, ota: { status } });
    expect(await check()).toEqual({
      availableUpdate: null,
      latestApkRelease: release,
      otaResult: { status },
    });
    expect(dismissUpdateNotifications).toHaveBeenCalledTimes(dismissed);
  },
);

it.each(['unsupported', 'up-to-date'] as const)(
  'a release request that failed is a failed check, also beside "%s" over the air',
  async (status) => {
    const { check, dismissUpdateNotifications } = setUp({ release: null, ota: { status } });
    expect(await check()).toMatchObject({ availableUpdate: null, unknownBecause: 'requestFailed' });
    // Matters for "up-to-date", which would otherwise dismiss: the failed request has to return
    // before that step.
    expect(dismissUpdateNotifications).not.toHaveBeenCalled();
  },
);

it('whoever asks during a check shares its answer, and a failed one does not stand in the way', async () => {
  const { check, getLatestRelease } = setUp({ release: { versionCode: 42 } });
  // Only the first call rejects; later ones fall back to the mock from setUp. The check must
  // forget its running promise on failure too, or the next caller would get the same error.
  getLatestRelease.mockRejectedValueOnce(new Error('Broken'));
  await expect(check()).rejects.toThrow('Broken');
  // Both calls are made before either can finish, so the second finds the first one's promise and
  // gets the very same object.
  const [first, second] = await Promise.all([check(), check()]);
  expect(first).toBe(second);
  // One request for the failed check and one for the two callers together.
  expect(getLatestRelease).toHaveBeenCalledTimes(2);
});

it('a browser asks nobody', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch');
  // "nobodyToAsk" needs both a skipped release request and "unsupported" over the air; a request
  // that was tried and failed would give "requestFailed".
  expect(await checkForAppUpdates()).toEqual({
    availableUpdate: null,
    latestApkRelease: null,
    otaResult: { status: 'unsupported' },
    unknownBecause: 'nobodyToAsk',
  });
  expect(fetch).not.toHaveBeenCalled();
});
