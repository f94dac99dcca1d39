import { useAppTranslation } from '@/core/useAppTranslation';
import type { FamilyReminder } from '@/data/server/types';
import { Banner } from '@/design';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { FamilyGroup } from './useFamilyGroup';

/** What waits to be sent, and the nudges of other members. */
export function GroupBanners({ group }: { group: FamilyGroup }) {
  const { t } = useAppTranslation('family');
  const { cloudOverview, handleAckReminder } = group;
  return (
    <>
      <SyncBanner />
      {cloudOverview?.unreadReminders?.map((reminder) => (
        <Banner
          key={reminder.id}
          icon="nav-notifications"
          title={t('tab.reminderFromTitle', { name: reminder.fromDisplayName })}
          message={reminderText(reminder)}
          actionLabel={t('tab.reminderAckBtn')}
          onAction={() => handleAckReminder(reminder.id)}
        />
      ))}
    </>
  );
}

function SyncBanner() {
  const { t } = useAppTranslation('family');
  const isSignedIn = useKalvioStore((state) => state.authMode === 'authenticated');
  const syncStatus = useKalvioStore((state) => state.syncStatus);
  const syncError = useKalvioStore((state) => state.syncError);
  const count = useKalvioStore((state) => state.outbox.length);
  const hasFailed = syncStatus === 'error' || syncStatus === 'conflict';
  if (!isSignedIn || (count === 0 && !hasFailed)) return null;
  return (
    <Banner
      tone={hasFailed ? 'warning' : 'info'}
      icon="sys-sync"
      title={count > 0 ? t('tab.syncPendingTitle', { count }) : t('tab.syncRetryTitle')}
      message={syncError || t('tab.syncPendingMessage')}
      actionLabel={t('tab.syncNowBtn')}
      onAction={() => inBackground(useKalvioStore.getState().syncNow)}
      testID="family-sync"
    />
  );
}

function reminderText({ targetMemberName, medicationName, message }: FamilyReminder): string {
  const about = `${targetMemberName}: ${medicationName}`;
  return message ? `${about} — ${message}` : about;
}
