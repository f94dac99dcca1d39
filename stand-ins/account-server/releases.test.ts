/*
 * Checks the app's own update check against the release file of a server in the same process. One
 * case offers a release one version ahead and downloads its package, the other offers the version
 * that is running.
 */
import { createHash } from 'node:crypto';
import { expect, it } from 'vitest';
import { appConfig } from '@/core/appConfig';
import type { PackageUpdate } from '@/domain/records/release';
import { createUpdateCheck } from '@/updates/updateCheck';
import { startInProcess } from './startInProcess';

function findUpdate(offersUpdate: boolean) {
  const { client, send } = startInProcess({ offersUpdate });
  // The check runs with the app's real build number, which the server's manifest is expected to
  // match, so only `offersUpdate` decides the result.
  const check = createUpdateCheck({
    config: { buildNumber: appConfig.buildNumber, apiBaseUrl: 'http://localhost:8787' },
    installsPackages: () => true,
    getLatestRelease: client.getLatestRelease,
    checkAndFetchOtaUpdate: async () => ({ status: 'up-to-date' }),
    dismissUpdateNotifications: async () => {},
  });
  return { send, result: check() };
}

it('the app finds a newer release, whose package is what the release file says', async () => {
  const { send, result } = findUpdate(true);
  const offer = (await result).availableUpdate as PackageUpdate;
  expect(offer).toMatchObject({ kind: 'apk-required', versionCode: appConfig.buildNumber + 1 });

  // Size and checksum are taken from the downloaded bytes, not from the server's buffer.
  const file = Buffer.from(await (await send(offer.downloadUrl)).arrayBuffer());
  expect(file.length).toBe(offer.sizeBytes);
  expect(createHash('sha256').update(file).digest('hex')).toBe(offer.sha256);
});

it('the running release is no update', async () => {
  expect((await findUpdate(false).result).availableUpdate).toBeNull();
});
