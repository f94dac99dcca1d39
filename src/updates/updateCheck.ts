import { type AppConfig, appConfig, isDevSandboxHost } from '@/core/appConfig';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { ReleaseFile } from '@/data/server/releaseFile';
import type { OverTheAirUpdate } from '@/domain/records/release';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import { installer } from '@/platform/installer';
import { checkAndFetchOtaUpdate } from './overTheAir';
import { evaluateAvailableApkUpdate } from './packageOffer';
import { normalizeChangelogItems } from './releaseNotes';
import type { OtaCheckResult, UpdateCheckResult } from './types';

interface App {
  config: Pick<AppConfig, 'buildNumber' | 'apiBaseUrl'>;
  /** Whether this build, where it runs, installs packages by itself. */
  installsPackages(): boolean;
  getLatestRelease: typeof kalvioApi.getLatestRelease;
  checkAndFetchOtaUpdate: typeof checkAndFetchOtaUpdate;
  dismissUpdateNotifications(): Promise<void>;
}

const thisApp: App = {
  config: appConfig,
  installsPackages: () => appConfig.enableDirectApkUpdater && installer.isSupported && !isDevSandboxHost(),
  getLatestRelease: kalvioApi.getLatestRelease,
  checkAndFetchOtaUpdate,
  dismissUpdateNotifications: notificationAdapter.dismissUpdateNotifications,
};

/** Makes the check. Whoever asks while one runs gets its result. */
export function createUpdateCheck({ config, ...app } = thisApp): () => Promise<UpdateCheckResult> {
  let running: Promise<UpdateCheckResult> | null = null;

  async function fetchRelease(): Promise<ReleaseFile | null> {
    if (!app.installsPackages()) return null;
    const answer = await app.getLatestRelease();
    return answer.ok ? answer.data : null;
  }

  /** A new package replaces the scripts too, so an update over the air matters only without one. */
  async function check(): Promise<UpdateCheckResult> {
    const latestApkRelease = await fetchRelease();
    const packageUpdate = evaluateAvailableApkUpdate(latestApkRelease, config.buildNumber, config.apiBaseUrl);
    if (packageUpdate) {
      return { availableUpdate: packageUpdate, latestApkRelease, otaResult: { status: 'up-to-date' } };
    }
    const otaResult = await app.checkAndFetchOtaUpdate();
    // What was announced has been installed or withdrawn.
    if (otaResult.status === 'up-to-date') void app.dismissUpdateNotifications();
    const availableUpdate =
      otaResult.status === 'available' ? describeOtaUpdate(otaResult, config.buildNumber) : null;
    return { availableUpdate, latestApkRelease, otaResult };
  }

  return () => {
    running ??= check().finally(() => {
      running = null;
    });
    return running;
  };
}

/** Finds out which update the app offers, if any. Without a network it is none. */
export const checkForAppUpdates = createUpdateCheck();

function describeOtaUpdate({ updateId, releaseNotes }: OtaCheckResult, build: number): OverTheAirUpdate {
  return {
    key: `ota:${build}:${updateId ? `id:${updateId}` : 'available'}`,
    kind: 'ota-ready',
    updateId: updateId || null,
    releaseTitle: releaseNotes?.title,
    notes: releaseNotes?.rawNotes,
    changelog: normalizeChangelogItems(releaseNotes?.items, releaseNotes?.rawNotes),
  };
}
