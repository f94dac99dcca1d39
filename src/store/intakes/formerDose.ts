import type { Course, IntakeSlot } from '@/domain/records/course';
import { resolveCourseForDate } from '@/domain/schedule/courseForDate';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';

/**
 * Lets an intake of a day before a change of its course keep the dose that it had: it may still be answered, and stands
 * in the history, while the course knows only its present doses.
 *
 * `former` is the course before, with the change as its pending update.
 */
export function withFormerDose(slot: IntakeSlot, former: Course | undefined): IntakeSlot {
  const changesOn = former?.pendingUpdate?.effectiveDateIso;
  if (!changesOn || !slot.scheduledTimeIso || slot.dateIso >= changesOn) return slot;
  const dose = resolveSlotDoseAmount(former, slot);
  const isSame = dose === resolveSlotDoseAmount(resolveCourseForDate(former, changesOn), slot);
  return isSame ? slot : { ...slot, actualDoseAmount: dose };
}
