import type { DownloadProgress, Files } from '@/platform/files/types';
import type { KalvioAlarmModule } from '@/platform/nativeModules/types';
import { createApkUpdater } from '../apkUpdater';

interface Transfer {
  url: string;
  report(progress: DownloadProgress): void;
  /** The package has arrived whole, with this size. */
  finish(bytes?: number): void;
  fail(error: Error): void;
}

/** An address that the updater trusts, and a name that it leaves as it is. */
export const PACKAGE_URL = 'https://kalvio.test/releases/kalvio.apk';
export const PACKAGE_URI = 'file:///cache/kalvio.apk';

const soon = () => new Promise((resolve) => setTimeout(resolve));

/**
 * A phone whose transfers, verifier and installer do what a test says. As on a real one, deleting takes a moment, a
 * transfer leaves a file behind from its first byte on, and one that is cancelled may never end.
 */
export function createScriptedPhone() {
  /** The sizes of the files in the cache folder. */
  const cache = new Map<string, number>();
  const transfers: Transfer[] = [];
  const opened: string[] = [];
  const phone = {
    cache,
    transfers,
    /** What the system was asked to open, in order. */
    opened,
    verify: (async () => ({ ok: true })) as KalvioAlarmModule['verifyApkIntegrity'],
    openPackage: async () => {},
    hasUnknownSourcesPage: true,
    beforeTransfer() {},
  };

  const files: Pick<Files, 'cacheUri' | 'getInfo' | 'delete' | 'getContentUri' | 'download'> = {
    cacheUri: (path) => `file:///cache/${path}`,
    getInfo: async (uri) => ({ exists: cache.has(uri), size: cache.get(uri) ?? 0 }),
    async delete(uri) {
      await soon();
      cache.delete(uri);
    },
    getContentUri: async (uri) => uri.replace('file:///cache', 'content://kalvio'),
    download(url, uri, report) {
      phone.beforeTransfer();
      cache.set(uri, 0);
      const result = new Promise<string>((resolve, reject) => {
        const finish = (bytes = 5_000_000) => {
          cache.set(uri, bytes);
          resolve(uri);
        };
        transfers.push({ url, report, finish, fail: reject });
      });
      return { result, cancel: async () => {} };
    },
  };

  const updater = createApkUpdater({
    apiBaseUrl: 'https://kalvio.test',
    files,
    installer: {
      async openPackage(contentUri: string) {
        opened.push(contentUri);
        await phone.openPackage();
      },
    },
    systemSettings: {
      async openUnknownSources() {
        opened.push('unknown sources');
        return phone.hasUnknownSourcesPage;
      },
      async openApp() {
        opened.push('app settings');
        return true;
      },
    },
    findAlarmModule: () => ({ verifyApkIntegrity: phone.verify }),
  });

  /** Waits for the transfer of this number, counted from 0, to begin. */
  async function transferStarted(index = 0): Promise<Transfer> {
    while (!transfers[index]) await soon();
    return transfers[index];
  }

  return { phone, updater, transferStarted, soon };
}
