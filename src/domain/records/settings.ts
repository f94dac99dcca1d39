import type { CabinetEditPolicy, InviteRole, RecordVisibility, ReminderSound } from './enumerations';

export interface ReminderSettings {
  enabled: boolean;
  /** The main alarm rings this many minutes before the slot's time. */
  advanceMinutes: number;
  preReminderEnabled: boolean;
  preReminderMinutes: number;
  /** One repeat alarm this many minutes after the slot's time; 0 and null both mean none. */
  repeatAfterMinutes: number | null;
  sound: ReminderSound;
  systemSoundUri: string | null;
  systemSoundTitle: string | null;
  showFullScreenBanner: boolean;
  vibrationEnabled: boolean;
  quietHoursEnabled: boolean;
  quietStartHour: number;
  quietStartMinute: number;
  quietEndHour: number;
  quietEndMinute: number;
  /** Notification texts leave out medicine and member names. */
  privacyLockscreenMasked: boolean;
  caregiverEscalationMinutes: number;
}

export interface CalendarSettings {
  oneWayEnabled: boolean;
  privacyTitleMode: 'MASKED' | 'FULL';
  preventDuplicateReminders: boolean;
  targetCalendarName: string;
}

export interface FamilySettings {
  /** Null: chosen from the members. */
  spaceIconKey: string | null;
  defaultInviteRole: InviteRole;
  defaultCoursePrivacy: RecordVisibility;
  allowFamilyNudges: boolean;
  nudgeCooldownMinutes: number;
  nudgeRespectQuietHours: boolean;
  cabinetEditPolicy: CabinetEditPolicy;
  lowStockDaysThreshold: number;
  lowStockPercentThreshold: number;
  autoAddLowStockToShopping: boolean;
  updatedAtEpochMs?: number;
}

// The defaults are copied before a field is changed; freezing them catches whoever forgets.

export const DEFAULT_REMINDER_SETTINGS: Readonly<ReminderSettings> = Object.freeze({
  enabled: true,
  advanceMinutes: 0,
  preReminderEnabled: false,
  preReminderMinutes: 15,
  repeatAfterMinutes: 10,
  sound: 'SOFT_CHIME',
  systemSoundUri: null,
  systemSoundTitle: null,
  showFullScreenBanner: true,
  vibrationEnabled: true,
  quietHoursEnabled: true,
  quietStartHour: 22,
  quietStartMinute: 0,
  quietEndHour: 8,
  quietEndMinute: 0,
  privacyLockscreenMasked: true,
  caregiverEscalationMinutes: 30,
});

export const DEFAULT_CALENDAR_SETTINGS: Readonly<CalendarSettings> = Object.freeze({
  oneWayEnabled: true,
  privacyTitleMode: 'MASKED',
  preventDuplicateReminders: true,
  // A calendar of this name may already exist on the user's phone, so it is the same in every language.
  targetCalendarName: 'Семья · Kalvio',
});

export const DEFAULT_FAMILY_SETTINGS: Readonly<FamilySettings> = Object.freeze({
  spaceIconKey: null,
  defaultInviteRole: 'MEMBER',
  defaultCoursePrivacy: 'SHARED',
  allowFamilyNudges: true,
  nudgeCooldownMinutes: 30,
  nudgeRespectQuietHours: true,
  cabinetEditPolicy: 'ALL_ADULTS',
  lowStockDaysThreshold: 5,
  lowStockPercentThreshold: 20,
  autoAddLowStockToShopping: false,
});

/** The family's settings with every missing field read as its default. */
export function resolveFamilySettings(stored: Partial<FamilySettings> | null | undefined): FamilySettings {
  return { ...DEFAULT_FAMILY_SETTINGS, ...stored };
}
