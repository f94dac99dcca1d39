/*
 * Derives up to three items about the app itself: an update on offer, a permission problem and an
 * expired sign-in. Each builder returns null when it has nothing to tell, and systemItems drops
 * the nulls. The items are stored nowhere here, so they last as long as the state they are derived
 * from; their ids are what read marks refer to.
 */
import { isUpdatedByHand } from '@/core/appConfig';
import { tCore } from '@/core/texts';
import { isBlockedInBrowser } from '../blockedInBrowser';
import { getLocalizedPermissionIssue } from '../permissionIssueTexts';
import type { FeedContext, FeedItem } from './feedContext';

// What the app itself needs from the user. The times put the items of equal standing in this order.

const PERMISSION_AGE_MS = 1000;
/**
 * With the update at 0 and the permission at 1 second, 2 seconds place the sign-in last of the
 * three under the newest-first sort.
 */
const SIGN_IN_AGE_MS = 2000;

export function systemItems(context: FeedContext): FeedItem[] {
  // flatMap leaves out an empty array, so each null disappears without a separate filter.
  return [updateItem(context), permissionItem(context), signInItem(context)].flatMap((item) => item ?? []);
}

function updateItem({ availableUpdate: update, nowMs, locale, say }: FeedContext): FeedItem | null {
  if (!update) return null;
  const { releaseTitle, notes } = update;
  const common = {
    id: `sys:update:${update.key}`,
    category: 'SYSTEM',
    createdAtMs: nowMs,
    source: 'derived_system',
    actionLabel: say('inbox.update.actionUpdate'),
    actionRoute: { pathname: '/profile/updates', params: { autoCheck: '1' } },
  } as const;
  if (update.kind === 'apk-required') {
    // The spread for updates by hand comes last because it has to replace both the body above and
    // the action label from common.
    return {
      ...common,
      severity: 'warning',
      title: say('inbox.update.apkTitle', { version: update.versionName }),
      body: say('inbox.update.apkBody'),
      ...(isUpdatedByHand() && {
        body: tCore('updates.installByHand', { ns: 'profile', lng: locale }),
        actionLabel: tCore('banners.update.detailsAction', { ns: 'today', lng: locale }),
      }),
    };
  }
  return {
    ...common,
    severity: 'info',
    title: releaseTitle
      ? say('inbox.update.otaTitleWithRelease', { releaseTitle })
      : say('inbox.update.otaTitleDefault'),
    body: notes || say('inbox.update.otaBodyDefault'),
  };
}

function permissionItem({ permissionHealth, nowMs, locale }: FeedContext): FeedItem | null {
  const issue = permissionHealth?.primaryBannerIssue;
  const texts = issue && getLocalizedPermissionIssue(issue, locale);
  if (!texts) return null;
  // The id prefers the alert key over the plain issue key, so a changed alert key makes a new item
  // that an earlier read mark does not cover. The browser texts at the end replace the body and
  // label set before them.
  return {
    id: `sys:perm:${permissionHealth.bannerAlertKey ?? issue.key}`,
    category: 'SYSTEM',
    severity: issue.revoked || issue.resetAfterUpdate ? 'error' : 'warning',
    title: texts.title,
    body: texts.message,
    createdAtMs: nowMs - PERMISSION_AGE_MS,
    source: 'derived_system',
    actionLabel: texts.actionLabel,
    actionRoute: { pathname: '/permissions-setup', params: { from: 'settings' } },
    ...(isBlockedInBrowser(issue) && {
      body: tCore('permissions.blockedInBrowser', { ns: 'auth', lng: locale }),
      actionLabel: tCore('banners.permissions.allPermissions', { ns: 'today', lng: locale }),
    }),
  };
}

function signInItem({ syncStatus, nowMs, say }: FeedContext): FeedItem | null {
  if (syncStatus !== 'auth_expired') return null;
  // The id is fixed, so one read mark covers this item for as long as readIds holds it.
  return {
    id: 'sys:auth_expired',
    category: 'SYSTEM',
    severity: 'warning',
    title: say('inbox.authExpired.title'),
    body: say('inbox.authExpired.body'),
    createdAtMs: nowMs - SIGN_IN_AGE_MS,
    source: 'derived_system',
    actionLabel: say('inbox.authExpired.actionSignIn'),
    actionRoute: { pathname: '/(auth)/welcome' },
  };
}
