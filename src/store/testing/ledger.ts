import { expect } from 'vitest';
import { addDays, todayIso } from '@/core/dates';
import { isOnlyPlanned } from '@/domain/intakes/openSlot';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { PLANNED_DAYS } from '../intakes/rollingSlots';
import type { TestDevice } from './createTestDevices';
import { courseOn, slotsOn, stockOn, UNITS_AT_FIRST } from './createTestFamily';

/** "either": two people contradicted each other, and neither could know it. */
type Outcome = 'taken' | 'not taken' | 'either';

/** What people did, and what therefore has to hold on every device once all have heard of it. */
export function createLedger(devices: readonly TestDevice[]) {
  const outcomes = new Map<string, Outcome>();
  const skipped = new Set<string>();
  const touched = new Set<string>();
  /** The last decision on each course, unless it crossed another. */
  const decisions = new Map<string, Partial<Course>>();
  /** Whether each course is hidden; undefined once two decisions on that have crossed. */
  const visibilities = new Map<string, Course['visibility']>();
  const movers = new Set<TestDevice>();

  const isUnsentElsewhere = (device: TestDevice, id: string, operation?: string) =>
    devices.some(
      (other) =>
        other !== device &&
        other
          .state()
          .outbox.some((row) => row.entityId === id && (!operation || row.operation === operation)),
    );

  function checkMarks(slots: readonly IntakeSlot[], courseId: string) {
    const statuses = new Map(slots.map(({ id, status }) => [id, status]));
    expect(statuses.size, 'one slot an id').toBe(slots.length);
    for (const id of new Set([...statuses.keys(), ...touched])) {
      if (!id.includes(courseId)) continue;
      const outcome = outcomes.get(id) ?? 'not taken';
      if (outcome !== 'either')
        expect(statuses.get(id) === 'TAKEN' ? 'taken' : 'not taken', id).toBe(outcome);
      if (skipped.has(id) && !outcomes.has(id)) expect(statuses.get(id), id).toBe('MISSED');
    }
  }

  /** Every course has one dose in the morning and one in the evening, whatever their times. */
  function checkDay(course: Course, slots: readonly IntakeSlot[], dateIso: string) {
    const times = course.status === 'ACTIVE' && course.schedule.kind === 'DAILY' ? course.schedule.times : [];
    const day = slots.filter((slot) => slot.dateIso === dateIso);
    const timeOf = (slot: IntakeSlot) => slot.scheduledTimeIso ?? '';
    const open = day.filter(isOnlyPlanned);
    expect(
      open.filter((slot) => !times.includes(timeOf(slot))),
      'not planned',
    ).toEqual([]);
    for (const time of times) {
      const dose = day.filter((slot) => timeOf(slot) < '14:00' === time < '14:00');
      if (dose.some(({ status }) => status === 'TAKEN')) {
        expect(
          dose.filter((slot) => isOnlyPlanned(slot) && !touched.has(slot.id)),
          'asked for twice',
        ).toEqual([]);
      } else if (day.filter(({ status }) => status === 'TAKEN').length < times.length) {
        // A dose that two people gave, each at the time that he knew, may count for both.
        expect(dose.map(timeOf), `not asked for on ${dateIso}`).toContain(time);
      }
    }
  }

  return {
    answer(device: TestDevice, { id, status }: IntakeSlot, act: 'take' | 'undo' | 'skip' | 'snooze') {
      touched.add(id);
      // Of two skips or snoozes either may stay.
      if (act === 'skip' && !isUnsentElsewhere(device, id)) skipped.add(id);
      else skipped.delete(id);
      if (act === 'take') outcomes.set(id, 'taken');
      if (act === 'undo' && status === 'TAKEN') {
        outcomes.set(id, isUnsentElsewhere(device, id, 'MARK_TAKEN') ? 'either' : 'not taken');
      }
    },

    decide(device: TestDevice, course: Course, decision: Partial<Course>) {
      const isCrossed = isUnsentElsewhere(device, course.id);
      const visibility = visibilities.get(course.id);
      // With changes of its own unsent, it may show the right half by chance.
      const hasUnsent = device.state().outbox.some(({ entityId }) => entityId === course.id);
      const isOutdated =
        hasUnsent && visibilities.has(course.id) && [...movers].some((mover) => mover !== device);
      const knowsItsHalf = !isOutdated && (!visibilities.has(course.id) || visibility === course.visibility);
      decisions.set(course.id, isCrossed || !knowsItsHalf ? {} : decision);
      if (!decision.visibility) return;
      const isSure =
        !visibilities.has(course.id) || visibility === decision.visibility || (knowsItsHalf && !isCrossed);
      visibilities.set(course.id, isSure ? decision.visibility : undefined);
      movers.add(device);
    },

    check(device: TestDevice, courseId: string) {
      const course = courseOn(device, courseId);
      const visibility = visibilities.get(courseId);
      expect(course).toMatchObject({
        id: courseId,
        ...decisions.get(courseId),
        ...(visibility && { visibility }),
      });
      if (!course) return;
      const slots = slotsOn(device, courseId);
      checkMarks(slots, courseId);
      for (let ahead = 0; ahead < PLANNED_DAYS; ahead++) checkDay(course, slots, addDays(todayIso(), ahead));
      const units = UNITS_AT_FIRST - slots.filter(({ status }) => status === 'TAKEN').length;
      expect(stockOn(device, courseId), 'stock').toEqual([units, units]);
    },
  };
}

export type Ledger = ReturnType<typeof createLedger>;
