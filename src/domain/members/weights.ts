import type { WeightRecord } from '../records/care';
import { positiveOr } from '../records/storedNumbers';
import { trimmed } from '../records/storedTexts';

/**
 * Gives the member's weights, the newest last; of several on one day, the one that was added last. A record without a
 * day or a weight is left out: it would stand for the newest, or spoil the chart.
 */
export function weightsOf(records: readonly WeightRecord[], memberId: string): WeightRecord[] {
  return records
    .filter(
      (record) =>
        record.memberId === memberId && trimmed(record.dateIso) && positiveOr(record.weightKg, null),
    )
    .sort((a, b) => Number(a.dateIso > b.dateIso) - Number(a.dateIso < b.dateIso));
}
