import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroup, SettingsRow, SettingsToggleRow } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { useKalvioStore } from '@/store/useKalvioStore';
import { openPermissions } from '../openPermissions';
import { saveReminders } from '../reminders/saveReminders';
import { permissionsLook, remindersSubtitle, remindersSummary } from './profileStates';

export function NotificationsGroup() {
  const { t, locale } = useAppTranslation('profile');
  const settings = useKalvioStore((state) => state.snapshot.reminderSettings);
  const health = useKalvioStore((state) => state.permissionHealth);
  return (
    <SettingsGroup title={t('main.notificationsGroup')}>
      <SettingsToggleRow
        icon="nav-notifications"
        label={t('main.intakeReminders')}
        subtitle={remindersSubtitle(settings, locale)}
        value={settings.enabled}
        onValueChange={(enabled) => saveReminders({ enabled })}
        testID="profile-reminders-enabled"
      />
      <SettingsRow
        icon="nav-schedule"
        title={t('main.soundAndQuietHours')}
        rightValue={remindersSummary(settings, locale)}
        onPress={() => openScreen('/profile/reminders')}
      />
      <SettingsRow
        {...permissionsLook(health, locale)}
        isLast
        icon="sys-security"
        title={t('main.permissionsAndBackground')}
        onPress={openPermissions}
      />
    </SettingsGroup>
  );
}
