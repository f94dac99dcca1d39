import type { AppLanguage } from '@/core/languages';
import type { CourseDraft, StorageSecurityStatus } from '@/data/localDatabase/types';
import type { AcceptedInviteOverview, FamilyOverview, FamilyReminder, MeProfile } from '@/data/server/types';
import type { AuthSession } from '@/data/session/types';
import type { DeltaSyncMeta } from '@/data/sync/types';
import type { CabinetBatchPatch } from '@/domain/cabinet/stock';
import type { CabinetBatch, CabinetMedicine, ShoppingItem } from '@/domain/records/cabinet';
import type { CareEvent, WeightRecord } from '@/domain/records/care';
import type { Course } from '@/domain/records/course';
import type {
  CourseStatus,
  IntakeVisibility,
  MemberNameDisplayMode,
  RecordVisibility,
  SkipReason,
  ThemeMode,
} from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AvailableUpdate } from '@/domain/records/release';
import type { CalendarSettings, FamilySettings, ReminderSettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import type { TodayFocusConfig, TodayQuickFilter } from '@/domain/records/todayFocus';
import type {
  DevicePushToken,
  LiveIntakeBannerPayload,
  NotificationLogEntry,
  PendingIntakeAction,
  PermissionHealth,
  PermissionsSnapshot,
} from '@/notifications/types';
import type { ApkDownloadRequest, ApkDownloadState, UpdateCheckResult } from '@/updates/types';

export type AuthMode = 'unauthenticated' | 'local-only' | 'authenticated';
export type SyncStatus = 'idle' | 'syncing' | 'synced' | 'offline' | 'error' | 'conflict' | 'auth_expired';

/** `nonce` tells two marks of the same slot apart. */
export interface TakenAnimation {
  slotId: string;
  nonce: number;
}

export type StoreSecurityStatus = StorageSecurityStatus & { offlineLeaseExpiresAtMs: number | null };

/** Everything the app knows while it runs. Actions alone write it. */
export interface StoreData {
  /** Start-up, local entry or sign-in has loaded a state; it stays true from then on. */
  initialized: boolean;
  authMode: AuthMode;
  session: AuthSession | null;
  me: MeProfile | null;
  pendingInviteToken: string | null;
  snapshot: AppSnapshot;
  serverVersion: number;
  /** Never saved: every load starts it at 0. */
  privateServerVersion: number;
  syncScopeId: string | null;
  deltaMeta: DeltaSyncMeta;
  lastSyncedMs: number | null;
  /** Unsent changes in the order in which they were made. */
  outbox: OutboxMutation[];
  /** Newest first. */
  drafts: CourseDraft[];
  syncStatus: SyncStatus;
  syncError: string | null;
  /** The day that Today shows. */
  selectedDateIso: string;
  /** The day on which that was chosen: equal days mean "today", also after midnight (see `asNeededDateOf`). */
  selectedDateChosenOnIso: string;
  selectedMemberFilterId: string | null;
  todayFocus: TodayFocusConfig;
  todayQuickFilter: TodayQuickFilter;
  toastMessage: string | null;
  /** The slot that the toast can undo. */
  lastUndoSlotId: string | null;
  lastTakenAnimation: TakenAnimation | null;
  recentUnlockedAchievement: string | null;
  availableUpdate: AvailableUpdate | null;
  dismissedUpdateKey: string | null;
  apkDownload: ApkDownloadState;
  liveIntakeBanner: LiveIntakeBannerPayload | null;
  /** What came due beside it, the next one first. */
  waitingBanners: LiveIntakeBannerPayload[];
  /** When this device reminds again of something still to come, by the id of its alarms. */
  remindAgainAt: Record<string, number>;
  feedbackModalOpen: boolean;
  storageSecurityStatus: StoreSecurityStatus | null;
  permissionsSnapshot: PermissionsSnapshot | null;
  permissionHealth: PermissionHealth | null;
  dismissedPermissionAlertKey: string | null;
  lastPushTokenRegistered: boolean;
  lastPushTokenLinkedUserId: string | null;
  lastPushTokenSyncMs: number | null;
  lastPushTokenError: string | null;
  /** Newest first. */
  notificationLog: NotificationLogEntry[];
  notificationReadIds: string[];
  familyReminders: FamilyReminder[];
  // A vault that only a shared browser needs; on the phone these never change.
  webSharedDevice: boolean;
  webVaultLocked: boolean;
  webVaultMode: 'none';
  webVaultIdleLockMinutes: number;
}

// A refusal is a toast and changes nothing. An action that saves completes once its change is on the disk
// and rejects when it could not be written; the state in memory has changed by then.

export interface InboxActions {
  refreshNotificationInbox(): Promise<void>;
  recordReceivedNotification(entry: NotificationLogEntry): Promise<void>;
  markNotificationRead(id: string): Promise<void>;
  markAllNotificationsRead(ids: string[]): Promise<void>;
  clearNotificationLog(): Promise<void>;
  /** True when acknowledged, also when nobody is signed in. */
  ackFamilyReminderInInbox(reminderId: string): Promise<boolean>;
  /** Reminds of an intake or a care event at that instant as well, or at once when it has gone by. */
  remindAgain(slotId: string, atMs: number): Promise<void>;
  registerDevicePushToken(tokenRecord?: DevicePushToken): Promise<boolean>;
}

export interface SecurityActions {
  refreshStorageSecurityStatus(): Promise<StoreSecurityStatus | null>;
  setWebSharedDeviceMode(shared: boolean): Promise<void>;
  enableWebVaultPin(pin: string): Promise<boolean>;
  enableWebVaultPrf(): Promise<{ ok: boolean; message?: string }>;
  unlockWebVaultWithPin(pin: string): Promise<boolean>;
  unlockWebVaultWithPrf(): Promise<boolean>;
  lockWebVaultNow(): void;
  disableWebVaultEncryption(): Promise<void>;
  resetLockedWebVaultAndLogout(): Promise<void>;
}

export interface PermissionActions {
  /** Null when anything in it failed. */
  refreshPermissionsHealth(): Promise<PermissionHealth | null>;
  dismissPermissionAlert(bannerKey: string): void;
}

export interface SessionActions {
  /** Completes when the store is initialized; the background pass goes on after it. Rejects when it could not load. */
  bootstrap(): Promise<void>;
  /** Starts without what is stored on this device, when that cannot be read. It is set aside, not deleted. */
  beginAnew(): Promise<void>;
  setAuthenticatedSession(session: AuthSession): Promise<void>;
  continueLocally(memberName?: string, spaceName?: string): Promise<void>;
  refreshProfileMe(): Promise<void>;
  logout(): Promise<void>;
  syncNow(): Promise<void>;
  /** Takes a token, a code or a whole invite link. */
  setPendingInviteToken(text: string | null): void;
}

export interface ViewActions {
  /** The banner that it replaces waits for its turn; null gives the turn to the next. */
  setLiveIntakeBanner(banner: LiveIntakeBannerPayload | null): void;
  /** Shows it once those before it are answered. */
  queueLiveIntakeBanner(banner: LiveIntakeBannerPayload): void;
  setFeedbackModalOpen(open: boolean): void;
  setSelectedDate(dateIso: string): void;
  /** On a return to the app: a new day begins with today, as everyone in the focus has it. */
  catchUpWithToday(): void;
  setSelectedMemberFilter(memberId: string | null): void;
  setTodayFocusConfig(config: TodayFocusConfig): Promise<void>;
  setTodayQuickFilter(filter: TodayQuickFilter): void;
  dismissAchievementModal(): void;
  clearTakenAnimation(): void;
  /** One toast at a time, for 4,200 ms; null clears it. */
  showToast(message: string | null, undoSlotId?: string | null): void;
}

export interface UpdateActions {
  checkAppUpdates(): Promise<UpdateCheckResult>;
  startInAppApkDownload(request: ApkDownloadRequest): Promise<void>;
  backgroundApkDownload(): void;
  expandApkDownloadModal(): void;
  cancelApkDownload(): void;
  installDownloadedApk(): Promise<boolean>;
  dismissApkInstallPrompt(): void;
  retryInAppApkDownload(): Promise<void>;
}

export interface IntakeActions {
  /** Keeps the slots of the coming days planned and hands over the alarms. */
  ensureRollingSlotsAndAlarms(days?: number): Promise<void>;
  /** Adds a day's missing slots in memory only. */
  ensureSlotsForDate(dateIso: string): void;
  /** `takenAtIso` is null where nobody knows when it was taken. Absent, it follows from the mark. */
  markSlotTaken(
    slotId: string,
    options?: { takenAtIso?: string | null; actualDoseAmount?: number; note?: string },
  ): Promise<void>;
  /** Marks the intake whose "Take" was pressed on an alarm, once for each press. Gives its slot's id. */
  markTakenAtAlarm(press: PendingIntakeAction): Promise<string>;
  /** Rejects while the disk lacks a change that the store shows. */
  ensureSaved(): Promise<void>;
  /** Takes back a taken or a skipped intake. */
  undoSlotTaken(slotId: string): Promise<void>;
  skipSlot(slotId: string, skipReason: SkipReason, note?: string): Promise<void>;
  /** `decidedAtMs`: when somebody chose that, if it comes late. A later answer then beats it on every device. */
  rescheduleSlot(
    slotId: string,
    newTimeHHmm: string,
    newDateIso?: string,
    decidedAtMs?: number,
  ): Promise<void>;
  markBatchTaken(slotIds: string[]): Promise<void>;
  /** True when the intake was logged. */
  logPrnIntake(courseId: string, note?: string, options?: { force?: boolean }): Promise<boolean>;
}

export type NewCourse = Omit<Course, 'id'>;

export interface CourseActions {
  /** The new course's id, or "" when refused. */
  addCourse(course: NewCourse): Promise<string>;
  /** With `effectiveDateIso` in the future the change waits for that day. */
  updateCourse(course: Course, options?: { effectiveDateIso?: string }): Promise<void>;
  setCourseStatus(
    courseId: string,
    status: CourseStatus,
    options?: { autoResumeDateIso?: string | null },
  ): Promise<void>;
  deleteCourse(courseId: string, options?: { keepHistory?: boolean }): Promise<void>;
  saveCourseDraft(title: string, formValues: object, draftId?: string): Promise<string>;
  deleteCourseDraft(draftId: string): Promise<void>;
}

export type CabinetMedicineInput = Omit<CabinetMedicine, 'id'> & { id?: string };

export interface CabinetActions {
  /** The medicine's id, or "" when refused. */
  upsertCabinetMedicine(medicine: CabinetMedicineInput): Promise<string>;
  deleteCabinetMedicine(medicineId: string): Promise<void>;
  replenishMedicine(medicineId: string, batch: Omit<CabinetBatch, 'id'>): Promise<void>;
  replenishWholePacks(
    medicineId: string,
    packCount: number,
    options?: { batchNumber?: string | null; expiryDateIso?: string | null; packSize?: number },
  ): Promise<void>;
  adjustActivePackRemaining(medicineId: string, newRemainingUnits: number): Promise<void>;
  adjustCabinetStock(
    medicineId: string,
    newTotal: number,
    options?: { batchId?: string | null; packSize?: number },
  ): Promise<void>;
  updateCabinetBatch(medicineId: string, batchId: string, patch: CabinetBatchPatch): Promise<void>;
  removeCabinetBatch(medicineId: string, batchId: string): Promise<void>;
  markCabinetMedicineOpened(
    medicineId: string,
    options?: { openedDateIso?: string; batchId?: string },
  ): Promise<void>;
  startNextPack(
    medicineId: string,
    options?: { discardActiveRemainder?: boolean },
  ): Promise<{ openedPackId: string | null; discardedUnits: number }>;
}

export interface ShoppingActions {
  addShoppingItem(item: Omit<ShoppingItem, 'id'>): Promise<void>;
  toggleShoppingPurchased(itemId: string): Promise<void>;
  transferShoppingToCabinet(itemId: string): Promise<void>;
  deleteShoppingItem(itemId: string): Promise<void>;
}

export interface CareActions {
  /** The new event's id, or "" when refused. */
  addCareEvent(event: Omit<CareEvent, 'id' | 'updatedAtEpochMs'>): Promise<string>;
  /** True when it applied. */
  updateCareEvent(event: CareEvent, decidedAtMs?: number): Promise<boolean>;
  deleteCareEvent(eventId: string): Promise<void>;
  /** True when it applied. */
  toggleCareEventDone(eventId: string, decidedAtMs?: number): Promise<boolean>;
  /** True when it applied. */
  addWeightRecord(record: Omit<WeightRecord, 'id' | 'updatedAtEpochMs'>): Promise<boolean>;
}

/** What restoring a text would do: nothing, for the first three reasons; or take the place of records, or of none. */
export type RestoreOutlook = 'noBackup' | 'sharedFamily' | 'unheard' | 'replacesRecords' | 'replacesNothing';

export interface SettingsActions {
  updateReminderSettings(patch: Partial<ReminderSettings>): Promise<void>;
  updateCalendarSettings(patch: Partial<CalendarSettings>): Promise<void>;
  setMemberNameDisplayMode(mode: MemberNameDisplayMode): Promise<void>;
  setThemeMode(mode: ThemeMode): Promise<void>;
  /** Any language or locale text. */
  setLanguage(language: AppLanguage | string): Promise<void>;
  /** Of the present family, unless another is given. */
  exportLocalJson(family?: AppSnapshot): string;
  /** What was kept on this device without an account before the user signed in. Null when there is nothing to miss. */
  readFormerFamily(): Promise<AppSnapshot | null>;
  /** To be asked first, so that the user can be: `importLocalJson` replaces the family without a question. */
  previewRestore(text: string): Promise<RestoreOutlook>;
  /** True when restored. Refused in a family with another account, and before the account's own has arrived. */
  importLocalJson(text: string): Promise<boolean>;
}

export type InviteAcceptance =
  | { ok: true; groupName: string; member: FamilyMember | null; overview: AcceptedInviteOverview }
  | { ok: false; status?: number; code?: string; message: string };

export interface FamilyActions {
  /** The new member's id, or "" when refused. */
  addMember(member: Omit<FamilyMember, 'id'>): Promise<string>;
  /** True when it applied. */
  updateMember(member: FamilyMember): Promise<boolean>;
  /** True when it applied. */
  archiveMember(memberId: string): Promise<boolean>;
  restoreMember(memberId: string): Promise<void>;
  setDependentCaregivers(memberId: string, caregiverMemberIds: string[]): Promise<void>;
  renameSpace(name: string): Promise<{ ok: boolean; error?: string }>;
  /** True when it applied. */
  updateFamilySettings(patch: Partial<FamilySettings>): Promise<boolean>;
  /** True when the local state changed. */
  reconcileCloudFamilyMembers(overview: FamilyOverview): Promise<boolean>;
  acceptFamilyInvite(codeOrLink: string): Promise<InviteAcceptance>;
  leaveFamilyGroup(): Promise<{ ok: boolean; error?: string }>;
}

export interface SharingActions {
  setMemberIntakeVisibility(memberId: string, visibility: IntakeVisibility): Promise<void>;
  /** Without a visibility the course follows its member again. */
  setCourseVisibility(courseId: string, visibility?: RecordVisibility): Promise<void>;
  /** True when the server accepted the nudge. */
  sendFamilyIntakeReminder(nudge: {
    targetMemberName: string;
    medicationName: string;
    slotId?: string;
  }): Promise<boolean>;
  /** True when newly unlocked. */
  unlockAchievement(achievementId: string, options?: { silent?: boolean }): Promise<boolean>;
  reconcileDerivedAchievements(): Promise<void>;
}

export type StoreActions = InboxActions &
  SecurityActions &
  PermissionActions &
  SessionActions &
  ViewActions &
  UpdateActions &
  IntakeActions &
  CourseActions &
  CabinetActions &
  ShoppingActions &
  CareActions &
  SettingsActions &
  FamilyActions &
  SharingActions;

export type StoreState = StoreData & StoreActions;

export type StoreGet = () => StoreState;
export type StoreSet = (partial: Partial<StoreState> | ((state: StoreState) => Partial<StoreState>)) => void;
