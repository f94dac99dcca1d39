import { formatDecimalLocalized, roundToDecimals } from '@/core/numbers';
import type { CareEvent, WeightRecord } from '@/domain/records/care';
import { compareDates } from '../compareDates';

/** Writes how much heavier the pet was than the time before, or null when there was none: "+0.15". */
export function weightChange(
  weight: WeightRecord | undefined,
  former: WeightRecord | undefined,
  language?: string,
): string | null {
  if (!weight || !former) return null;
  const change = roundToDecimals(weight.weightKg - former.weightKg, 2);
  return `${change < 0 ? '' : '+'}${formatDecimalLocalized(change, 2, language)}`;
}

/** Sorts the pet's care by what is to come, soonest first, and what was done, newest first. */
export function petCare(events: readonly CareEvent[], petId: string) {
  const own = events.filter(({ memberId }) => memberId === petId).sort(compareDates);
  return {
    upcoming: own.filter(({ status }) => status === 'SCHEDULED'),
    done: own.filter(({ status }) => status === 'DONE').reverse(),
  };
}
