import { timeOfMark } from '@/domain/intakes/takenTime';
import type { IntakeSlot } from '@/domain/records/course';
import type { SkipReason } from '@/domain/records/enumerations';

/** What is entered about an intake before it is marked. */
export interface IntakeEntry {
  /** "HH:mm", or empty when nobody has said it. */
  takenAt: string;
  dose: number;
  /** Null when the dose was not typed. */
  doseText: string | null;
  /** Of a taken intake as of a skipped one. */
  note: string;
  skipReason: SkipReason;
  /** "HH:mm". */
  otherTime: string;
}

/** What the fields hold until somebody changes them. A page may lie open for hours before the dose is given. */
export function intakeEntryOf(slot: IntakeSlot, now: string): Omit<IntakeEntry, 'dose'> {
  return {
    takenAt: slot.takenAtIso || (timeOfMark(slot) === null ? '' : now),
    doseText: null,
    note: slot.note ?? '',
    skipReason: 'FORGOT',
    otherTime: slot.oneTimeOverrideTimeIso || slot.scheduledTimeIso || '12:00',
  };
}
