import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroup, SettingsToggleRow } from '@/design';
import { reminderReach } from '@/notifications/reminderReach';
import { useKalvioStore } from '@/store/useKalvioStore';
import { saveReminders } from './saveReminders';

/** Whether and how reminders show themselves. */
export function GeneralGroup() {
  const { t } = useAppTranslation('profile');
  const settings = useKalvioStore((state) => state.snapshot.reminderSettings);
  const hasAlarms = reminderReach() === 'alarms';
  return (
    <SettingsGroup title={t('reminders.coreGroup')}>
      <SettingsToggleRow
        icon="nav-notifications"
        label={t('reminders.intakeRemindersLabel')}
        subtitle={t(settings.enabled ? 'reminders.intakeRemindersActive' : 'reminders.intakeRemindersPaused')}
        value={settings.enabled}
        onValueChange={(enabled) => saveReminders({ enabled })}
        testID="reminders-enabled"
      />
      <SettingsToggleRow
        icon="status-snoozed"
        label={t(hasAlarms ? 'reminders.fullscreenBannerLabel' : 'reminders.inAppBannerLabel')}
        subtitle={t(hasAlarms ? 'reminders.fullscreenBannerSubtitle' : 'reminders.inAppBannerSubtitle')}
        value={settings.showFullScreenBanner !== false}
        onValueChange={(showFullScreenBanner) => saveReminders({ showFullScreenBanner })}
        testID="reminders-banner"
      />
      <SettingsToggleRow
        icon="sys-heart-pulse"
        label={t('reminders.vibrationLabel')}
        value={settings.vibrationEnabled}
        onValueChange={(vibrationEnabled) => saveReminders({ vibrationEnabled })}
        testID="reminders-vibration"
      />
      <SettingsToggleRow
        isLast
        icon="sys-eye-off"
        label={t('reminders.maskNamesLabel')}
        subtitle={t(hasAlarms ? 'reminders.maskNamesSubtitle' : 'reminders.maskNamesPlainSubtitle')}
        value={settings.privacyLockscreenMasked}
        onValueChange={(privacyLockscreenMasked) => saveReminders({ privacyLockscreenMasked })}
        testID="reminders-masked"
      />
    </SettingsGroup>
  );
}
