import { Directory, DownloadTask, File, Paths } from 'expo-file-system';
import type { Files } from './types';

export const files: Files = {
  cacheUri: (path) => new File(Paths.cache, path).uri,
  async writeText(uri, text) {
    const file = new File(uri);
    file.parentDirectory.create({ intermediates: true, idempotent: true });
    file.create({ overwrite: true });
    file.write(text);
  },
  readText: (uri) => new File(uri).text(),
  async getInfo(uri) {
    if (isFolder(uri)) return { exists: true, size: 0 };
    const file = new File(uri);
    return file.exists ? { exists: true, size: file.size } : { exists: false, size: 0 };
  },
  async list(folderUri) {
    return isFolder(folderUri) ? new Directory(folderUri).list().map((entry) => entry.name) : [];
  },
  async delete(uri) {
    if (isFolder(uri)) new Directory(uri).delete();
    else if (new File(uri).exists) new File(uri).delete();
  },
  getContentUri: async (uri) => new File(uri).contentUri ?? '',
  async pick() {
    const { result } = await File.pickFileAsync();
    return result;
  },
  download(url, uri, onProgress) {
    const task = new DownloadTask(url, new File(uri), { sessionType: 'background', onProgress });
    let cancelled = false;
    return {
      result: task
        .downloadAsync()
        .then(
          (file) => file?.uri ?? null,
          (error) => {
            if (cancelled) return null;
            throw error;
          },
        )
        .finally(() => task.release()),
      async cancel() {
        cancelled = true;
        task.cancel();
      },
    };
  },
};

function isFolder(uri: string): boolean {
  return Paths.info(uri).isDirectory === true;
}
