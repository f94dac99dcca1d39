import type { AvailableUpdate } from '@/domain/records/release';
import type { ApkDownloadRequest, ApkDownloadState, UpdateCheckResult } from './types';

/** The members of the store that updates read and write. */
export interface UpdateState {
  availableUpdate: AvailableUpdate | null;
  apkDownload: ApkDownloadState;
}

/** The app does not look for updates yet: there never is one, and nothing to download. */
export function createUpdateActions(_set: (partial: Partial<UpdateState>) => void, _get: () => UpdateState) {
  return {
    checkAppUpdates: async (): Promise<UpdateCheckResult> => ({
      availableUpdate: null,
      latestApkRelease: null,
      otaResult: { status: 'unsupported' },
    }),
    startInAppApkDownload: async (_request: ApkDownloadRequest): Promise<void> => {},
    backgroundApkDownload() {},
    expandApkDownloadModal() {},
    cancelApkDownload() {},
    installDownloadedApk: async () => false,
    dismissApkInstallPrompt() {},
    retryInAppApkDownload: async () => {},
  };
}

/** Ends a running download at once; the app does not download anything yet. */
export function abortActiveApkDownload(): void {}
