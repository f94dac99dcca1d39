import type { Installer } from './types';

export const installer: Installer = {
  isSupported: false,
  async openPackage() {
    throw new Error('A browser has no package installer');
  },
};
