/*
 * Picks an intake of today and makes of it the alarm with which reminders are tried out.
 * findPreviewIntake looks up the slot and its course and member, previewDoseLabel words the dose,
 * and buildPreviewAlarm joins these with the reminder settings. Each missing piece is replaced by
 * a sample on its own, so an alarm comes out even for an empty snapshot.
 */
import { nowTimeHHmm, todayIso } from '@/core/dates';
import { tCore } from '@/core/texts';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { formatDoseLabel, getMealLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { TEST_SLOT_ID } from '@/notifications/targets';
import type { TestAlarm } from '@/notifications/types';

/** Reserved for tests: no slot's alarm has it. */
const TEST_REQUEST_CODE = 991201;
/**
 * Puts the trigger one second after now, so the alarm is still ahead when it is made.
 */
const DELAY_MS = 1000;

type Family = Pick<AppSnapshot, 'intakeSlots' | 'medications' | 'members'>;

/**
 * Course and member are found through the slot, so without a slot both are missing. A slot can
 * still stand alone when its course or member is gone.
 */
export interface PreviewIntake {
  slot?: IntakeSlot;
  course?: Course;
  member?: FamilyMember;
}

/** Finds the intake by which reminders are tried and shown: today's first that is still open. */
export function findPreviewIntake(
  { intakeSlots, medications, members }: Family,
  today: string,
): PreviewIntake {
  // Takes the first match in the order of the list; the times are not compared.
  const slot = intakeSlots.find(
    ({ dateIso, status }) => dateIso === today && (status === 'DUE' || status === 'UPCOMING'),
  );
  return {
    slot,
    course: medications.find(({ id }) => id === slot?.medicationId),
    member: members.find(({ id }) => id === slot?.memberId),
  };
}

/**
 * Needs both parts, since the amount is worked out from course and slot and the unit belongs to
 * the course. Null lets the caller choose its own substitute.
 */
export function previewDoseLabel({ slot, course }: PreviewIntake, lng: string): string | null {
  return slot && course ? formatDoseLabel(resolveSlotDoseAmount(course, slot), course.doseUnit, lng) : null;
}

/** Makes the alarm of a test. Where no intake is open today, samples stand in. Quiet hours don't silence it. */
export function buildPreviewAlarm(
  { reminderSettings, ...family }: Family & Pick<AppSnapshot, 'reminderSettings'>,
  lng: string,
  now = Date.now(),
): TestAlarm {
  const texts = { ns: 'profile' as const, lng };
  // The day comes from the same now as the trigger and the sample time, so a fixed now settles all
  // three.
  const intake = findPreviewIntake(family, todayIso(now));
  const { slot, course, member } = intake;
  const medicationName = course?.name ?? tCore('reminders.previewSampleMedFull', texts);
  const memberName = member?.name ?? tCore('reminders.previewSampleMember', texts);
  // Without slot and course this is the label for one capsule, "1 cap." in English.
  const doseLabel = previewDoseLabel(intake, lng) ?? formatDoseLabel(1, 'CAPSULE', lng);
  const mealLabel = getMealLabel(course?.mealRelation ?? 'WITH_MEAL', lng);
  // A time set for this one intake goes before the planned one. A slot planned for 20:00 and moved
  // to 21:15 shows 21:15; without a slot it is the current time.
  const scheduledTime = slot?.oneTimeOverrideTimeIso ?? slot?.scheduledTimeIso ?? nowTimeHHmm(now);
  // Masking changes title and body only. The separate fields, such as medicationName, keep their
  // content, and privacyMasked goes along with them.
  const isMasked = reminderSettings.privacyLockscreenMasked;
  // isSilent looks at the sound alone, which is why quiet hours have no effect. A missing
  // showFullScreenBanner counts as switched on.
  return {
    requestCode: TEST_REQUEST_CODE,
    slotId: TEST_SLOT_ID,
    medicationId: course?.id ?? 'test_med',
    memberId: member?.id ?? 'test_member',
    triggerAtMillis: now + DELAY_MS,
    isRepeat: false,
    isSilent: reminderSettings.sound === 'SILENT',
    sound: reminderSettings.sound,
    systemSoundUri: reminderSettings.systemSoundUri ?? null,
    vibrationEnabled: reminderSettings.vibrationEnabled,
    privacyMasked: isMasked,
    showFullScreenBanner: reminderSettings.showFullScreenBanner !== false,
    medicationName,
    doseLabel,
    mealLabel,
    memberName,
    scheduledTime,
    medicationForm: course?.form ?? 'CAPSULE',
    title: isMasked ? tCore('reminders.previewMaskedTitle', texts) : `${medicationName} · ${scheduledTime}`,
    body: isMasked
      ? tCore('reminders.previewMaskedBody', { ...texts, time: scheduledTime })
      : [doseLabel, mealLabel, memberName].join(' · '),
  };
}
