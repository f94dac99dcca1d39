/*
 * Checks the updater that replaces the app's scripts, against a scripted runtime instead of the
 * platform's. Each test builds its own updater through setUp, because an updater remembers what it
 * has downloaded and that memory would leak from one case into the next. Answers queued for the
 * runtime are used up one call at a time, and after them the defaults apply again: nothing
 * available, nothing new.
 */
import { expect, it, vi } from 'vitest';
import type { OtaUpdates, RunningUpdate, UpdateManifest } from '@/platform/otaUpdates/types';
import { createOverTheAirUpdates } from './overTheAir';

/**
 * Spreading an undefined id adds no key, so such a manifest has no id at all.
 */
const manifest = (id: string | undefined, title?: string): UpdateManifest => ({
  ...(id && { id }),
  extra: { kalvioRelease: { title } },
});
const NONE = { isAvailable: false, manifest: null };

function setUp({ isEnabled = true, isSandbox = false, running = {} as Partial<RunningUpdate> } = {}) {
  const runtime = {
    isEnabled: () => isEnabled,
    running: () => ({
      manifest: null,
      channel: null,
      runtimeVersion: null,
      updateId: null,
      isEmbeddedLaunch: true,
      ...running,
    }),
    check: vi.fn<OtaUpdates['check']>(async () => NONE),
    fetch: vi.fn<OtaUpdates['fetch']>(async () => ({ isNew: false, manifest: null })),
    reload: vi.fn(async () => {}),
  };
  const updates = createOverTheAirUpdates({
    runtime,
    isSandbox: () => isSandbox,
    // Dismissal fails in all these tests, so a restart that gets through proves that the failure
    // is swallowed.
    dismissUpdateNotifications: () => Promise.reject(new Error('No notifications')),
  });
  /** One check, for which the runtime answers so. */
  function checkWith(offered: UpdateManifest | null, fetched?: UpdateManifest | null) {
    runtime.check.mockResolvedValueOnce({ isAvailable: true, manifest: offered });
    // Undefined queues no answer for the download, while null queues one that says nothing new was
    // fetched. An answer that is queued but not used would wait for a later check.
    if (fetched !== undefined) {
      runtime.fetch.mockResolvedValueOnce({ isNew: fetched !== null, manifest: fetched });
    }
    return updates.checkAndFetchOtaUpdate();
  }
  return { runtime, updates, checkWith };
}

it('keeps on offering what it has downloaded, without another download, until the restart', async () => {
  const { runtime, updates, checkWith } = setUp();
  expect(await updates.checkAndFetchOtaUpdate()).toEqual({ status: 'up-to-date' });
  expect(updates.getOtaDiagnostics().swWaiting).toBe(false);

  expect(await checkWith(manifest('u1'), manifest('u1'))).toEqual({ status: 'available', updateId: 'u1' });
  const described = { status: 'available', updateId: 'u1', releaseNotes: { title: 'One' } };
  // The id equals the downloaded one, so nothing is fetched again. The first offer had no title,
  // so the notes are filled in now; in the next check the kept notes win over "Other words".
  expect(await checkWith(manifest('u1', 'One'))).toMatchObject(described);
  expect(await checkWith(manifest('u1', 'Other words'))).toMatchObject(described);
  expect(await updates.checkAndFetchOtaUpdate()).toMatchObject(described);
  expect(runtime.fetch).toHaveBeenCalledTimes(1);
  expect(updates.getOtaDiagnostics().swWaiting).toBe(true);

  runtime.check.mockRejectedValueOnce(new Error('Offline'));
  expect(await updates.checkAndFetchOtaUpdate()).toEqual({ status: 'error' });
  // The failed fetch throws before the remembered download is replaced, so u1 is still on offer in
  // the check after it.
  runtime.fetch.mockRejectedValueOnce(new Error('Offline'));
  expect(await checkWith(manifest('u2'))).toEqual({ status: 'error' });
  expect(await updates.checkAndFetchOtaUpdate()).toMatchObject(described);
});

// The fetched manifest is preferred, then the offered one, then a fixed word: "fetched" for a new
// download, "cached" for one that was already there. Id and notes fall back separately, so an
// empty fetched manifest still ends up as u1 with the title "Offered".
it.each([
  ['new', manifest('u1', 'Offered'), manifest('u2', 'Fetched'), 'u2', 'Fetched'],
  ['new, undescribed', manifest('u1', 'Offered'), {}, 'u1', 'Offered'],
  ['new, nameless', null, {}, 'fetched', undefined],
  ['on the device already', manifest('u1', 'Offered'), null, 'u1', 'Offered'],
  ['on the device already, nameless', manifest(undefined, 'Offered'), null, 'cached', 'Offered'],
])('names an update that is %s', async (_case, offered, fetched, updateId, title) => {
  const result = await setUp().checkWith(offered, fetched);
  expect(result).toMatchObject({ status: 'available', updateId });
  expect(result.releaseNotes?.title).toBe(title);
});

it.each([{ isSandbox: true }, { isEnabled: false }])(
  'asks no runtime where there is none: %o',
  async (where) => {
    const { runtime, updates } = setUp(where);
    expect(await updates.checkAndFetchOtaUpdate()).toEqual({ status: 'unsupported' });
    expect(runtime.check).not.toHaveBeenCalled();
  },
);

it('restarts although the notifications cannot be dismissed, and says when it cannot restart', async () => {
  const { runtime, updates } = setUp();
  await updates.applyPendingUpdateReload();
  // Unlike a failed dismissal, a failed reload reaches the caller.
  runtime.reload.mockRejectedValueOnce(new Error('No update'));
  await expect(updates.applyPendingUpdateReload()).rejects.toThrow('No update');

  const disabled = setUp({ isEnabled: false });
  await disabled.updates.applyPendingUpdateReload();
  expect(disabled.runtime.reload).not.toHaveBeenCalled();
});

// The long title belongs to the English notes built into the app, so it has to change here
// together with them. With updates off, the running manifest is ignored even though it has a
// title.
it.each([
  ['the running update', { running: { manifest: manifest('u1', 'Running') } }, 'Running'],
  ['the build, when the update has none', { running: { manifest: {} } }, 'Whole packs and calmer updates'],
  [
    'the build, when updates are off',
    { isEnabled: false, running: { manifest: manifest('u1', 'Running') } },
    'Whole packs and calmer updates',
  ],
])('takes the installed notes from %s', (_case, where, title) => {
  expect(setUp(where).updates.getInstalledReleaseNotes('en')?.title).toBe(title);
});
