import { files } from '../files';
import type { Print } from './types';

export const print: Print = {
  async toPdfFile(html) {
    const uri = files.cacheUri(`Print/${Date.now()}.html`);
    await files.writeText(uri, html);
    return uri;
  },
};
