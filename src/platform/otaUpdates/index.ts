import * as Updates from 'expo-updates';
import { inTurn } from '../database/turns';
import type { OtaUpdates, UpdateManifest } from './types';

const LONGEST_RESTART_MS = 5000;

function toManifest(manifest: object | undefined | null): UpdateManifest | null {
  return manifest ? { ...manifest } : null;
}

export const otaUpdates: OtaUpdates = {
  isEnabled: () => Updates.isEnabled,
  running: () => ({
    manifest: toManifest(Updates.manifest),
    channel: Updates.channel,
    runtimeVersion: Updates.runtimeVersion,
    updateId: Updates.updateId,
    isEmbeddedLaunch: Updates.isEmbeddedLaunch,
  }),
  async check() {
    const { isAvailable, manifest } = await Updates.checkForUpdateAsync();
    return { isAvailable, manifest: toManifest(manifest) };
  },
  async fetch() {
    const { isNew, manifest } = await Updates.fetchUpdateAsync();
    return { isNew, manifest: toManifest(manifest) };
  },
  reload: () =>
    inTurn(async () => {
      await Updates.reloadAsync();
      // The restart follows in a moment. Until then nothing more is written.
      await new Promise((resolve) => setTimeout(resolve, LONGEST_RESTART_MS));
      throw new Error('The app did not restart');
    }),
};
