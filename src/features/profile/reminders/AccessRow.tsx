import { useSingleFlight } from '@/components/presses/useSingleFlight';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsRow } from '@/design';
import { isBlockedInBrowser } from '@/notifications/blockedInBrowser';
import { openSystemAppSettings, requestNotificationsAccess } from '@/notifications/permissions';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { openPermissions } from '../openPermissions';
import type { ReminderProbe } from './useReminderProbe';

/** The toast must be gone before the system's dialog lies over it. */
const TOAST_GONE_MS = 80;

const STATUS_LABELS: Record<ReminderProbe['access']['status'], TextKey<'profile'>> = {
  granted: 'reminders.permStatusGranted',
  denied: 'reminders.permStatusDenied',
  checking: 'reminders.permStatusChecking',
  undetermined: 'reminders.permStatusNotRequested',
  unsupported: 'reminders.permStatusNotRequested',
};

const store = useKalvioStore.getState;
const say = (key: TextKey<'profile'>) => store().showToast(tCore(key, { ns: 'profile' }));

/** Whether the app may notify at all, and the way to allow it. */
export function AccessRow({ access, setAccess }: ReminderProbe) {
  const { t } = useAppTranslation('profile');
  const { run } = useSingleFlight<'access'>();
  const isGranted = access.status === 'granted';
  const isBlocked = isBlockedInBrowser(access);
  const tone = isGranted ? 'success' : access.status === 'denied' ? 'error' : 'warning';

  const handleRequestPerm = async () => {
    store().showToast(null);
    await new Promise((resolve) => setTimeout(resolve, TOAST_GONE_MS));
    if (!access.canAskAgain) {
      await openSystemAppSettings();
      return;
    }
    const answer = await requestNotificationsAccess();
    setAccess(answer);
    if (answer.status === 'granted') {
      inBackground(() => store().registerDevicePushToken());
      say('reminders.permGrantedToast');
    } else if (answer.canAskAgain) {
      say('reminders.permDeniedToast');
    } else if (isBlockedInBrowser(answer)) {
      openPermissions();
    } else {
      say('reminders.permEnableInSettingsToast');
      await openSystemAppSettings();
    }
  };
  return (
    <SettingsRow
      icon="sys-security"
      iconTone={tone}
      title={t('reminders.notificationAccessTitle')}
      badgeLabel={
        isBlocked && access.status === 'unsupported'
          ? t('permissions.status.mobileApp', { ns: 'auth' })
          : t(STATUS_LABELS[access.status])
      }
      badgeTone={tone}
      onPress={
        isGranted || isBlocked ? openPermissions : () => inBackground(() => run('access', handleRequestPerm))
      }
      testID="notification-access"
    />
  );
}
