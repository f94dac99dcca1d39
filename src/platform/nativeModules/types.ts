export interface SystemSound {
  uri: string;
  title: string;
}

/** What the alarm module reports about the phone; an older module leaves members out. */
export interface NativeAlarmCapabilities {
  canScheduleExactAlarms?: boolean;
  canUseFullScreenIntent?: boolean;
  sdkInt?: number;
  /** Reported only where the device has no sounds of its own to choose from. */
  supportsSystemSoundPicker?: boolean;
  supportedBuiltInSounds?: string[];
  notificationsEnabled?: boolean;
  isIgnoringBatteryOptimizations?: boolean;
  canRequestPackageInstalls?: boolean;
  dndActive?: boolean;
  manufacturer?: string;
  disabledChannels?: string[];
}

/**
 * The module that rings exact alarms with full-screen banners.
 * Lists of records travel as JSON text. Any method may be missing in an older build.
 */
export interface KalvioAlarmModule {
  /** The whole plan: earlier alarms that it lacks never ring. Gives the number of alarms. */
  scheduleAlarms?(alarmsJson: string): Promise<number>;
  scheduleAlarmsWithHorizon?(alarmsJson: string, plannedThroughMillis: number): Promise<number>;
  saveRecurringAlarmTemplates?(templatesJson: string): Promise<void>;
  cancelAllAlarms?(): Promise<void>;
  clearPendingActions?(): Promise<void>;
  drainPendingActions?(): Promise<string>;
  ackPendingAction?(actionId: string): Promise<void>;
  drainFiredAlarms?(): Promise<string>;
  sendTestIntakeNotification?(alarmJson: string): Promise<boolean>;
  showTestIntakeBanner?(alarmJson: string): Promise<boolean>;
  setAppLocale?(locale: string): Promise<void>;
  previewSound?(soundKey: string, systemSoundUri: string | null): Promise<boolean>;
  stopSoundPreview?(): Promise<void>;
  pickSystemSound?(currentUri: string | null): Promise<Partial<SystemSound> | null>;
  listSystemSounds?(): Promise<SystemSound[]>;
  getCapabilities?(): Promise<NativeAlarmCapabilities>;
  openFullScreenIntentSettings?(): Promise<boolean>;
  openExactAlarmSettings?(): Promise<boolean>;
  openBatteryOptimizationSettings?(): Promise<boolean>;
  openUnknownSourcesSettings?(): Promise<boolean>;
  openOemAutoStartSettings?(): Promise<boolean>;
  openNotificationSettings?(channelId: string | null): Promise<boolean>;
  dismissNotificationsByChannel?(channelId: string): Promise<void>;
  dismissNotificationsForSlot?(
    slotId: string,
    medicationId: string | null,
    dateIso: string | null,
    scheduledTime: string | null,
  ): Promise<void>;
  /** Only where the notifications service does not list what this module shows. */
  listShownSlotIds?(): Promise<string[]>;
  configurePushChannels?(
    soundKey: string,
    systemSoundUri: string | null,
    vibrationEnabled: boolean,
  ): Promise<{ familyChannelId?: string; updatesChannelId?: string } | null>;
  verifyApkIntegrity?(
    fileUri: string,
    expectedSha256: string,
    expectedSignerSha256: string,
  ): Promise<{ ok?: boolean; reason?: string } | null>;
}

/** The module of the RuStore push service. */
export interface KalvioRuStorePushModule {
  getToken?(): Promise<string>;
}

/** The module of the device's credential manager. A failure carries a `code` such as "PASSKEY_CANCELLED". */
export interface KalvioPasskeyModule {
  isSupported(): Promise<boolean>;
  createPasskey(optionsJson: string): Promise<string>;
  getPasskey(optionsJson: string): Promise<string>;
}

/** Events of the native modules. Each carries one text, JSON but for the push token. */
export type NativeEventName =
  'KalvioIntakeDue' | 'KalvioIntakeAction' | 'KalvioRuStorePushToken' | 'KalvioRuStoreUpdatePush';
