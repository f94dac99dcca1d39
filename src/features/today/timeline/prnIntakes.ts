import { addDays } from '@/core/dates';
import type { IntakeSlot } from '@/domain/records/course';

/** The intakes by which as-needed courses keep their limits. */
export interface PrnIntakes {
  ofDay: IntakeSlot[];
  ofDayBefore: IntakeSlot[];
}

/** Sorts out two days' intakes by the date on which they are filed: as-needed ones are never moved. */
export function findPrnIntakes(slots: readonly IntakeSlot[], dateIso: string): PrnIntakes {
  const dateBefore = addDays(dateIso, -1);
  const found: PrnIntakes = { ofDay: [], ofDayBefore: [] };
  for (const slot of slots) {
    if (slot.status !== 'TAKEN') continue;
    if (slot.dateIso === dateIso) found.ofDay.push(slot);
    else if (slot.dateIso === dateBefore) found.ofDayBefore.push(slot);
  }
  return found;
}
