import { addDays, daysBetween, todayIso } from '@/core/dates';
import type { Course, ScheduleConfig } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { ReminderSettings } from '@/domain/records/settings';
import { positiveOr } from '@/domain/records/storedNumbers';
import { trimmed } from '@/domain/records/storedTexts';
import { effectiveDoseForDate } from '@/domain/schedule/doses';
import { cycleOf, distinctTimes, intervalDaysOf, weekdaysOf } from '@/domain/schedule/scheduleFields';
import { getEveryNDaysTimes, resolveCourseForDate } from '@/domain/schedule/slots';
import { doseLabelOf, mealLabelOf } from './reminderTexts';
import {
  LONGEST_LEAD_MINUTES,
  mainAdvanceOf,
  preReminderLeadOf,
  quietEndOf,
  quietStartOf,
  repeatDelayOf,
} from './reminderTiming';
import type { RecurringAlarmTemplate } from './types';
import { isRemindedOf } from './whoIsReminded';

const PLAN_DAYS = 7;
const DEFAULT_HOURLY_START = '08:00';
const DEFAULT_INTERVAL_HOURS = 8;

export interface RecurringTemplatesInput {
  currentUser: FamilyMember;
  membersById: ReadonlyMap<string, FamilyMember>;
  medications: readonly Course[];
  settings: ReminderSettings;
  todayDateIso: string;
  /** Where the plan ends; a full one ends before its week does. */
  plannedThroughMillis?: number;
}

/**
 * Describes each running course so that the device can go on ringing for it where the planned alarms end, in
 * case the app is not opened until then.
 *
 * A course is described as it will be on the first day beyond the plan: its dose may step up until then, or a
 * changed schedule take effect. A later change waits for the next plan. So does a paused course that goes on later,
 * unless it is a daily one: the rhythm of the others hangs on their first day, and cannot be told to begin anew.
 */
export function buildRecurringAlarmTemplates(input: RecurringTemplatesInput): RecurringAlarmTemplate[] {
  const { currentUser, membersById, medications, settings } = input;
  if (!settings.enabled) return [];
  const dateIso = firstDayBeyondPlan(input);
  const timing = timingFields(settings);
  const signals = signalFields(settings);

  return medications.flatMap((stored) => {
    const resumeDate = stored.status === 'PAUSED' ? trimmed(stored.autoResumeDateIso) : '';
    if (stored.status !== 'ACTIVE' && !resumeDate) return [];
    const course = resolveCourseForDate(stored, dateIso);
    const isPausedBeyondPlan = resumeDate >= dateIso;
    if (isPausedBeyondPlan && course.schedule?.kind !== 'DAILY') return [];
    const member = membersById.get(course.memberId);
    if (!isRemindedOf(currentUser, member)) return [];
    const rhythm = rhythmOf(course.schedule);
    if (!rhythm?.times.length) return [];

    const { scheduleKind, times, ...kindFields } = rhythm;
    const doseLabel = doseLabelOf(course, () => effectiveDoseForDate(stored, dateIso));
    return {
      medicationId: course.id,
      memberId: course.memberId,
      memberName: member.name,
      medicationName: course.name,
      doseLabel,
      mealLabel: mealLabelOf(course.mealRelation),
      scheduleKind,
      startDateIso: isPausedBeyondPlan && resumeDate > course.startDateIso ? resumeDate : course.startDateIso,
      endDateIso: course.endDateIso || null,
      times: times.map((time) => {
        const dose = doseOfTime(course.schedule, time);
        return { time, doseLabel: dose === null ? doseLabel : doseLabelOf(course, () => dose) };
      }),
      ...timing,
      overrideQuietHours: course.overrideQuietHours ?? false,
      ...signals,
      ...kindFields,
    };
  });
}

function firstDayBeyondPlan({ todayDateIso, plannedThroughMillis }: RecurringTemplatesInput): string {
  const days =
    plannedThroughMillis === undefined
      ? PLAN_DAYS
      : daysBetween(todayDateIso, todayIso(plannedThroughMillis));
  return addDays(todayDateIso, Math.min(days, PLAN_DAYS) + 1);
}

function timingFields(settings: ReminderSettings) {
  const repeatDelayMinutes = repeatDelayOf(settings);
  return {
    preReminderMinutes: settings.preReminderEnabled ? preReminderLeadOf(settings) : 0,
    advanceMinutes: Math.min(Math.round(mainAdvanceOf(settings)), LONGEST_LEAD_MINUTES),
    repeatDelayMinutes,
    repeatAlertsCount: repeatDelayMinutes > 0 ? 1 : 0,
    quietHoursEnabled: settings.quietHoursEnabled,
    quietStartMinutes: quietStartOf(settings),
    quietEndMinutes: quietEndOf(settings),
  };
}

function signalFields(settings: ReminderSettings) {
  return {
    sound: settings.sound,
    systemSoundUri: settings.systemSoundUri ?? null,
    vibrationEnabled: settings.vibrationEnabled,
    isSilent: settings.sound === 'SILENT',
    privacyMasked: settings.privacyLockscreenMasked,
    showFullScreenBanner: settings.showFullScreenBanner !== false,
  };
}

type Rhythm = Pick<
  RecurringAlarmTemplate,
  | 'scheduleKind'
  | 'daysOfWeek'
  | 'intervalHours'
  | 'startTime'
  | 'everyNDays'
  | 'takeDays'
  | 'pauseDays'
  | 'repeatCount'
> & { times: string[] };

/** What is taken as needed has none, nor has a kind of schedule that only a newer version knows. */
function rhythmOf(schedule: ScheduleConfig): Rhythm | null {
  switch (schedule?.kind) {
    case 'DAILY':
      return {
        scheduleKind: schedule.kind,
        times: distinctTimes(schedule.times),
        daysOfWeek: weekdaysOf(schedule),
      };
    case 'EVERY_N_HOURS': {
      const startTime = trimmed(schedule.startTime) || DEFAULT_HOURLY_START;
      const hours = Math.floor(positiveOr(schedule.intervalHours, DEFAULT_INTERVAL_HOURS));
      return {
        scheduleKind: schedule.kind,
        times: [startTime],
        intervalHours: Math.min(Math.max(hours, 1), 24),
        startTime,
      };
    }
    case 'EVERY_N_DAYS':
      return {
        scheduleKind: schedule.kind,
        times: getEveryNDaysTimes(schedule),
        everyNDays: intervalDaysOf(schedule),
      };
    case 'COURSE': {
      const { take, pause } = cycleOf(schedule);
      return {
        scheduleKind: schedule.kind,
        times: distinctTimes(schedule.times),
        takeDays: take,
        pauseDays: pause,
        repeatCount: schedule.repeatCount ?? 0,
      };
    }
    default:
      return null;
  }
}

function doseOfTime(schedule: ScheduleConfig, time: string): number | null {
  return 'slotDoses' in schedule ? positiveOr(schedule.slotDoses?.[time], null) : null;
}
