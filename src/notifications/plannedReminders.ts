import { addDays, localDateTimeToEpochMs, parseIsoDate, todayIso } from '@/core/dates';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { ReminderSettings } from '@/domain/records/settings';
import { trimmed } from '@/domain/records/storedTexts';
import { resumeWhenDue } from '@/domain/schedule/courseForDate';
import { mainAdvanceOf, preReminderLeadOf, repeatDelayOf } from './reminderTiming';
import { findResumedIntakes } from './resumedIntakes';
import type { AlarmKind } from './types';
import { isRemindedOf } from './whoIsReminded';

const MINUTE_MS = 60_000;
/** Longer than any day: the clocks go back on some. */
const LONGEST_DAY_MS = 26 * 3_600_000;

/** What a reminder is about: an intake, or a care event. */
export type Occasion = { member: FamilyMember; dateIso: string; time: string } & (
  | { slot: IntakeSlot; course: Course; event?: undefined }
  | { event: CareEvent; slot?: undefined; course?: undefined }
);

/** What names the alarms of an occasion. */
export function alarmIdOf({ slot, event }: Occasion): string {
  return event ? `care_${event.id}` : slot.id;
}

/** One moment at which the device reminds of an occasion. The texts come later, for those that it is handed. */
export interface PlannedReminder {
  triggerAtMillis: number;
  kind: AlarmKind;
  /** From the occasion's own time. */
  offsetMinutes: number;
  occasion: Occasion;
}

export interface ReminderSources {
  currentUser: FamilyMember;
  membersById: ReadonlyMap<string, FamilyMember>;
  medicationsById: ReadonlyMap<string, Course>;
  intakeSlots: readonly IntakeSlot[];
  careEvents?: readonly CareEvent[];
  settings: ReminderSettings;
  /** The instants at which somebody wants to be reminded once more, by the id of the occasion's alarms. */
  remindAgainAt?: Readonly<Record<string, number>>;
}

type Ring = readonly [kind: AlarmKind, offsetMinutes: number];

/**
 * Finds every reminder after the one instant and up to the other, in time order; those of one instant stay in
 * the order of the records.
 *
 * 1. An intake rings at its time, or the advance earlier, and once more when it was not taken.
 * 2. With advance reminders on, it is announced before and then rings at its time.
 * 3. A snoozed intake rings at its new time and once more; nobody needs it announced again.
 * 4. A paused course that goes on by itself rings from that day on.
 * 5. A care event rings once, announced or in advance like an intake.
 * 6. Whoever has put off an announcement is reminded again, at the latest when it is due.
 */
export function findReminders(
  sources: ReminderSources,
  afterMillis: number,
  throughMillis: number,
): PlannedReminder[] {
  const { currentUser, membersById, medicationsById, settings } = sources;
  const lead = preReminderLeadOf(settings);
  const advance = mainAdvanceOf(settings);
  const repeat = repeatDelayOf(settings);

  const announced: Ring[] = settings.preReminderEnabled ? [['pre', -lead]] : [];
  const main: Ring = ['primary', advance > 0 ? -advance : 0];
  const repeated: Ring[] = repeat > 0 ? [['repeat_1', repeat]] : [];
  const rings = {
    intake: [...announced, main, ...repeated],
    snoozed: [['snooze', 0], ...repeated] satisfies Ring[],
    care: [...announced, main],
  };

  const isNear = createDateFilter(
    afterMillis - repeat * MINUTE_MS,
    throughMillis + Math.max(lead, advance) * MINUTE_MS,
  );
  const found: PlannedReminder[] = [];
  const add = (occasion: Occasion, occasionRings: readonly Ring[]) => {
    const time = localDateTimeToEpochMs(occasion.dateIso, occasion.time);
    const again = ringAgain(sources.remindAgainAt?.[alarmIdOf(occasion)], time, occasionRings);
    for (const [kind, offsetMinutes] of [...occasionRings, ...again]) {
      const triggerAtMillis = Math.round(time + offsetMinutes * MINUTE_MS);
      if (afterMillis < triggerAtMillis && triggerAtMillis <= throughMillis) {
        found.push({ triggerAtMillis, kind, offsetMinutes, occasion });
      }
    }
  };

  for (const slot of sources.intakeSlots) {
    if (!isOpenSlot(slot)) continue;
    const dateIso = trimmed(slotDate(slot));
    if (!isNear(dateIso)) continue;
    const time = trimmed(slotTime(slot));
    const stored = medicationsById.get(slot.medicationId);
    const course = stored && resumeWhenDue(stored, dateIso);
    const member = membersById.get(slot.memberId);
    if (!time || course?.status !== 'ACTIVE' || !isRemindedOf(currentUser, member)) continue;
    add({ slot, course, member, dateIso, time }, slot.status === 'SNOOZED' ? rings.snoozed : rings.intake);
  }
  const resumed = findResumedIntakes(
    medicationsById.values(),
    sources.intakeSlots,
    todayIso(afterMillis),
    // What is announced by then may be due on the next day.
    addDays(todayIso(throughMillis), 1),
  );
  for (const { slot, course } of resumed) {
    const { dateIso, scheduledTimeIso: time } = slot;
    const member = membersById.get(slot.memberId);
    if (time && isRemindedOf(currentUser, member)) add({ slot, course, member, dateIso, time }, rings.intake);
  }
  for (const event of sources.careEvents ?? []) {
    if (event.status !== 'SCHEDULED') continue;
    const dateIso = trimmed(event.dateIso);
    const time = trimmed(event.timeIso);
    if (!time || !isNear(dateIso)) continue;
    const member = membersById.get(event.memberId);
    if (!isRemindedOf(currentUser, member, event.responsibleId)) continue;
    add({ event, member, dateIso, time }, rings.care);
  }
  return found.sort((a, b) => a.triggerAtMillis - b.triggerAtMillis);
}

function ringAgain(atMillis: number | undefined, dueMillis: number, rings: readonly Ring[]): readonly Ring[] {
  if (atMillis === undefined) return [];
  const offsetMinutes = (atMillis - dueMillis) / MINUTE_MS;
  const offsets = rings.map(([, offset]) => offset);
  // It has been moved since: away from that instant, and is announced anew, or to before it.
  if (offsetMinutes < Math.min(...offsets) || offsetMinutes > 0) return [];
  if (offsets.includes(offsetMinutes)) return [];
  return [[offsetMinutes < 0 ? 'pre' : 'primary', offsetMinutes]];
}

/**
 * Tells whether anything on a date can fall between the two instants. Years of past intakes share few dates,
 * so each is read once. An unreadable one never matters: it would ring anew after every change.
 */
function createDateFilter(fromMillis: number, throughMillis: number): (dateIso: string) => boolean {
  const known = new Map<string, boolean>();
  return (dateIso) => {
    let isNear = known.get(dateIso);
    if (isNear === undefined) {
      const midnight = parseIsoDate(dateIso) ? localDateTimeToEpochMs(dateIso, '00:00') : Number.NaN;
      isNear = midnight + LONGEST_DAY_MS > fromMillis && midnight <= throughMillis;
      known.set(dateIso, isNear);
    }
    return isNear;
  };
}
