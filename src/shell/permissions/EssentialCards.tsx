import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { SettingsGroup } from '@/components/settings/SettingsGroup';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { isBlockedInBrowser, whyNotificationsAreBlocked } from '@/notifications/blockedInBrowser';
import {
  formatDisabledChannelNameLocalized,
  getLocalizedOemGuidance,
} from '@/notifications/permissionHealth';
import {
  openBatteryOptimizationSettings,
  openExactAlarmSettings,
  openFullScreenIntentSettings,
  openNotificationSettings,
  openOemAutoStartSettings,
} from '@/notifications/permissions';
import { reminderReach } from '@/notifications/reminderReach';
import type {
  OemGuidance,
  PermissionHealth,
  PermissionKey,
  PermissionsSnapshot,
} from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import { PermissionCard } from './PermissionCard';
import { areNotificationsReady, isGranted, isSupported } from './readiness';
import { statusBadgeProps } from './statusBadge';

interface EssentialCardsProps {
  permissions: PermissionsSnapshot;
  health: PermissionHealth | null;
  isAsking: boolean;
  onRequestNotifications: () => void;
}

/** What reminders depend on. */
export function EssentialCards({
  permissions,
  health,
  isAsking,
  onRequestNotifications,
}: EssentialCardsProps) {
  const { t } = useAppTranslation('auth');
  const { fullScreenIntent, exactAlarms, batteryOptimization } = permissions;
  const wasRevoked = (key: PermissionKey) => health?.revokedKeys.includes(key) ?? false;

  return (
    <SettingsGroup rawChildren title={t('permissions.sections.essential')}>
      <NotificationsCard
        permissions={permissions}
        wasRevoked={wasRevoked('notifications')}
        isAsking={isAsking}
        onRequest={onRequestNotifications}
      />
      {isSupported(fullScreenIntent) && (
        <PermissionCard
          icon="status-snoozed"
          title={t('permissions.cards.fullScreen.title')}
          why={t('permissions.cards.fullScreen.why')}
          withoutNote={t('permissions.cards.fullScreen.withoutNote')}
          badge={statusBadgeProps(fullScreenIntent, t, {
            special: true,
            revoked: wasRevoked('fullScreenIntent') || health?.resetAfterUpdate,
          })}
          granted={isGranted(fullScreenIntent)}
          actionLabel={t('permissions.cards.fullScreen.action')}
          onAction={() => inBackground(openFullScreenIntentSettings)}
          testID="permission-full-screen"
        />
      )}
      {isSupported(exactAlarms) && (
        <PermissionCard
          icon="sched-regular"
          title={t('permissions.cards.exactAlarms.title')}
          why={t('permissions.cards.exactAlarms.why')}
          withoutNote={t('permissions.cards.exactAlarms.withoutNote')}
          badge={statusBadgeProps(exactAlarms, t, { special: true, revoked: wasRevoked('exactAlarms') })}
          granted={isGranted(exactAlarms)}
          actionLabel={t('permissions.cards.exactAlarms.action')}
          onAction={() => inBackground(openExactAlarmSettings)}
          testID="permission-exact-alarms"
        />
      )}
      {isSupported(batteryOptimization) && (
        <BatteryCard
          granted={isGranted(batteryOptimization)}
          wasRevoked={wasRevoked('batteryOptimization')}
          guidance={health?.oemGuidance ?? null}
        />
      )}
    </SettingsGroup>
  );
}

interface NotificationsCardProps {
  permissions: PermissionsSnapshot;
  wasRevoked: boolean;
  isAsking: boolean;
  onRequest: () => void;
}

function NotificationsCard({ permissions, wasRevoked, isAsking, onRequest }: NotificationsCardProps) {
  const { t, locale } = useAppTranslation('auth');
  const { notifications, disabledChannels } = permissions;
  const isMuted = isGranted(notifications) && disabledChannels.length > 0;
  const texts = 'permissions.cards.notifications' as const;
  const about = reminderReach() === 'openPage' ? 'permissions.cards.pageNotifications' : texts;

  const mutedAction = {
    badge: { label: t(`${texts}.channelMutedBadge`), tone: 'error', icon: 'status-missed' },
    actionLabel: t(`${texts}.actionOpenMutedChannel`),
    onAction: () => inBackground(() => openNotificationSettings(disabledChannels[0])),
  } as const;
  const requestAction = {
    badge: statusBadgeProps(notifications, t, { revoked: wasRevoked }),
    actionLabel: t(`${texts}.${notifications.canAskAgain ? 'actionAllow' : 'actionOpenAndroidSettings'}`),
    actionIcon: notifications.canAskAgain ? 'nav-notifications' : undefined,
    onAction: onRequest,
  };

  return (
    <PermissionCard
      icon="nav-notifications"
      title={t(`${about}.title`)}
      why={t(`${about}.why`)}
      withoutNote={t(`${about}.withoutNote`)}
      granted={isSupported(notifications) && areNotificationsReady(permissions)}
      blockedInBrowser={isBlockedInBrowser(notifications) && whyNotificationsAreBlocked(notifications.status)}
      loading={isAsking}
      {...(isMuted ? mutedAction : requestAction)}
      testID="permission-notifications"
    >
      {isMuted && (
        <NoteBox isUrgent title={t(`${texts}.mutedChannelsTitle`)}>
          {disabledChannels.map((id) => formatDisabledChannelNameLocalized(id, locale)).join(', ')}
        </NoteBox>
      )}
    </PermissionCard>
  );
}

interface BatteryCardProps {
  granted: boolean;
  wasRevoked: boolean;
  /** Some makers stop apps by settings of their own, whatever the system allows. */
  guidance: OemGuidance | null;
}

function BatteryCard({ granted, wasRevoked, guidance }: BatteryCardProps) {
  const { t, locale } = useAppTranslation('auth');
  const texts = 'permissions.cards.battery' as const;
  const advice = guidance && getLocalizedOemGuidance(guidance, locale);
  return (
    <PermissionCard
      icon="sys-heart-pulse"
      title={t(`${texts}.title`)}
      why={t(`${texts}.why`)}
      withoutNote={t(`${texts}.withoutNote`)}
      badge={
        granted
          ? { label: t(`${texts}.badgeUnrestricted`), tone: 'success', icon: 'status-taken' }
          : {
              label: t(`${texts}.${wasRevoked ? 'badgeRestrictedAgain' : 'badgeRecommended'}`),
              tone: 'warning',
              icon: 'status-attention',
            }
      }
      granted={granted}
      actionLabel={t(`${texts}.action`)}
      onAction={() => inBackground(openBatteryOptimizationSettings)}
      testID="permission-battery"
    >
      {advice && (
        <>
          <NoteBox title={t(`${texts}.oemTipTitle`, { brand: advice.brandLabel })}>{advice.steps}</NoteBox>
          {advice.supportsQuickIntent && (
            <Button
              fullWidth
              size="sm"
              variant="outline"
              icon="nav-settings"
              label={t(`${texts}.oemAction`)}
              onPress={() => inBackground(openOemAutoStartSettings)}
              testID="permission-battery-maker-btn"
            />
          )}
        </>
      )}
    </PermissionCard>
  );
}

function NoteBox({ title, children, isUrgent }: { title: string; children: string; isUrgent?: boolean }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  return (
    <View
      style={[
        styles.note,
        { gap: spacing.xs, padding: spacing.md, borderRadius: radius.sm },
        { backgroundColor: colors.surfaceLow, borderColor: colors.outlineVariant },
      ]}
    >
      <Text style={[typography.titleSm, { color: isUrgent ? colors.error : colors.onSurface }]}>{title}</Text>
      <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{children}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ note: { borderWidth: 1 } });
