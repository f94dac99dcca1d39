import { askForFile } from '../askForFile';
import type { Files } from './types';

const CACHE = 'cache://';

/** Held in memory only: what the app exports for sharing is never left behind on the device unencrypted. */
const contents = new Map<string, Blob>();

export const files: Files = {
  cacheUri: (path) => CACHE + path,
  async writeText(uri, text) {
    contents.set(uri, new Blob([text]));
  },
  async readText(uri) {
    const content = contents.get(uri);
    if (!content) throw new Error(`There is no file ${uri}`);
    // `text()` drops the byte-order mark, by which spreadsheet programs know the text for UTF-8.
    return new TextDecoder('utf-8', { ignoreBOM: true }).decode(await content.arrayBuffer());
  },
  async getInfo(uri) {
    const size = contents.get(uri)?.size;
    return { exists: size !== undefined || urisInside(uri).length > 0, size: size ?? 0 };
  },
  async list(folderUri) {
    const names = urisInside(folderUri).map((uri) => uri.slice(folderUri.length + 1).split('/')[0]);
    return [...new Set(names)];
  },
  async delete(uri) {
    for (const inside of [uri, ...urisInside(uri)]) contents.delete(inside);
  },
  // No other program reads the page's files.
  getContentUri: async () => '',
  pick: () => askForFile(),
  download(url, uri, onProgress) {
    const abort = new AbortController();
    const result = fetchBlob(url, abort.signal, onProgress).then(
      (content) => {
        if (abort.signal.aborted) return null;
        contents.set(uri, content);
        return uri;
      },
      (error) => {
        if (abort.signal.aborted) return null;
        throw error;
      },
    );
    return { result, cancel: async () => abort.abort() };
  },
};

function urisInside(folderUri: string): string[] {
  return [...contents.keys()].filter((uri) => uri.startsWith(`${folderUri}/`));
}

async function fetchBlob(
  url: string,
  signal: AbortSignal,
  onProgress: Parameters<Files['download']>[2],
): Promise<Blob> {
  const answer = await fetch(url, { signal });
  if (!answer.ok || !answer.body) throw new Error(`The server answered with status ${answer.status}`);
  const totalBytes = Number(answer.headers.get('Content-Length'));
  let bytesWritten = 0;
  const counted = answer.body.pipeThrough(
    new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(chunk, controller) {
        bytesWritten += chunk.length;
        onProgress({ bytesWritten, totalBytes });
        controller.enqueue(chunk);
      },
    }),
  );
  return new Response(counted).blob();
}
