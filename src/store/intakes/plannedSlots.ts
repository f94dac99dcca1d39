import { addDays } from '@/core/dates';
import { generateClientUuid } from '@/core/ids';
import { plannedMomentOf } from '@/domain/intakes/slotMoment';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { deterministicSlotId, generateSlotsForDate } from '@/domain/schedule/slots';
import { findStandIns, minutesApart } from '@/domain/schedule/standInIntakes';

/** The moment of an action, read once. */
export interface LocalNow {
  /** The date. */
  today: string;
  /** "HH:mm". */
  time: string;
}

/** Gives the first day and those after it. */
export function consecutiveDates(firstIso: string, count: number): string[] {
  return Array.from({ length: count }, (_, index) => addDays(firstIso, index));
}

/** Sorts the slots by course in one pass, so that no course has to look through all of them. */
export function groupSlotsByCourse(slots: readonly IntakeSlot[]): Map<string, IntakeSlot[]> {
  const groups = new Map<string, IntakeSlot[]>();
  for (const slot of slots) {
    const group = groups.get(slot.medicationId);
    if (group) group.push(slot);
    else groups.set(slot.medicationId, [slot]);
  }
  return groups;
}

/** Gives all slots that the course plans on the dates. The taken ones among its slots may decide on which. */
export function planSlots(
  course: Course,
  dates: readonly string[],
  now: LocalNow,
  slotsOfCourse: readonly IntakeSlot[],
): IntakeSlot[] {
  const taken = slotsOfCourse.filter((slot) => slot.status === 'TAKEN');
  return dates.flatMap((dateIso) =>
    generateSlotsForDate(
      course,
      dateIso,
      now.today,
      now.time,
      (time) =>
        time === null
          ? `slot_${course.id}_${dateIso}_prn_${generateClientUuid().slice(0, 6)}`
          : deterministicSlotId(course.id, dateIso, time),
      taken,
    ),
  );
}

/** Gives the slots that the course plans on the dates and that it lacks. */
export function planMissingSlots(
  course: Course,
  dates: readonly string[],
  now: LocalNow,
  slotsOfCourse: readonly IntakeSlot[] = [],
): IntakeSlot[] {
  return withoutPresent(planSlots(course, dates, now, slotsOfCourse), slotsOfCourse, course);
}

/**
 * Leaves the planned slots that the course lacks. `planned` holds all of its dates, the earliest first.
 *
 * 1. A time counts as there whatever became of its slot, also when the intake was moved to another day.
 * 2. So does a time for which a taken intake stands in.
 * 3. An as-needed course has one placeholder on the day; once that is taken or skipped, it gets a new one.
 */
export function withoutPresent(
  planned: IntakeSlot[],
  slotsOfCourse: readonly IntakeSlot[],
  course?: Course,
): IntakeSlot[] {
  if (planned.length === 0) return planned;
  const [{ dateIso: firstDate }] = planned;
  const slots = slotsOfCourse.filter(
    (slot) => slot.dateIso >= firstDate && (slot.scheduledTimeIso || slot.status === 'PRN'),
  );
  const stoodInFor = findStandIns(planned, slots, course).map((standIn) => standIn.planned);
  const present = new Set([...slots, ...stoodInFor].map(plannedMomentOf));
  return planned.filter((slot) => !present.has(plannedMomentOf(slot)));
}

/**
 * Gives the open slots of an edited course on the dates, in the place of those that the edit has `removed`.
 *
 * 1. A time that was open before stays asked for. Where a taken intake would stand in for it, it bears the time of
 *    the edit, by which the other devices see that it was kept knowingly.
 * 2. What was put off stays so under its time. Under another, the nearest new one of its day, it does when that has
 *    passed: nobody would be reminded of that.
 */
export function planAfterEdit(
  course: Course,
  dates: readonly string[],
  now: LocalNow,
  { kept, removed }: Record<'kept' | 'removed', readonly IntakeSlot[]>,
): IntakeSlot[] {
  const planned = planSlots(course, dates, now, kept);
  const keptMoments = new Set(kept.map(plannedMomentOf));
  const openMoments = new Set(removed.map(plannedMomentOf).filter((moment) => !keptMoments.has(moment)));
  const replanned = planned.filter((slot) => openMoments.has(plannedMomentOf(slot)));
  const mistakable = new Set(
    findStandIns(planned, [...kept, ...replanned], course).map((standIn) => standIn.planned),
  );
  const stillOpen = replanned.map((slot) =>
    mistakable.has(slot) ? { ...slot, updatedAtEpochMs: Date.now() } : slot,
  );
  const added = withoutPresent(planned, [...kept, ...stillOpen], course);

  const putOff = new Map<IntakeSlot, IntakeSlot>();
  for (const former of removed.filter(({ status }) => status === 'SNOOZED')) {
    const same = stillOpen.find((slot) => plannedMomentOf(slot) === plannedMomentOf(former));
    // One of an earlier day is here because that day was moved.
    const day = dates.includes(former.dateIso) ? former.dateIso : added[0]?.dateIso;
    const [nearest] = added
      .filter((slot) => slot.dateIso === day && !putOff.has(slot))
      .sort((a, b) => minutesApart(a, former) - minutesApart(b, former));
    const successor = same ?? nearest;
    if (successor) putOff.set(successor, former);
  }
  const passed = `${now.today} ${now.time}`;
  return [...stillOpen, ...added].map((slot) => {
    const former = putOff.get(slot);
    const staysPutOff = former && (stillOpen.includes(slot) || plannedMomentOf(slot) <= passed);
    return staysPutOff ? { ...former, ...slot, ...putOffAs(former) } : slot;
  });
}

function putOffAs({ oneTimeOverrideDateIso, oneTimeOverrideTimeIso }: IntakeSlot) {
  return { status: 'SNOOZED', oneTimeOverrideDateIso, oneTimeOverrideTimeIso } as const;
}
