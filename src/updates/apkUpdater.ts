import { files } from '@/platform/files';

export const apkUpdater = {
  /** Deletes a downloaded package. Never fails. */
  deleteCachedApk: (uri: string): Promise<void> => files.delete(uri).catch(() => {}),
};
