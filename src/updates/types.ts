import type { ReleaseFile } from '@/data/server/releaseFile';
import type { AvailableUpdate, ParsedReleaseNotes } from '@/domain/records/release';

export type OtaCheckStatus = 'unsupported' | 'up-to-date' | 'available' | 'error';

export interface OtaCheckResult {
  status: OtaCheckStatus;
  updateId?: string;
  releaseNotes?: ParsedReleaseNotes;
}

export interface OtaDiagnostics {
  platform: 'native';
  channel: string;
  runtimeVersion: string;
  appVersion: string;
  buildNumber: number;
  updateId: string | null;
  isEmbeddedLaunch: boolean;
  otaUrl: string;
  distributionChannel: string;
  directApkUpdaterEnabled: boolean;
  swWaiting: boolean;
}

export interface UpdateCheckResult {
  availableUpdate: AvailableUpdate | null;
  latestApkRelease: ReleaseFile | null;
  otaResult: OtaCheckResult;
  /**
   * Set where no update is offered and yet nobody has said that there is none: the release request failed, or this
   * build has neither a release file nor an over-the-air service to ask.
   */
  unknownBecause?: 'requestFailed' | 'nobodyToAsk';
}

export type ApkDownloadStatus = 'idle' | 'downloading' | 'ready' | 'error';

export interface ApkDownloadState {
  status: ApkDownloadStatus;
  versionName: string;
  versionCode: number;
  fileName: string;
  downloadUrl: string;
  /** 0 to 1. */
  progress: number;
  downloadedBytes: number;
  totalBytes: number;
  /** The download runs on with its dialog hidden. */
  isBackgrounded: boolean;
  promptVisible: boolean;
  sha256?: string;
  signerSha256?: string;
  releaseTitle?: string;
  notes?: string;
  changelog?: string[];
  needsInstallPermission?: boolean;
  errorMessage?: string;
  /** The downloader refused the package itself, as opposed to a transfer that broke off. */
  isSecurityError?: boolean;
  localUri?: string;
  contentUri?: string;
}

export const INITIAL_APK_DOWNLOAD: Readonly<ApkDownloadState> = Object.freeze({
  status: 'idle',
  versionName: '',
  versionCode: 0,
  fileName: '',
  downloadUrl: '',
  progress: 0,
  downloadedBytes: 0,
  totalBytes: 0,
  isBackgrounded: false,
  promptVisible: false,
});

export interface ApkDownloadRequest {
  versionName: string;
  versionCode: number;
  fileName: string;
  downloadUrl: string;
  sha256?: string;
  signerSha256?: string;
  sizeBytes: number;
  releaseTitle?: string;
  notes?: string;
  changelog?: string[];
}
