import type { WeightRecord } from '@/domain/records/care';

/** Gives the member's newest weight; of several on one day, the one that was added last. */
export function latestWeight(records: readonly WeightRecord[], memberId: string): WeightRecord | undefined {
  let latest: WeightRecord | undefined;
  for (const record of records) {
    if (record.memberId === memberId && !(latest && record.dateIso < latest.dateIso)) latest = record;
  }
  return latest;
}
