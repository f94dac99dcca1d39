import { compareExpiry, firstThose } from '@/domain/cabinet/batches';
import { isWholePackMedicine } from '@/domain/cabinet/packs';
import type { CabinetBatch, CabinetMedicine } from '@/domain/records/cabinet';

/**
 * Gives the batches or packs that can be adjusted: those that still hold units, behind the used-up ones that are asked
 * for by their ids. When there is none of either, all of them.
 */
export function offeredBatches(
  medicine: CabinetMedicine,
  askedIds: readonly (string | null)[],
): readonly CabinetBatch[] {
  const batches = medicine.batches ?? [];
  const isUsable = ({ remainingUnits, packStatus }: CabinetBatch) =>
    remainingUnits > 0 &&
    (!isWholePackMedicine(medicine) || packStatus === 'ACTIVE' || packStatus === 'SEALED');
  const offered = [
    ...batches.filter((batch) => askedIds.includes(batch.id) && !isUsable(batch)),
    ...batches.filter(isUsable),
  ];
  return offered.length > 0 ? offered : batches;
}

/**
 * Gives the batch that is adjusted unless the user picks another: the one asked for, else the open pack; of loose
 * batches an opened one, then the first to expire. Null for a medicine without batches.
 */
export function defaultBatchId(medicine: CabinetMedicine, askedId: string | null): string | null {
  const offered = offeredBatches(medicine, [askedId]);
  const asked = offered.find((batch) => batch.id === askedId);
  if (asked) return asked.id;
  const isInUse = ({ packStatus, openedDateIso }: CabinetBatch) =>
    isWholePackMedicine(medicine) ? packStatus === 'ACTIVE' : Boolean(openedDateIso);
  const byExpiry = isWholePackMedicine(medicine) ? () => 0 : compareExpiry;
  const [first] = [...offered].sort((a, b) => firstThose(isInUse)(a, b) || byExpiry(a, b));
  return first?.id ?? null;
}
