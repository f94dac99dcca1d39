import { DEFAULT_APP_LANGUAGE, DEVICE_LANGUAGE_PREF_KEY, normalizeToAppLanguage } from '@/core/languages';
import { syncI18nLocale } from '@/core/texts';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { inBackground, settled } from '../inBackground';
import { createBackupActions } from '../saving/backupActions';
import type { StoreContext } from '../storeContext';
import { accessTokenOf, mutationOf } from '../storeHelpers';
import type { SettingsActions } from '../storeState';
import { translateDefaultNames } from './defaultNames';

/** Settings are everyone's, and their screens show what holds: no right is needed, and no toast follows. */
export function createSettingsActions(store: StoreContext): SettingsActions {
  const { get, set, server, secureStorage, notifications, persistAndQueue } = store;

  function saveSettings(name: string, fields: Partial<AppSnapshot>) {
    return persistAndQueue({ ...get().snapshot, ...fields }, mutationOf('settings', name, 'UPDATE'));
  }

  return {
    ...createBackupActions(store),

    async updateReminderSettings(patch) {
      const reminderSettings = { ...get().snapshot.reminderSettings, ...patch };
      const isCurrent = await saveSettings('reminders', { reminderSettings });
      if (!isCurrent) return;

      if ('enabled' in patch || 'showFullScreenBanner' in patch) {
        inBackground(() => get().refreshPermissionsHealth());
      }
      if ('sound' in patch || 'systemSoundUri' in patch || 'vibrationEnabled' in patch) {
        const { sound, systemSoundUri, vibrationEnabled } = reminderSettings;
        const epoch = store.currentSessionEpoch();
        await settled(() => notifications.configurePushChannels({ sound, systemSoundUri, vibrationEnabled }));
        if (epoch !== store.currentSessionEpoch()) return;
        // The server names the channel in each push, and a changed sound has a channel of its own.
        inBackground(() => get().registerDevicePushToken());
      }
    },

    async updateCalendarSettings(patch) {
      await saveSettings('calendar', {
        calendarSettings: { ...get().snapshot.calendarSettings, ...patch },
      });
    },

    async setMemberNameDisplayMode(mode) {
      await saveSettings('display_mode', { memberNameDisplayMode: mode });
    },

    async setThemeMode(mode) {
      await saveSettings('theme', { themeMode: mode });
    },

    async setLanguage(value) {
      const language = normalizeToAppLanguage(value) ?? DEFAULT_APP_LANGUAGE;
      const locale = syncI18nLocale(language);
      inBackground(() => notifications.setNativeLocale(locale));
      await settled(() => secureStorage.savePreference(DEVICE_LANGUAGE_PREF_KEY, language));

      // The language is the device's: it holds for whoever is signed in by now.
      const snapshot = translateDefaultNames(get().snapshot, language);
      if (get().authMode === 'unauthenticated') {
        set({ snapshot });
        return;
      }
      const accessToken = accessTokenOf(get());
      if (accessToken) inBackground(() => server.updateUserLocale(accessToken, locale));
      const isCurrent = await saveSettings('language', snapshot);
      if (isCurrent) inBackground(() => get().refreshNotificationInbox());
    },
  };
}
