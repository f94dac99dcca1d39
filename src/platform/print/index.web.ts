import { files } from '../files';
import { PRINTED_DOCUMENT_ENDING } from './printedDocument';
import type { Print } from './types';

export const print: Print = {
  async toPdfFile(html) {
    const uri = files.cacheUri(
      `Print/${crypto.getRandomValues(new Uint32Array(1))[0]}${PRINTED_DOCUMENT_ENDING}`,
    );
    await files.writeText(uri, html);
    return uri;
  },
};
