import { getRuntimeTargetLabel, isDevSandboxHost } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner } from '@/design';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import { formatDisabledChannelNameLocalized } from '@/notifications/permissionIssueTexts';
import { openNotificationSettings } from '@/notifications/permissions';
import { reminderReach } from '@/notifications/reminderReach';
import type { AlarmCapabilities } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';

/** What on this device keeps reminders from arriving, and what they cannot do here whatever is allowed. */
export function DeliveryWarnings({ capabilities }: { capabilities: AlarmCapabilities }) {
  const { t, locale } = useAppTranslation('profile');
  const wantsBanner = useKalvioStore(
    ({ snapshot }) => snapshot.reminderSettings.showFullScreenBanner !== false,
  );
  const isSandbox = isDevSandboxHost();
  const reach = reminderReach();
  const hasAlarms = !isSandbox && reach === 'alarms';
  const channelId = capabilities.disabledChannels?.[0];
  return (
    <>
      {isSandbox && (
        <Banner
          tone="warning"
          title={t('reminders.devSandboxTitle', { runtime: getRuntimeTargetLabel() })}
          message={t('reminders.devSandboxMessage')}
        />
      )}
      {!isSandbox && reach !== 'alarms' && (
        <Banner
          title={t(`permissions.reach.${reach}.title`, { ns: 'auth' })}
          message={t(`permissions.reach.${reach}.message`, { ns: 'auth' })}
          testID="reminder-reach"
        />
      )}
      {hasAlarms && wantsBanner && !capabilities.canUseFullScreenIntent && (
        <Banner
          tone="warning"
          title={t('reminders.fsiBannerTitle')}
          message={t('reminders.fsiBannerMessage')}
          actionLabel={t('reminders.fsiBannerAction')}
          onAction={() => inBackground(() => notificationAdapter.openFullScreenIntentSettings())}
        />
      )}
      {hasAlarms && !capabilities.canScheduleExactAlarms && (
        <Banner
          tone="warning"
          title={t('reminders.exactAlarmBannerTitle')}
          message={t('reminders.exactAlarmBannerMessage')}
          actionLabel={t('reminders.exactAlarmBannerAction')}
          onAction={() => inBackground(() => notificationAdapter.openExactAlarmSettings())}
        />
      )}
      {channelId && (
        <Banner
          tone="error"
          title={t('reminders.disabledChannelTitle', {
            channel: formatDisabledChannelNameLocalized(channelId, locale),
          })}
          message={t('reminders.disabledChannelMessage')}
          actionLabel={t('reminders.disabledChannelAction')}
          onAction={() => inBackground(() => openNotificationSettings(channelId))}
        />
      )}
    </>
  );
}
