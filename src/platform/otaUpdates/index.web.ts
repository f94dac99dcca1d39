import type { OtaUpdates } from './types';

/** A page is replaced by loading it again: there is no runtime to ask. */
export const otaUpdates: OtaUpdates = {
  isEnabled: () => false,
  running: () => ({
    manifest: null,
    channel: null,
    runtimeVersion: null,
    updateId: null,
    isEmbeddedLaunch: true,
  }),
  check: async () => ({ isAvailable: false, manifest: null }),
  fetch: async () => ({ isNew: false, manifest: null }),
  async reload() {
    location.reload();
  },
};
