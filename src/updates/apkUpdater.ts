import { appConfig } from '@/core/appConfig';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { files } from '@/platform/files';
import type { DownloadProgress, FileDownload, Files } from '@/platform/files/types';
import { installer } from '@/platform/installer';
import type { Installer } from '@/platform/installer/types';
import { getKalvioAlarm } from '@/platform/nativeModules';
import type { KalvioAlarmModule } from '@/platform/nativeModules/types';
import { systemSettings } from '@/platform/systemSettings';
import type { SystemSettings } from '@/platform/systemSettings/types';
import { isTrustedApkDownloadUrl } from './packageOffer';

const SMALLEST_PACKAGE_BYTES = 102_400;
const LONGEST_DETAIL = 140;

export interface ApkDownloadProgress extends DownloadProgress {
  /** 0 to 1. */
  progress: number;
}

export interface DownloadedApk {
  localUri: string;
  /** An address of the same file that the system's installer may read, or "". */
  contentUri: string;
  sizeBytes: number;
}

export interface ApkDownloadHandle {
  /** Ends the download in whatever stage it is, and deletes its file. */
  cancel(): void;
  /** The verified package, or null once the download was cancelled. */
  promise: Promise<DownloadedApk | null>;
}

export interface ApkExpectations {
  expectedSha256?: string;
  expectedSignerSha256?: string;
}

export type ApkInstallResult =
  { ok: true } | { ok: false; message: string; needsUnknownSourcesPermission?: boolean };

/** The app itself refused the package, as opposed to a transfer that broke off. */
export class ApkSecurityError extends Error {
  readonly isSecurityError = true;
}

/** The platform could not even begin the transfer. */
export class TransferNotStartedError extends Error {}

interface Device {
  apiBaseUrl: string;
  files: Pick<Files, 'cacheUri' | 'getInfo' | 'delete' | 'getContentUri' | 'download'>;
  installer: Pick<Installer, 'openPackage'>;
  systemSettings: Pick<SystemSettings, 'openApp' | 'openUnknownSources'>;
  findAlarmModule(): Pick<KalvioAlarmModule, 'verifyApkIntegrity'> | null;
}

const thisDevice: Device = {
  apiBaseUrl: appConfig.apiBaseUrl,
  files,
  installer,
  systemSettings,
  findAlarmModule: getKalvioAlarm,
};

/** Downloads packages, and lets none that is not verified stay on the device. */
export function createApkUpdater(device = thisDevice) {
  /** In one row, which each download waits for: a deletion that is late must not hit a new file of the same name. */
  let deletions: Promise<void> = Promise.resolve();

  function deleteFile(uri: string): Promise<void> {
    deletions = deletions.then(() => device.files.delete(uri)).catch(() => {});
    return deletions;
  }

  function startTransfer(url: string, uri: string, onProgress: (progress: DownloadProgress) => void) {
    try {
      return device.files.download(url, uri, onProgress);
    } catch (error) {
      throw new TransferNotStartedError(messageOf(error), { cause: error });
    }
  }

  async function verify(uri: string, expected: ApkExpectations): Promise<DownloadedApk> {
    const { exists, size } = await device.files.getInfo(uri).catch(() => ({ exists: false, size: 0 }));
    if (!exists || size < SMALLEST_PACKAGE_BYTES) throw refusal('apkUpdater.corruptedFile');

    const verifier = device.findAlarmModule();
    if (!verifier?.verifyApkIntegrity) throw refusal('apkUpdater.nativeVerifierMissing');
    const answer = await verifier
      .verifyApkIntegrity(
        uri,
        (expected.expectedSha256 ?? '').trim().toLowerCase(),
        (expected.expectedSignerSha256 ?? '').trim().toUpperCase(),
      )
      .catch((error) => {
        throw refusal('apkUpdater.integrityCrash', messageOf(error));
      });
    if (answer?.ok !== true) throw refusal('apkUpdater.integrityFailed', answer?.reason);

    return { localUri: uri, contentUri: await readContentUri(uri), sizeBytes: size };
  }

  const readContentUri = (uri: string) => device.files.getContentUri(uri).catch(() => '');

  return {
    startDownload(
      url: string,
      fileName: string,
      expectedSize: number,
      onProgress: (progress: ApkDownloadProgress) => void,
      expectations: ApkExpectations,
    ): ApkDownloadHandle {
      if (!isTrustedApkDownloadUrl(url, device.apiBaseUrl)) {
        return { cancel() {}, promise: Promise.reject(refusal('apkUpdater.untrustedSource')) };
      }
      const uri = device.files.cacheUri(sanitizeFileName(fileName));
      let transfer: FileDownload | undefined;
      let isCancelled = false;
      let finishCancelled = () => {};

      const report = ({ bytesWritten, totalBytes: reported }: DownloadProgress) => {
        if (isCancelled) return;
        const totalBytes = reported > 0 ? reported : expectedSize;
        const progress = totalBytes > 0 ? Math.min(1, Math.max(0, bytesWritten / totalBytes)) : 0;
        onProgress({ bytesWritten, totalBytes, progress });
      };

      async function download(): Promise<DownloadedApk | null> {
        await deleteFile(uri);
        if (isCancelled) return null;
        transfer = startTransfer(url, uri, report);
        const written = await transfer.result;
        if (isCancelled || !written) return null;
        try {
          return await verify(written, expectations);
        } catch (error) {
          // Otherwise the name may belong to the next download by now.
          if (!isCancelled) await deleteFile(written);
          throw error;
        }
      }

      return {
        cancel() {
          if (isCancelled) return;
          isCancelled = true;
          transfer?.cancel().catch(() => {});
          void deleteFile(uri);
          finishCancelled();
        },
        // Settles but once, so whatever a cancelled download still brings is lost.
        promise: new Promise((resolve, reject) => {
          finishCancelled = () => resolve(null);
          download().then(resolve, reject);
        }),
      };
    },

    /** Hands the package to the system's installer. The app does not learn how the installation ends. */
    async installApk(localUri: string, contentUri?: string): Promise<ApkInstallResult> {
      const { exists } = await device.files.getInfo(localUri).catch(() => ({ exists: false }));
      if (!exists) return { ok: false, message: textOf('apkUpdater.cacheMissing') };
      try {
        await device.installer.openPackage(contentUri || (await readContentUri(localUri)));
        return { ok: true };
      } catch (error) {
        const detail = messageOf(error);
        const needsUnknownSourcesPermission = /permission|unknown|security|install/i.test(detail);
        return {
          ok: false,
          needsUnknownSourcesPermission,
          message: needsUnknownSourcesPermission
            ? textOf('apkUpdater.allowUnknownSources')
            : tCore('apkUpdater.installerOpenFailed', {
                ns: 'platform',
                detail: detail.slice(0, LONGEST_DETAIL),
              }),
        };
      }
    },

    /** Opens the page that allows this app to install packages, or else the app's own. */
    async openUnknownSourcesSettings(): Promise<void> {
      if (!(await device.systemSettings.openUnknownSources())) await device.systemSettings.openApp();
    },

    /** Deletes a downloaded package. Never fails. */
    deleteCachedApk: deleteFile,
  };
}

export type ApkUpdater = ReturnType<typeof createApkUpdater>;

export const apkUpdater = createApkUpdater();

export function sanitizeFileName(name: string): string {
  const safe = name.replace(/[^A-Za-z0-9._-]/g, '_');
  return /\.apk$/i.test(safe) ? safe : `${safe || 'kalvio-update'}.apk`;
}

function textOf(key: TextKey<'platform'>): string {
  return tCore(key, { ns: 'platform' });
}

/** Whoever refused may have given a reason. */
function refusal(key: TextKey<'platform'>, reason?: string): ApkSecurityError {
  return new ApkSecurityError(reason || textOf(key));
}

function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : '';
}
