import type { WeightRecord } from '@/domain/records/care';
import { weightsOf } from '@/domain/weights';

export function latestWeight(records: readonly WeightRecord[], memberId: string): WeightRecord | undefined {
  return weightsOf(records, memberId).at(-1);
}
