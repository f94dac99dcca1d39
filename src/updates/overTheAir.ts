import { appConfig, isDevSandboxHost } from '@/core/appConfig';
import type { ParsedReleaseNotes } from '@/domain/records/release';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import { otaUpdates } from '@/platform/otaUpdates';
import type { UpdateManifest } from '@/platform/otaUpdates/types';
import { extractOtaReleaseNotesFromManifest, getEmbeddedReleaseNotes } from './releaseNotes';
import type { OtaCheckResult, OtaDiagnostics } from './types';

const thisApp = {
  runtime: otaUpdates,
  /** The development host loads its code from elsewhere. */
  isSandbox: isDevSandboxHost,
  dismissUpdateNotifications: notificationAdapter.dismissUpdateNotifications,
};

/** Replaces the app's scripts without a new package. */
export function createOverTheAirUpdates({ runtime, isSandbox, dismissUpdateNotifications } = thisApp) {
  /**
   * What this process has downloaded. The runtime no longer calls it available, yet it must stay on offer until
   * the app restarts into it, which is also when this is forgotten.
   */
  let downloaded: Pick<OtaCheckResult, 'updateId' | 'releaseNotes'> = {};

  const offerDownloaded = (): OtaCheckResult => ({ status: 'available', ...downloaded });

  async function checkAndFetch(): Promise<OtaCheckResult> {
    const offer = await runtime.check();
    if (!offer.isAvailable) return downloaded.updateId ? offerDownloaded() : { status: 'up-to-date' };

    const updateId = readId(offer.manifest);
    const releaseNotes = readNotes(offer.manifest);
    if (updateId && updateId === downloaded.updateId) {
      downloaded = { updateId, releaseNotes: downloaded.releaseNotes ?? releaseNotes };
      return offerDownloaded();
    }
    const fetched = await runtime.fetch();
    downloaded = fetched.isNew
      ? {
          updateId: readId(fetched.manifest) ?? updateId ?? 'fetched',
          releaseNotes: readNotes(fetched.manifest) ?? releaseNotes,
        }
      : {
          updateId: updateId ?? downloaded.updateId ?? 'cached',
          releaseNotes: releaseNotes ?? downloaded.releaseNotes,
        };
    return offerDownloaded();
  }

  return {
    /** Looks for an update and downloads it. Never fails. */
    async checkAndFetchOtaUpdate(): Promise<OtaCheckResult> {
      if (isSandbox() || !runtime.isEnabled()) return { status: 'unsupported' };
      return checkAndFetch().catch(() => ({ status: 'error' }));
    },

    /** Restarts the app into the downloaded update; fails when the runtime cannot. */
    async applyPendingUpdateReload(): Promise<void> {
      await dismissUpdateNotifications().catch(() => {});
      if (runtime.isEnabled()) await runtime.reload();
    },

    /** What the running version brought, in the given language or else the active one. */
    getInstalledReleaseNotes(language?: string): ParsedReleaseNotes | null {
      const manifest = runtime.isEnabled() && runtime.running().manifest;
      return extractOtaReleaseNotesFromManifest(manifest, language) ?? getEmbeddedReleaseNotes(language);
    },

    getOtaDiagnostics(): OtaDiagnostics {
      const { channel, runtimeVersion, updateId, isEmbeddedLaunch } = runtime.running();
      return {
        platform: 'native',
        channel: channel || appConfig.otaChannel,
        runtimeVersion: runtimeVersion || appConfig.runtimeVersion,
        appVersion: appConfig.appVersion,
        buildNumber: appConfig.buildNumber,
        updateId,
        isEmbeddedLaunch,
        otaUrl: appConfig.otaUrl,
        distributionChannel: appConfig.distributionChannel,
        directApkUpdaterEnabled: appConfig.enableDirectApkUpdater,
        swWaiting: downloaded.updateId !== undefined,
      };
    },
  };
}

export const {
  checkAndFetchOtaUpdate,
  applyPendingUpdateReload,
  getInstalledReleaseNotes,
  getOtaDiagnostics,
} = createOverTheAirUpdates();

function readId(manifest: UpdateManifest | null): string | undefined {
  return typeof manifest?.id === 'string' && manifest.id ? manifest.id : undefined;
}

function readNotes(manifest: UpdateManifest | null): ParsedReleaseNotes | undefined {
  return extractOtaReleaseNotesFromManifest(manifest) ?? undefined;
}
