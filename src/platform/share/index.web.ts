import { files } from '../files';
import type { Share } from './types';

export const share: Share = {
  async text(message) {
    await navigator.clipboard.writeText(message);
  },
  isFileSharingAvailable: async () => true,
  async file(uri, { mimeType, title }) {
    const address = URL.createObjectURL(new Blob([await files.readText(uri)], { type: mimeType }));
    const link = document.createElement('a');
    link.href = address;
    link.download = title;
    link.click();
    URL.revokeObjectURL(address);
  },
};
