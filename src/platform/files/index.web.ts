import type { Files } from './types';

const contents = new Map<string, Blob>();

export const files: Files = {
  cacheUri: (path) => `cache:/${path}`,
  async writeText(uri, text) {
    contents.set(uri, new Blob([text]));
  },
  async readText(uri) {
    const content = contents.get(uri);
    if (!content) throw new Error(`There is no file ${uri}`);
    return content.text();
  },
  async getInfo(uri) {
    const content = contents.get(uri);
    return { exists: content !== undefined, size: content?.size ?? 0 };
  },
  async list(folderUri) {
    const inside = `${folderUri}/`;
    return [...contents.keys()]
      .filter((uri) => uri.startsWith(inside))
      .map((uri) => uri.slice(inside.length));
  },
  async delete(uri) {
    for (const key of [...contents.keys()])
      if (key === uri || key.startsWith(`${uri}/`)) contents.delete(key);
  },
  getContentUri: async () => '',
  download(url, uri) {
    const abort = new AbortController();
    const result = fetch(url, { signal: abort.signal }).then(async (answer) => {
      contents.set(uri, await answer.blob());
      return uri;
    });
    return { result, cancel: async () => abort.abort() };
  },
};
