import type { IntakeSlot } from '../records/course';
import { trimmed } from '../records/storedTexts';

export interface Moment {
  dateIso: string;
  timeHHmm: string;
}

/** The date that counts: a moved intake leaves its planned date as it was. */
export function slotDate(slot: IntakeSlot): string {
  return slot.oneTimeOverrideDateIso || slot.dateIso;
}

/** "HH:mm", or null for an intake without a time. */
export function slotTime(slot: IntakeSlot): string | null {
  return trimmed(slot.oneTimeOverrideTimeIso) || trimmed(slot.scheduledTimeIso) || null;
}

/** Tells the course's planned intakes apart, whichever device made their slots. */
export function plannedMomentOf({ dateIso, scheduledTimeIso }: IntakeSlot): string {
  return `${dateIso} ${scheduledTimeIso ?? 'as needed'}`;
}
