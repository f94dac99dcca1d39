import * as Application from 'expo-application';
import { ActivityAction, startActivityAsync } from 'expo-intent-launcher';
import { Linking } from 'react-native';
import type { SystemSettings } from './types';

const NEW_TASK = 0x10000000;

export const systemSettings: SystemSettings = {
  isSupported: true,
  openApp: () =>
    Linking.openSettings().then(
      () => true,
      () => false,
    ),
  openUnknownSources: () => openPageOfThisApp(ActivityAction.MANAGE_UNKNOWN_APP_SOURCES),
};

/** The launcher's promise settles when the user leaves the page, so a page that stays open counts as opened. */
function openPageOfThisApp(action: ActivityAction): Promise<boolean> {
  return startActivityAsync(action, { data: `package:${Application.applicationId}`, flags: NEW_TASK }).then(
    () => true,
    () => false,
  );
}
