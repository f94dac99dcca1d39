/*
 * Decides which warnings stand above the day and draws them in a fixed order: permission, update,
 * sign-in, offline. listBanners makes the choice from the props alone, so a caller can run it
 * first and hand TodayBanners a selection as `kinds`. Each banner then takes what it needs from
 * the same props and reports presses through their handlers; nothing is stored here, so a
 * dismissed banner disappears only once the caller passes its key back in.
 */
import { StyleSheet, View } from 'react-native';
import { isUpdatedByHand } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner, Button, OfflineBanner, ReleaseChangelogCard } from '@/design';
import type { AvailableUpdate } from '@/domain/records/release';
import { isBlockedInBrowser } from '@/notifications/blockedInBrowser';
import { getLocalizedPermissionIssue } from '@/notifications/permissionHealth';
import type { PermissionHealth, PermissionIssue } from '@/notifications/types';
import type { SyncStatus } from '@/store/storeState';
import type { ApkDownloadState } from '@/updates/types';

export type BannerKind = 'permission' | 'update' | 'signIn' | 'offline';

export interface TodayBannersProps {
  /** Of the banners that there are, these are drawn; all when it is absent. */
  kinds?: readonly BannerKind[];
  /**
   * Null gives no permission banner, just as a null availableUpdate gives no update banner.
   */
  permissionHealth: PermissionHealth | null;
  /**
   * Compared with the present alert's key, so a dismissal holds for that alert and not for later
   * ones with another key.
   */
  dismissedPermissionAlertKey: string | null;
  /** `showAll` leads to the list of all permissions instead of this one. */
  onResolvePermissionIssue: (issue: PermissionIssue, showAll: boolean) => void;
  onDismissPermissionAlert: (bannerKey: string) => void;
  availableUpdate: AvailableUpdate | null;
  dismissedUpdateKey: string | null;
  apkDownload: ApkDownloadState;
  onStartUpdate: () => void;
  syncStatus: SyncStatus;
  /** Changes that wait to be sent. */
  outboxCount: number;
  onRelogin: () => void;
  onRetrySync: () => void;
}

/** What keeps reminders or the family's data from working, each with the way out of it. */
export function TodayBanners(props: TodayBannersProps) {
  // A list passed by the caller is taken as it is: the dismissed keys are compared in listBanners
  // only. The order of the list has no effect on the order on the screen.
  const kinds = props.kinds ?? listBanners(props);
  return (
    <>
      {kinds.includes('permission') && <PermissionBanner {...props} />}
      {kinds.includes('update') && <UpdateBanner {...props} />}
      {kinds.includes('signIn') && <SignInBanner {...props} />}
      {kinds.includes('offline') && (
        <OfflineBanner pendingCount={props.outboxCount} onRetry={props.onRetrySync} />
      )}
    </>
  );
}

export function listBanners(props: TodayBannersProps): BannerKind[] {
  const { permissionHealth, availableUpdate, syncStatus } = props;
  const permissionKey = permissionHealth?.bannerAlertKey;
  const kinds: BannerKind[] = [];
  // Without a key there is nothing to warn of, and nothing that a dismissal could be remembered
  // by.
  if (permissionKey && permissionKey !== props.dismissedPermissionAlertKey) kinds.push('permission');
  if (availableUpdate && availableUpdate.key !== props.dismissedUpdateKey) kinds.push('update');
  // The sync status has one value at a time, so the sign-in and the offline banner never both come
  // from this list.
  if (syncStatus === 'auth_expired') kinds.push('signIn');
  if (syncStatus === 'offline') kinds.push('offline');
  return kinds;
}

function PermissionBanner({
  permissionHealth,
  onResolvePermissionIssue,
  onDismissPermissionAlert,
}: TodayBannersProps) {
  const { t, locale } = useAppTranslation('today');
  const issue = permissionHealth?.primaryBannerIssue;
  const key = permissionHealth?.bannerAlertKey;
  const texts = issue && getLocalizedPermissionIssue(issue, locale);
  // The banner needs both: the texts to show and the key to dismiss it by. This also narrows the
  // types, so that permissionHealth and issue can be used below without further checks.
  if (!texts || !key) return null;

  // Only critical issues count. With two of them, the banner keeps the title of the primary issue,
  // adds the number 2 to the message, and its action asks for the list of all permissions. With
  // one critical and some lesser issues, it deals with the primary one alone.
  const count = permissionHealth.criticalIssues.length;
  const isOneOfSeveral = count > 1;
  // The page cannot undo a block set in the browser, so the message explains it and the banner
  // gets no action.
  const isBlocked = isBlockedInBrowser(issue);
  const message = isBlocked ? t('permissions.blockedInBrowser', { ns: 'auth' }) : texts.message;
  return (
    <Banner
      testID="today-permission-alert-banner"
      tone={issue.revoked || issue.resetAfterUpdate ? 'error' : 'warning'}
      title={texts.title}
      message={isOneOfSeveral ? t('banners.permissions.multipleMessage', { message, count }) : message}
      actionLabel={isOneOfSeveral ? t('banners.permissions.reviewAction') : texts.actionLabel}
      onAction={isBlocked ? undefined : () => onResolvePermissionIssue(issue, isOneOfSeveral)}
    >
      <View style={styles.buttons}>
        {!isOneOfSeveral && (
          <Button
            variant="outline"
            size="sm"
            testID="today-permission-center-btn"
            label={t('banners.permissions.allPermissions')}
            onPress={() => onResolvePermissionIssue(issue, true)}
          />
        )}
        {!(issue.severity === 'critical' && issue.revoked) && (
          <Button
            variant="ghost"
            size="sm"
            testID="today-permission-dismiss-btn"
            label={t('banners.permissions.later')}
            onPress={() => onDismissPermissionAlert(key)}
          />
        )}
      </View>
    </Banner>
  );
}

function UpdateBanner({ availableUpdate: update, apkDownload, onStartUpdate }: TodayBannersProps) {
  const { t } = useAppTranslation('today');
  if (!update) return null;
  // Such an update has no download to follow here, so its label stays the same whatever
  // apkDownload says.
  if (update.kind !== 'apk-required') {
    return (
      <Banner
        tone="info"
        title={t('banners.update.otaTitle')}
        message={t('banners.update.otaMessage')}
        actionLabel={t('banners.update.updateAction')}
        onAction={onStartUpdate}
      >
        <WhatIsNew update={update} badgeLabel="OTA" />
      </Banner>
    );
  }
  // Where updates are installed by hand, the label offers details and the download status is not
  // looked at. The press goes to onStartUpdate in either case.
  const isByHand = isUpdatedByHand();
  const actionLabel = () => {
    if (isByHand) return t('banners.update.detailsAction');
    switch (apkDownload.status) {
      case 'downloading':
        // Progress runs from 0 to 1, so 0.426 is shown as 43. Statuses without a case of their
        // own, such as 'idle', get the plain update label.
        return t('banners.update.downloading', { percent: Math.round(apkDownload.progress * 100) });
      case 'ready':
        return t('banners.update.installNow');
      default:
        return t('banners.update.updateAction');
    }
  };
  return (
    <Banner
      tone="warning"
      title={t('banners.update.apkTitle', { version: update.versionName })}
      message={isByHand ? t('updates.installByHand', { ns: 'profile' }) : t('banners.update.apkMessage')}
      actionLabel={actionLabel()}
      onAction={onStartUpdate}
    >
      <WhatIsNew update={update} badgeLabel={`v${update.versionName}`} />
    </Banner>
  );
}

/**
 * Shared by both kinds of update, which differ only in the badge: "OTA" or the version, such as
 * "v2.4.0". The card is limited to two visible items to keep the banner short.
 */
function WhatIsNew({ update, badgeLabel }: { update: AvailableUpdate; badgeLabel: string }) {
  return (
    <View testID="today-update-changelog">
      <ReleaseChangelogCard
        compact
        maxVisibleItems={2}
        title={update.releaseTitle}
        items={update.changelog}
        fallbackNotes={update.notes}
        badgeLabel={badgeLabel}
      />
    </View>
  );
}

/**
 * Has no button to dismiss it: it goes when the sync status is no longer 'auth_expired'.
 */
function SignInBanner({ onRelogin }: TodayBannersProps) {
  const { t } = useAppTranslation('today');
  return (
    <Banner
      tone="warning"
      title={t('banners.sessionExpired.title')}
      message={t('banners.sessionExpired.message')}
      actionLabel={t('banners.sessionExpired.action')}
      onAction={onRelogin}
    />
  );
}

/**
 * Lets the buttons of the permission banner move to a second row where long labels do not fit side
 * by side.
 */
const styles = StyleSheet.create({ buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
