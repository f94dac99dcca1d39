import { startActivityAsync } from 'expo-intent-launcher';
import type { Installer } from './types';

/** A new task that may read the package. */
const NEW_TASK_WITH_READ_ACCESS = 0x10000001;

export const installer: Installer = {
  isSupported: true,
  async openPackage(contentUri) {
    await startActivityAsync('android.intent.action.VIEW', {
      data: contentUri,
      type: 'application/vnd.android.package-archive',
      flags: NEW_TASK_WITH_READ_ACCESS,
    });
  },
};
