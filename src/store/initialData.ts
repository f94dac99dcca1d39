import { todayIso } from '@/core/dates';
import { createEmptyDeltaSyncMeta } from '@/data/sync/deltaMeta';
import { createEmptySnapshot } from '@/domain/records/emptySnapshot';
import { DEFAULT_TODAY_FOCUS } from '@/domain/records/todayFocus';
import { INITIAL_APK_DOWNLOAD } from '@/updates/types';
import type { StoreData } from './storeState';

type KeptAtSignOut =
  | 'initialized'
  | 'selectedDateIso'
  | 'selectedDateChosenOnIso'
  | 'permissionsSnapshot'
  | 'permissionHealth'
  | 'dismissedPermissionAlertKey'
  | 'webVaultIdleLockMinutes';

/** The state of a store in which nobody is signed in: the first one, and the one after each sign-out. */
export function createSignedOutData(language?: string): Omit<StoreData, KeptAtSignOut> {
  return {
    authMode: 'unauthenticated',
    session: null,
    me: null,
    pendingInviteToken: null,
    snapshot: createEmptySnapshot(undefined, undefined, undefined, language),
    serverVersion: 0,
    privateServerVersion: 0,
    syncScopeId: null,
    deltaMeta: createEmptyDeltaSyncMeta(),
    lastSyncedMs: null,
    outbox: [],
    drafts: [],
    syncStatus: 'idle',
    syncError: null,
    selectedMemberFilterId: null,
    todayFocus: DEFAULT_TODAY_FOCUS,
    todayQuickFilter: 'FOCUS',
    toastMessage: null,
    lastUndoSlotId: null,
    lastTakenAnimation: null,
    recentUnlockedAchievement: null,
    availableUpdate: null,
    dismissedUpdateKey: null,
    apkDownload: { ...INITIAL_APK_DOWNLOAD },
    liveIntakeBanner: null,
    waitingBanners: [],
    remindAgainAt: {},
    feedbackModalOpen: false,
    storageSecurityStatus: null,
    lastPushTokenRegistered: false,
    lastPushTokenLinkedUserId: null,
    lastPushTokenSyncMs: null,
    lastPushTokenError: null,
    notificationLog: [],
    notificationReadIds: [],
    familyReminders: [],
    webSharedDevice: false,
    webVaultLocked: false,
    webVaultMode: 'none',
  };
}

export function createInitialData(): StoreData {
  const today = todayIso();
  return {
    ...createSignedOutData(),
    initialized: false,
    selectedDateIso: today,
    selectedDateChosenOnIso: today,
    permissionsSnapshot: null,
    permissionHealth: null,
    dismissedPermissionAlertKey: null,
    webVaultIdleLockMinutes: 15,
  };
}
