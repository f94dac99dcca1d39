import * as Updates from 'expo-updates';
import { restartInTurn } from '../database/turns';
import type { OtaUpdates, UpdateManifest } from './types';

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
  reload: () => restartInTurn(() => Updates.reloadAsync()),
};
