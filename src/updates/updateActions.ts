import { tCore } from '@/core/texts';
import type { AvailableUpdate } from '@/domain/records/release';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import type { NotificationAdapter } from '@/notifications/types';
import { appState } from '@/platform/appState';
import {
  type ApkDownloadHandle,
  ApkSecurityError,
  type ApkUpdater,
  apkUpdater,
  type DownloadedApk,
  TransferNotStartedError,
} from './apkUpdater';
import { type ApkDownloadRequest, type ApkDownloadState, INITIAL_APK_DOWNLOAD } from './types';
import { checkForAppUpdates } from './updateCheck';

/** The members of the store that updates write. */
export interface UpdateState {
  availableUpdate: AvailableUpdate | null;
  apkDownload: ApkDownloadState;
}

type ReadState = UpdateState & { showToast(message: string): void };

/** Stands for the size where the release file gives none, until the server reports it. */
const ASSUMED_PACKAGE_BYTES = 50 * 1024 * 1024;
/** Each report draws anew whatever shows the progress. */
const BETWEEN_REPORTS_MS = 80;
const ALMOST_DONE = 0.995;

interface App {
  check: typeof checkForAppUpdates;
  updater: ApkUpdater;
  notifications: Pick<NotificationAdapter, 'sendUpdateNotification' | 'dismissUpdateNotifications'>;
  isInForeground(): boolean;
}

const thisApp: App = {
  check: checkForAppUpdates,
  updater: apkUpdater,
  notifications: notificationAdapter,
  isInForeground: () => appState.current() === 'active',
};

/** At most one download runs, whichever store started it. */
let activeDownload: ApkDownloadHandle | null = null;

/** Ends a running download at once. The state stays as it is. */
export function abortActiveApkDownload(): void {
  activeDownload?.cancel();
  activeDownload = null;
}

/** Looks for updates, and downloads and installs new packages. `apkDownload` tells how far that is. */
export function createUpdateActions(
  set: (partial: Partial<UpdateState>) => void,
  get: () => ReadState,
  { check, updater, notifications, isInForeground } = thisApp,
) {
  const change = (changes: Partial<ApkDownloadState>) =>
    set({ apkDownload: { ...get().apkDownload, ...changes } });
  const reset = () => set({ apkDownload: { ...INITIAL_APK_DOWNLOAD } });
  const showDialog = () => change({ isBackgrounded: false, promptVisible: true });
  const dismissNotifications = () => void notifications.dismissUpdateNotifications();

  function createProgressReport() {
    let lastAppliedAt = Number.NEGATIVE_INFINITY;
    return (report: { bytesWritten: number; totalBytes: number; progress: number }) => {
      // Not the clock, which may be set back meanwhile.
      const now = performance.now();
      if (now - lastAppliedAt < BETWEEN_REPORTS_MS && report.progress < ALMOST_DONE) return;
      lastAppliedAt = now;
      const { status, totalBytes } = get().apkDownload;
      if (status !== 'downloading') return;
      change({
        progress: report.progress,
        downloadedBytes: report.bytesWritten,
        totalBytes: report.totalBytes > 0 ? report.totalBytes : totalBytes,
      });
    };
  }

  function offerInstallation({ localUri, contentUri, sizeBytes }: DownloadedApk): void {
    const { versionName, downloadUrl, totalBytes } = get().apkDownload;
    const size = sizeBytes || totalBytes;
    change({
      status: 'ready',
      progress: 1,
      downloadedBytes: size,
      totalBytes: size,
      localUri,
      contentUri,
      isBackgrounded: false,
      promptVisible: true,
      needsInstallPermission: false,
      errorMessage: undefined,
    });
    if (isInForeground()) return;
    void notifications.sendUpdateNotification({
      title: tCore('updates.downloadedTitle', { ns: 'store', version: versionName }),
      body: tCore('updates.downloadedBody', { ns: 'store' }),
      kind: 'apk-ready',
      downloadUrl,
    });
  }

  function showFailure(error: unknown): void {
    // Cancelled or signed out meanwhile.
    if (get().apkDownload.status === 'idle') return;
    change({
      status: 'error',
      isBackgrounded: false,
      promptVisible: true,
      isSecurityError: error instanceof ApkSecurityError,
      errorMessage: error instanceof Error ? error.message : tCore('updates.downloadFailed', { ns: 'store' }),
    });
  }

  async function startInAppApkDownload(request: ApkDownloadRequest): Promise<void> {
    const { status, versionCode, downloadUrl, localUri } = get().apkDownload;
    const isSameVersion = versionCode === request.versionCode;
    const isDownloading = status === 'downloading' && isSameVersion && downloadUrl === request.downloadUrl;
    if (isDownloading || (status === 'ready' && isSameVersion && localUri)) {
      showDialog();
      return;
    }
    abortActiveApkDownload();
    dismissNotifications();

    const { versionName, sizeBytes, sha256, signerSha256, releaseTitle, notes, changelog } = request;
    const fileName = request.fileName || `kalvio-${versionName}-b${request.versionCode}.apk`;
    const totalBytes = sizeBytes > 0 ? sizeBytes : ASSUMED_PACKAGE_BYTES;
    // Named one by one: a request may be a whole offer, or the state of a download that failed.
    set({
      apkDownload: {
        ...INITIAL_APK_DOWNLOAD,
        versionName,
        versionCode: request.versionCode,
        downloadUrl: request.downloadUrl,
        sha256,
        signerSha256,
        releaseTitle,
        notes,
        changelog,
        status: 'downloading',
        fileName,
        totalBytes,
        promptVisible: true,
        needsInstallPermission: false,
      },
    });
    const download = updater.startDownload(
      request.downloadUrl,
      fileName,
      totalBytes,
      createProgressReport(),
      { expectedSha256: sha256, expectedSignerSha256: signerSha256 },
    );
    activeDownload = download;
    try {
      const apk = await download.promise;
      if (apk) offerInstallation(apk);
    } catch (error) {
      showFailure(error);
      if (error instanceof TransferNotStartedError) throw error;
    } finally {
      if (activeDownload === download) activeDownload = null;
    }
  }

  return {
    /** Takes what the check offers into the store, and gives all that it found out. */
    async checkAppUpdates() {
      const result = await check();
      // A request that failed has not withdrawn what an earlier one offered.
      if (result.unknownBecause !== 'requestFailed') set({ availableUpdate: result.availableUpdate });
      return result;
    },

    /** Ends with the download; fails only when it could not begin. */
    startInAppApkDownload,

    backgroundApkDownload() {
      const { status, versionName } = get().apkDownload;
      if (status !== 'downloading') return;
      change({ isBackgrounded: true, promptVisible: false });
      get().showToast(tCore('updates.downloadContinuedBg', { ns: 'store', version: versionName }));
    },

    expandApkDownloadModal() {
      if (get().apkDownload.status !== 'idle') showDialog();
    },

    cancelApkDownload() {
      abortActiveApkDownload();
      dismissNotifications();
      const { localUri } = get().apkDownload;
      if (localUri) void updater.deleteCachedApk(localUri);
      reset();
    },

    /** Tells whether the system's installer has opened. The package stays, for another try. */
    async installDownloadedApk(): Promise<boolean> {
      const { status, localUri, contentUri } = get().apkDownload;
      if (status !== 'ready' || !localUri) return false;
      dismissNotifications();
      const result = await updater.installApk(localUri, contentUri);
      // Meanwhile the package may have been given up.
      if (get().apkDownload.localUri !== localUri) return result.ok;
      if (result.ok) {
        change({ needsInstallPermission: false, errorMessage: undefined });
      } else {
        change({
          promptVisible: true,
          needsInstallPermission: result.needsUnknownSourcesPermission ?? false,
          errorMessage: result.message,
        });
      }
      return result.ok;
    },

    /** Puts a downloaded package off; a failed download is forgotten. */
    dismissApkInstallPrompt() {
      if (get().apkDownload.status === 'ready') change({ promptVisible: false, isBackgrounded: false });
      else reset();
    },

    async retryInAppApkDownload(): Promise<void> {
      const failed = get().apkDownload;
      if (failed.downloadUrl) await startInAppApkDownload({ ...failed, sizeBytes: failed.totalBytes });
    },
  };
}
