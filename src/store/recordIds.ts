import { generateClientUuid } from '@/core/ids';

/** Gives a new record its id: "cab_1f0c9a2e". */
export function newRecordId(prefix: string): string {
  return `${prefix}_${generateClientUuid().slice(0, 8)}`;
}

/** "pack_1f0c9a2e_3". */
export function newPackId(packIndex: number): string {
  return `${newRecordId('pack')}_${packIndex}`;
}
