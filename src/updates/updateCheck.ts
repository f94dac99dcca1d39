import { type AppConfig, appConfig, isDevSandboxHost } from '@/core/appConfig';
import { kalvioApi } from '@/data/server/kalvioApi';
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
  getLatestRelease: () => kalvioApi.getLatestRelease(),
  checkAndFetchOtaUpdate,
  dismissUpdateNotifications: notificationAdapter.dismissUpdateNotifications,
};

/** Makes the check. Whoever asks while one runs gets its result. */
export function createUpdateCheck({ config, ...app } = thisApp): () => Promise<UpdateCheckResult> {
  let running: Promise<UpdateCheckResult> | null = null;

  /** A new package replaces the scripts too, so an update over the air matters only without one. */
  async function check(): Promise<UpdateCheckResult> {
    const answer = app.installsPackages() ? await app.getLatestRelease() : null;
    const latestApkRelease = answer?.ok ? answer.data : null;
    const packageUpdate = evaluateAvailableApkUpdate(latestApkRelease, config.buildNumber, config.apiBaseUrl);
    if (packageUpdate) {
      return { availableUpdate: packageUpdate, latestApkRelease, otaResult: { status: 'up-to-date' } };
    }
    const otaResult = await app.checkAndFetchOtaUpdate();
    const found = { availableUpdate: null, latestApkRelease, otaResult };
    if (otaResult.status === 'available') {
      return { ...found, availableUpdate: describeOtaUpdate(otaResult, config.buildNumber) };
    }
    if (answer && !answer.ok) return { ...found, unknownBecause: 'requestFailed' };
    if (!answer && otaResult.status === 'unsupported') return { ...found, unknownBecause: 'nobodyToAsk' };
    // What was announced has been installed or withdrawn.
    if (otaResult.status === 'up-to-date') void app.dismissUpdateNotifications();
    return found;
  }

  return () => {
    running ??= check().finally(() => {
      running = null;
    });
    return running;
  };
}

/** Finds out which update the app offers, if any. Without a network it is none, and the result says why. */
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
