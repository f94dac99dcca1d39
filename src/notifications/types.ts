import type { LocaleCode } from '@/core/languages';
import type { MedicationForm, ReminderSound } from '@/domain/records/enumerations';
import type { SystemSound } from '@/platform/nativeModules/types';

export type AlarmKind = 'pre' | 'primary' | 'snooze' | 'repeat_1';

/**
 * One alarm as the native module takes it: a JSON object with these keys in this order.
 * A field that a kind does not carry is absent, neither null nor false.
 */
export interface ReminderAlarm {
  requestCode: number;
  /** The intake slot's id; "care_" and the event's id for a care event. */
  slotId: string;
  /** The course's id; the event's id for a care event. */
  medicationId: string;
  memberId: string;
  dateIso: string;
  originDateIso?: string;
  originScheduledTime?: string;
  alarmKind: AlarmKind;
  offsetMinutes: number;
  isSnooze?: boolean;
  triggerAtMillis: number;
  isRepeat: boolean;
  isPreReminder?: true;
  isSilent: boolean;
  sound: ReminderSound;
  systemSoundUri: string | null;
  vibrationEnabled: boolean;
  privacyMasked: boolean;
  showFullScreenBanner: boolean;
  medicationName: string;
  rawMedicationName?: string;
  doseLabel: string;
  mealLabel: string;
  memberName: string;
  scheduledTime: string;
  medicationForm: MedicationForm;
  title: string;
  body: string;
}

/** The alarm by which the settings screen tries the device. It belongs to no day and changes no data. */
export type TestAlarm = Omit<ReminderAlarm, 'dateIso' | 'alarmKind' | 'offsetMinutes'>;

export interface ReminderPlan {
  alarms: ReminderAlarm[];
  /** Every alarm of the week due up to this instant is in the list; later ones come from the templates. */
  plannedThroughMillis: number;
}

/** From these the native module goes on ringing beyond the planned week. Keys in this order. */
export interface RecurringAlarmTemplate {
  medicationId: string;
  memberId: string;
  memberName: string;
  medicationName: string;
  doseLabel: string;
  mealLabel: string;
  scheduleKind: 'DAILY' | 'COURSE' | 'EVERY_N_DAYS' | 'EVERY_N_HOURS';
  startDateIso: string;
  endDateIso: string | null;
  times: { time: string; doseLabel: string }[];
  preReminderMinutes: number;
  advanceMinutes: number;
  repeatDelayMinutes: number;
  repeatAlertsCount: number;
  quietHoursEnabled: boolean;
  quietStartMinutes: number;
  quietEndMinutes: number;
  overrideQuietHours: boolean;
  sound: ReminderSound;
  systemSoundUri: string | null;
  vibrationEnabled: boolean;
  isSilent: boolean;
  privacyMasked: boolean;
  showFullScreenBanner: boolean;
  daysOfWeek?: number[];
  intervalHours?: number;
  startTime?: string;
  everyNDays?: number;
  takeDays?: number;
  pauseDays?: number;
  /** 0: the cycles go on without limit. */
  repeatCount?: number;
}

/** TAKE or SNOOZE pressed on an alarm; it waits in the native module until it is acknowledged. */
export interface PendingIntakeAction {
  actionId: string;
  slotId: string;
  action: 'TAKE' | 'SNOOZE';
  timestampMs: number;
  newTimeHHmm?: string;
  newDateIso?: string;
  medicationId?: string;
  dateIso?: string;
  scheduledTime?: string;
}

export interface IntakeDueEvent {
  slotId: string;
  medicationId?: string;
  medicationName?: string;
  doseLabel?: string;
  mealLabel?: string;
  memberName?: string;
  scheduledTime?: string;
  medicationForm?: MedicationForm;
  isRepeat?: boolean;
  showFullScreenBanner?: boolean;
}

export interface AlarmCapabilities {
  canScheduleExactAlarms: boolean;
  canUseFullScreenIntent: boolean;
  sdkInt: number;
  supportsSystemSoundPicker: boolean;
  supportedBuiltInSounds: ReminderSound[];
  notificationsEnabled?: boolean;
  isIgnoringBatteryOptimizations?: boolean;
  canRequestPackageInstalls?: boolean;
  dndActive?: boolean;
  manufacturer?: string;
  disabledChannels?: string[];
}

export type NotificationCategory = 'INTAKE' | 'FAMILY' | 'CABINET' | 'SYSTEM';
export type NotificationSeverity = 'info' | 'warning' | 'error' | 'success';

/** A received notification, kept for the inbox. */
export interface NotificationLogEntry {
  id: string;
  category: NotificationCategory;
  severity: NotificationSeverity;
  title: string;
  body: string;
  createdAtMs: number;
  route?: string;
  slotId?: string;
  careEventId?: string;
  medicineId?: string;
  familyReminderId?: string;
}

export interface InboxActionRoute {
  pathname: string;
  params?: Record<string, string>;
}

export type InboxSource =
  'family_server' | 'derived_system' | 'derived_cabinet' | 'received_log' | 'derived_intake';

export interface InboxItem {
  id: string;
  category: NotificationCategory;
  severity: NotificationSeverity;
  title: string;
  body: string;
  createdAtMs: number;
  read: boolean;
  source: InboxSource;
  actionLabel?: string;
  actionRoute?: InboxActionRoute;
  slotId?: string;
  careEventId?: string;
  medicineId?: string;
  familyReminderId?: string;
}

/** Where a tapped notification or an opened link leads. `ts` makes two parses of the same data differ. */
export type NotificationTarget = { ts: string } & (
  | { kind: 'updates'; updateKind: string }
  | { kind: 'reminders' }
  | { kind: 'care_event'; eventId: string }
  | { kind: 'intake'; slotId: string }
  | { kind: 'family_reminder'; reminderId?: string }
);

export type PermissionStatus = 'granted' | 'denied' | 'undetermined' | 'unsupported';

export interface PermissionItem {
  status: PermissionStatus;
  /** The system would still show its request dialog. */
  canAskAgain: boolean;
}

export interface PermissionsSnapshot {
  notifications: PermissionItem;
  camera: PermissionItem;
  fullScreenIntent: PermissionItem;
  exactAlarms: PermissionItem;
  batteryOptimization: PermissionItem;
  installPackages: PermissionItem;
  disabledChannels: string[];
  manufacturer: string;
  sdkInt: number;
  dndActive: boolean;
}

export type PermissionKey =
  | 'notifications'
  | 'notificationChannels'
  | 'fullScreenIntent'
  | 'exactAlarms'
  | 'batteryOptimization'
  | 'camera'
  | 'installPackages';

export type PermissionSeverity = 'critical' | 'recommended' | 'optional';

export interface PermissionIssue {
  key: PermissionKey;
  severity: PermissionSeverity;
  /** It was granted once. */
  revoked: boolean;
  resetAfterUpdate: boolean;
  canAskAgain?: boolean;
  channelId?: string;
  titleRu: string;
  titleEn: string;
  messageRu: string;
  messageEn: string;
  actionLabelRu: string;
  actionLabelEn: string;
}

/** Makers whose phones stop apps in the background unless the user forbids it. */
export type OemId = 'xiaomi' | 'samsung' | 'huawei' | 'oppo' | 'vivo';

export interface OemGuidance {
  oemId: OemId;
  brandLabel: string;
  stepsRu: string;
  stepsEn: string;
  /** The maker has an auto-start page that the app can open. */
  supportsQuickIntent: boolean;
}

export interface PermissionHealth {
  issues: PermissionIssue[];
  criticalIssues: PermissionIssue[];
  recommendedIssues: PermissionIssue[];
  revokedKeys: PermissionKey[];
  resetAfterUpdate: boolean;
  essentialReadyCount: number;
  essentialTotalCount: number;
  allEssentialReady: boolean;
  primaryBannerIssue: PermissionIssue | null;
  bannerAlertKey: string | null;
  oemGuidance: OemGuidance | null;
}

export interface DevicePushToken {
  token: string;
  platform: 'android' | 'rustore';
  provider: 'fcm' | 'rustore';
}

export interface PushChannelIds {
  familyChannelId: string;
  updatesChannelId: string;
  soundKey: ReminderSound;
}

/** The in-app banner of an intake that is due now. */
export interface LiveIntakeBannerPayload {
  slotId: string;
  medicationName: string;
  doseLabel: string;
  mealLabel: string;
  memberName: string;
  scheduledTime: string;
  medicationForm: MedicationForm;
  isRepeat?: boolean;
  /** No details button, and its actions change no data. */
  isTest?: boolean;
}

/** The fields by which a slot's notifications are found again. */
export interface SlotNotificationRef {
  slotId: string;
  medicationId?: string | null;
  dateIso?: string | null;
  scheduledTime?: string | null;
}

export type Unsubscribe = () => void;

/** Alarms, notifications, sounds and the system's settings pages. */
export interface NotificationAdapter {
  readonly platformMode: 'native-exact';
  getPermissionStatus(): Promise<PermissionStatus>;
  requestPermissions(): Promise<'granted' | 'denied'>;
  canScheduleExactAlarms(): Promise<boolean>;
  /** Hands over the whole plan: alarms that it lacks never ring. Answers how many were handed over. */
  syncScheduledAlarms(
    alarms: ReminderAlarm[],
    templates?: RecurringAlarmTemplate[],
    plannedThroughMillis?: number,
    /** Asked only where nothing reads the templates, so that the reminders end with the plan. */
    findFirstUnplanned?: () => readonly ReminderAlarm[],
    /** The alarms due just before the plan begins whose intakes are still open. The phone may hold them back. */
    findJustDue?: () => readonly ReminderAlarm[],
  ): Promise<number>;
  cancelAllAlarms(): Promise<void>;
  ackPendingIntakeAction(actionId: string): Promise<void>;
  clearPendingIntakeActions(): Promise<void>;
  sendTestNotification(title: string, body: string): Promise<boolean>;
  sendTestIntakeNotification(alarm: TestAlarm): Promise<boolean>;
  showTestIntakeBanner(alarm: TestAlarm): Promise<boolean>;
  setNativeLocale(locale: LocaleCode): Promise<void>;
  previewSound(soundKey: ReminderSound, systemSoundUri?: string | null): Promise<boolean>;
  stopSoundPreview(): void;
  pickSystemSound(currentUri?: string | null): Promise<SystemSound | null>;
  listSystemSounds(): Promise<SystemSound[]>;
  drainPendingIntakeActions(): Promise<PendingIntakeAction[]>;
  subscribeNativeIntakeEvents(listeners: {
    onDue?: (event: IntakeDueEvent) => void;
    onAction?: (action: PendingIntakeAction) => void;
  }): Unsubscribe;
  getNativeAlarmCapabilities(): Promise<AlarmCapabilities>;
  openFullScreenIntentSettings(): Promise<boolean>;
  openExactAlarmSettings(): Promise<boolean>;
  openNotificationSettings(channelId?: string | null): Promise<boolean>;
  openBatteryOptimizationSettings(): Promise<boolean>;
  openUnknownSourcesSettings(): Promise<boolean>;
  openOemAutoStartSettings(): Promise<boolean>;
  sendUpdateNotification(notification: {
    title: string;
    body: string;
    kind: 'apk' | 'ota' | 'apk-ready';
    downloadUrl?: string;
  }): Promise<boolean>;
  dismissAllNotifications(): Promise<void>;
  dismissUpdateNotifications(): Promise<void>;
  dismissSlotNotifications(slotId: string, ref?: Omit<SlotNotificationRef, 'slotId'>): Promise<void>;
  dismissNotificationsForResolvedSlots(slots: SlotNotificationRef[]): Promise<void>;
  setForegroundNotificationContext(context: { pathname: string }): void;
  subscribeForegroundUpdatePush(listener: (data: Record<string, unknown>) => void): Unsubscribe;
  subscribeIncomingNotifications(listener: (entry: NotificationLogEntry) => void): Unsubscribe;
  getPresentedNotificationEntries(): Promise<NotificationLogEntry[]>;
  drainFiredNativeAlarms(): Promise<NotificationLogEntry[]>;
  configurePushChannels(options: {
    sound: ReminderSound;
    systemSoundUri?: string | null;
    vibrationEnabled: boolean;
  }): Promise<PushChannelIds | null>;
  getDevicePushToken(): Promise<DevicePushToken | null>;
  subscribePushTokenRefresh(listener: (token: DevicePushToken) => void): Unsubscribe;
  subscribeNotificationTap(listener: (data: Record<string, unknown>) => void): Unsubscribe;
}
