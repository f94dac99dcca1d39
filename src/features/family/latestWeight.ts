import { weightsOf } from '@/domain/members/weights';
import type { WeightRecord } from '@/domain/records/care';

export function latestWeight(records: readonly WeightRecord[], memberId: string): WeightRecord | undefined {
  return weightsOf(records, memberId).at(-1);
}
