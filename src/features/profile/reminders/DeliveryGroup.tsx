import { StyleSheet, View } from 'react-native';
import type { OpenRow } from '@/components/settings/useOpenRow';
import { hasPushService, isDevSandboxHost } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, SettingsGroup, useTheme } from '@/design';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import { reminderReach } from '@/notifications/reminderReach';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { AccessRow } from './AccessRow';
import { handleTestBanner, handleTestNotif } from './deliveryTests';
import { NotificationPreview } from './NotificationPreview';
import { ServerPushBlock } from './ServerPushBlock';
import { TestBlock } from './TestBlock';
import type { ReminderProbe } from './useReminderProbe';

const services = { getState: useKalvioStore.getState, notifications: notificationAdapter };

interface DeliveryGroupProps {
  probe: ReminderProbe;
  openRow: OpenRow;
}

/** Whether reminders arrive, and how to try it. */
export function DeliveryGroup({ probe, openRow }: DeliveryGroupProps) {
  const { t } = useAppTranslation('profile');
  return (
    <SettingsGroup title={t('reminders.deliveryGroup')}>
      <AccessRow {...probe} />
      <ServerPush probe={probe} />
      <TestReminders />
      <NotificationPreview {...openRow.rowOf('preview')} />
    </SettingsGroup>
  );
}

function ServerPush({ probe }: Pick<DeliveryGroupProps, 'probe'>) {
  const { t } = useAppTranslation('profile');
  const reach = reminderReach();
  if (isDevSandboxHost() || reach === 'openPage') return null;
  // With the alarm module the block also leads to the battery's settings.
  if (hasPushService() || reach === 'alarms') return <ServerPushBlock {...probe} />;
  return (
    <TestBlock
      icon="sys-sync"
      tone="primary"
      title={t('reminders.serverPushTitle')}
      subtitle={t('reminders.serverPushUnavailable')}
    />
  );
}

function TestReminders() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const start = (test: typeof handleTestNotif) => inBackground(() => test(services));
  return (
    <TestBlock
      icon="nav-notifications"
      tone="primary"
      title={t('reminders.testSectionTitle')}
      subtitle={t('reminders.testSectionSubtitle')}
    >
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button
          size="sm"
          variant="outline"
          label={t('reminders.testNotificationBtn')}
          onPress={() => start(handleTestNotif)}
          style={styles.button}
        />
        <Button
          size="sm"
          variant="outline"
          label={t('reminders.testBannerBtn')}
          onPress={() => start(handleTestBanner)}
          style={styles.button}
        />
      </View>
    </TestBlock>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row' },
  button: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
});
