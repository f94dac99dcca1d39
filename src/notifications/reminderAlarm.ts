import { nowTimeHHmm } from '@/core/dates';
import { tCore } from '@/core/texts';
import type { ReminderSettings } from '@/domain/records/settings';
import { trimmed } from '@/domain/records/storedTexts';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { alarmIdOf, type Occasion, type PlannedReminder } from './plannedReminders';
import {
  careTextKeys,
  doseLabelOf,
  fillReminderText,
  intakeTextKeys,
  mealLabelOf,
  type ReminderWords,
} from './reminderTexts';
import { isInQuietHours } from './reminderTiming';
import { requestCodeForSlot } from './slotIdentifiers';
import type { ReminderAlarm } from './types';

/** Writes the alarm that the device is handed for a reminder, its texts in the current language. */
export function toReminderAlarm(reminder: PlannedReminder, settings: ReminderSettings): ReminderAlarm {
  const { kind, occasion, triggerAtMillis } = reminder;
  const { member, slot, course, event } = occasion;
  const isAnnouncement = kind === 'pre';
  const isRepeat = kind === 'repeat_1';
  const isMasked = settings.privacyLockscreenMasked;
  const isSilent = ringsSilently(reminder, settings);
  const slotId = alarmIdOf(occasion);

  const lead = Math.round(-reminder.offsetMinutes);
  const words = wordsOf(occasion);
  const [titleKey, bodyKey] = event
    ? careTextKeys(kind, isMasked, words.notes !== '')
    : intakeTextKeys(kind, isMasked);

  return {
    requestCode: requestCodeForSlot(slotId, isRepeat, isAnnouncement),
    slotId,
    medicationId: event ? event.id : course.id,
    memberId: member.id,
    dateIso: occasion.dateIso,
    ...(slot && {
      originDateIso: slot.dateIso,
      originScheduledTime: slot.scheduledTimeIso || occasion.time,
    }),
    alarmKind: kind,
    offsetMinutes: reminder.offsetMinutes,
    ...(slot && { isSnooze: slot.status === 'SNOOZED' }),
    triggerAtMillis,
    isRepeat,
    ...(isAnnouncement && { isPreReminder: true }),
    isSilent,
    sound: isSilent ? 'SILENT' : settings.sound,
    systemSoundUri: settings.systemSoundUri ?? null,
    vibrationEnabled: settings.vibrationEnabled,
    privacyMasked: isMasked,
    showFullScreenBanner: !event && !isAnnouncement && settings.showFullScreenBanner !== false,
    medicationName: isAnnouncement ? fillReminderText('planner.preMedicationName', words, lead) : words.name,
    ...((event || isAnnouncement) && { rawMedicationName: words.name }),
    doseLabel: words.doseLabel,
    mealLabel: words.mealLabel,
    memberName: words.memberName,
    scheduledTime: words.time,
    medicationForm: event ? 'CONSUMABLE' : course.form,
    title: fillReminderText(titleKey, words, lead),
    body: fillReminderText(bodyKey, words, lead),
  };
}

/** An intake's alarm is judged at the minute it rings, a care event's at the event's own time. */
export function ringsSilently(
  { occasion, triggerAtMillis }: PlannedReminder,
  settings: ReminderSettings,
): boolean {
  if (settings.sound === 'SILENT') return true;
  if (occasion.event) return isInQuietHours(occasion.time, settings);
  return !occasion.course.overrideQuietHours && isInQuietHours(nowTimeHHmm(triggerAtMillis), settings);
}

function wordsOf({ member, time, slot, course, event }: Occasion): ReminderWords {
  const common = { memberName: member.name, time };
  if (event) {
    return {
      ...common,
      name: event.title,
      doseLabel: tCore(`labels.careEvents.${event.type}`, {
        defaultValue: tCore('planner.careProcedureFallback', { ns: 'notifications' }),
      }),
      mealLabel: event.repeatDays
        ? tCore('labels.careRepeat.everyNDays', { count: event.repeatDays })
        : tCore('planner.careProcedureShort', { ns: 'notifications' }),
      notes: trimmed(event.notes),
    };
  }
  return {
    ...common,
    name: course.name,
    doseLabel: doseLabelOf(course, () => resolveSlotDoseAmount(course, slot)),
    mealLabel: mealLabelOf(course.mealRelation),
    notes: '',
  };
}
