import { resolveOemGuidance } from './oemGuidance';
import type { PermissionBaseline } from './permissionBaseline';
import { getLocalizedPermissionIssue, type IssueFacts } from './permissionIssueTexts';
import type {
  PermissionHealth,
  PermissionIssue,
  PermissionKey,
  PermissionSeverity,
  PermissionStatus,
  PermissionsSnapshot,
} from './types';

export { getLocalizedOemGuidance, type LocalizedOemGuidance, resolveOemGuidance } from './oemGuidance';
export {
  extractCurrentlyGrantedKeys,
  mergePermissionBaseline,
  type PermissionBaseline,
  parsePermissionBaseline,
} from './permissionBaseline';
export {
  formatDisabledChannelName,
  formatDisabledChannelNameLocalized,
  getLocalizedPermissionIssue,
  type LocalizedPermissionIssue,
} from './permissionIssueTexts';

export interface PermissionHealthOptions {
  /** Evaluate before the baseline is merged with what is granted now, or nothing was ever reset. */
  baseline?: PermissionBaseline | null;
  currentBuildNumber: number;
  remindersEnabled: boolean;
  showFullScreenBanner: boolean;
  platformOS: string;
}

interface Rule {
  key: PermissionKey;
  severity: PermissionSeverity;
  /** The feature without which nobody misses the permission; absent: always missed. */
  servesOnly?: 'reminders' | 'fullScreenBanner';
  /** Reminders don't work without it. */
  isEssential?: true;
}

const RULES: readonly Rule[] = [
  { key: 'notifications', severity: 'critical', servesOnly: 'reminders', isEssential: true },
  { key: 'notificationChannels', severity: 'critical', servesOnly: 'reminders' },
  { key: 'fullScreenIntent', severity: 'critical', servesOnly: 'fullScreenBanner', isEssential: true },
  { key: 'exactAlarms', severity: 'critical', servesOnly: 'reminders', isEssential: true },
  { key: 'batteryOptimization', severity: 'recommended', servesOnly: 'reminders' },
  { key: 'camera', severity: 'optional' },
  { key: 'installPackages', severity: 'optional' },
];

/** Rates what is missing for reminders and the rest, and picks the one issue that deserves a banner. */
export function evaluatePermissionHealth(
  snapshot: PermissionsSnapshot,
  options: PermissionHealthOptions,
): PermissionHealth {
  const { baseline, currentBuildNumber, remindersEnabled, showFullScreenBanner, platformOS } = options;
  const isUsed = {
    reminders: remindersEnabled,
    fullScreenBanner: remindersEnabled && showFullScreenBanner,
  };
  const rules = RULES.filter(({ servesOnly }) => !servesOnly || isUsed[servesOnly]);
  const grantedBefore = new Set(baseline?.grantedKeys);
  const lastBuildNumber = baseline?.lastBuildNumber ?? 0;
  const isNewBuild =
    lastBuildNumber !== 0 && currentBuildNumber > 0 && currentBuildNumber !== lastBuildNumber;

  const issues = rules.flatMap(({ key, severity }): PermissionIssue[] => {
    const status = statusOf(key, snapshot, platformOS);
    if (status === 'granted' || status === 'unsupported') return [];
    // An update may take the full-screen right away before the app ever saw it granted.
    const revoked = grantedBefore.has(key) || (key === 'fullScreenIntent' && isNewBuild);
    const resetAfterUpdate = revoked && isNewBuild && severity !== 'optional';
    return withTexts({ key, severity, revoked, resetAfterUpdate, ...detailsOf(key, snapshot) });
  });
  const criticalIssues = issues.filter(({ severity }) => severity === 'critical');
  const recommendedIssues = issues.filter(({ severity }) => severity === 'recommended');
  const primaryBannerIssue =
    criticalIssues.find(({ revoked }) => revoked) ??
    criticalIssues[0] ??
    recommendedIssues.find(({ revoked }) => revoked) ??
    null;

  const essentials = rules
    .filter(({ isEssential }) => isEssential)
    .map(({ key }) => statusOf(key, snapshot, platformOS));
  const essentialReadyCount = essentials.filter((status) => status === 'granted').length;
  const essentialTotalCount = essentials.filter((status) => status !== 'unsupported').length;

  return {
    issues,
    criticalIssues,
    recommendedIssues,
    revokedKeys: [...criticalIssues, ...recommendedIssues]
      .map(({ key }) => key)
      .filter((key) => grantedBefore.has(key)),
    resetAfterUpdate: issues.some((issue) => issue.resetAfterUpdate),
    essentialReadyCount,
    essentialTotalCount,
    allEssentialReady: essentialReadyCount === essentialTotalCount,
    primaryBannerIssue,
    bannerAlertKey: primaryBannerIssue && bannerKeyOf(primaryBannerIssue, criticalIssues.length),
    oemGuidance: resolveOemGuidance(snapshot.manufacturer),
  };
}

/** Muted channels only matter where notifications arrive at all. */
function statusOf(key: PermissionKey, snapshot: PermissionsSnapshot, platformOS: string): PermissionStatus {
  if (key !== 'notificationChannels') return snapshot[key].status;
  if (platformOS !== 'android' || snapshot.notifications.status !== 'granted') return 'unsupported';
  return snapshot.disabledChannels.length > 0 ? 'denied' : 'granted';
}

function detailsOf(key: PermissionKey, snapshot: PermissionsSnapshot) {
  if (key === 'notificationChannels') return { channelId: snapshot.disabledChannels[0] };
  if (key === 'notifications' || key === 'camera') return { canAskAgain: snapshot[key].canAskAgain };
  return {};
}

function withTexts(facts: IssueFacts & Pick<PermissionIssue, 'severity'>): PermissionIssue[] {
  const ru = getLocalizedPermissionIssue(facts, 'ru');
  const en = getLocalizedPermissionIssue(facts, 'en');
  if (!ru || !en) return [];
  return [
    {
      ...facts,
      titleRu: ru.title,
      titleEn: en.title,
      messageRu: ru.message,
      messageEn: en.message,
      actionLabelRu: ru.actionLabel,
      actionLabelEn: en.actionLabel,
    },
  ];
}

/** A dismissed banner comes back when its problem changes. */
function bannerKeyOf(issue: PermissionIssue, criticalCount: number): string {
  const { key, channelId = '', revoked, resetAfterUpdate } = issue;
  const state = resetAfterUpdate ? 'upd' : revoked ? 'rev' : 'miss';
  return [key, channelId, state, criticalCount].join(':');
}
