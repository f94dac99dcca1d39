import { nowTimeHHmm } from '@/core/dates';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { SkipReason } from '@/domain/records/enumerations';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';

/** What is entered about an intake before it is marked. */
export interface IntakeEntry {
  /** "HH:mm". */
  takenAt: string;
  dose: number;
  /** Of a taken intake as of a skipped one. */
  note: string;
  skipReason: SkipReason;
  /** "HH:mm". */
  otherTime: string;
}

export function intakeEntryOf(slot: IntakeSlot, course: Course): IntakeEntry {
  return {
    takenAt: slot.takenAtIso || nowTimeHHmm(),
    dose: resolveSlotDoseAmount(course, slot),
    note: slot.note ?? '',
    skipReason: 'FORGOT',
    otherTime: slot.oneTimeOverrideTimeIso || slot.scheduledTimeIso || '12:00',
  };
}
