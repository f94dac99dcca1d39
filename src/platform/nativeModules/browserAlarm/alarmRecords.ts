import type { PageLocale } from './alarmTexts';

/** An alarm as the app hands it over. Fields that the page has no use for stay on it unread. */
export interface PageAlarm {
  requestCode: number;
  slotId: string;
  medicationId: string;
  dateIso?: string;
  /** The day and time for which the intake was planned, when it has been moved. */
  originDateIso?: string;
  originScheduledTime?: string;
  triggerAtMillis: number;
  isRepeat: boolean;
  /** On announcements of an intake still to come. */
  isPreReminder?: boolean;
  isSilent: boolean;
  sound: string;
  vibrationEnabled: boolean;
  showFullScreenBanner: boolean;
  medicationName: string;
  doseLabel: string;
  mealLabel: string;
  memberName: string;
  scheduledTime: string;
  medicationForm?: string;
  title: string;
  body: string;
}

/** What describes a running course, so that its alarms can be worked out where the plan ends. */
export interface AlarmTemplate {
  medicationId: string;
  memberName: string;
  medicationName: string;
  mealLabel: string;
  scheduleKind: string;
  startDateIso: string;
  endDateIso: string | null;
  times: { time: string; doseLabel: string }[];
  /** 0 for none, like the repeat. */
  preReminderMinutes: number;
  advanceMinutes: number;
  repeatDelayMinutes: number;
  quietHoursEnabled: boolean;
  quietStartMinutes: number;
  quietEndMinutes: number;
  overrideQuietHours: boolean;
  sound: string;
  vibrationEnabled: boolean;
  isSilent: boolean;
  privacyMasked: boolean;
  showFullScreenBanner: boolean;
  daysOfWeek?: number[];
  intervalHours?: number;
  everyNDays?: number;
  takeDays?: number;
  pauseDays?: number;
  /** 0 for cycles without end. */
  repeatCount?: number;
}

/** TAKE or SNOOZE, pressed on a notification. */
export interface PressedAction {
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

export interface FiredAlarm {
  slotId: string;
  firedAtMs: number;
  medicationName: string;
  scheduledTime: string;
  doseLabel: string;
  memberName: string;
  medicationId: string;
  isRepeat: boolean;
}

/** Everything that outlives the page. */
export interface AlarmState {
  alarms: readonly PageAlarm[];
  /** From there on the templates speak. Null: the plan is all there is. */
  plannedThroughMillis: number | null;
  templates: readonly AlarmTemplate[];
  /** What was due up to then has rung or is reported. */
  handledThroughMillis: number;
  /** The alarms that rang last, so that a clock that is set back rings none of them again. */
  rung: readonly string[];
  /** What nobody heard, until the app has asked for it. */
  missed: readonly FiredAlarm[];
  /** Until the app has applied them. */
  pressed: readonly PressedAction[];
  locale: PageLocale;
}

export const EMPTY_STATE: AlarmState = {
  alarms: [],
  plannedThroughMillis: null,
  templates: [],
  handledThroughMillis: 0,
  rung: [],
  missed: [],
  pressed: [],
  locale: 'en',
};
