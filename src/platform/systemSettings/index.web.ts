import type { SystemSettings } from './types';

/** A page cannot open the settings of the browser or of the system. */
export const systemSettings: SystemSettings = {
  isSupported: false,
  openApp: async () => false,
  openUnknownSources: async () => false,
};
