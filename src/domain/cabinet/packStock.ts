import { todayIso } from '@/core/dates';
import { roundToDecimals } from '@/core/numbers';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import { batchesOf, compareExpiry, comparePackIndex, firstThose, isUsedUp, stockUnits } from './batches';
import { normalizeWholePackMedicine, withPacks } from './packNormalization';

/* Taking from and putting back into a medicine that is counted in whole packs. */

export interface PackDeduction {
  updated: CabinetMedicine;
  deductedBatchId: string | null;
  finishedPack: boolean;
  remainingSealedPacks: number;
}

/** Less than this is a rounding remainder. */
const NOTHING = 0.0001;

/** Draws on the open pack and, when that runs out, opens the next one. */
export function deductPackUnits(medicine: CabinetMedicine, units: number, dateIso: string): PackDeduction {
  const normalized = normalizeWholePackMedicine(medicine, dateIso);
  const packs = [...batchesOf(normalized)];
  const inOrder = packs
    .filter((pack) => !isUsedUp(pack) && pack.remainingUnits > 0)
    .sort((a, b) => firstThose(isActive)(a, b) || compareExpiry(a, b) || comparePackIndex(a, b));

  let need = units;
  let deductedBatchId: string | null = null;
  let finishedPack = false;
  for (const pack of inOrder) {
    if (need <= 0) break;
    const taken = Math.min(pack.remainingUnits, need);
    const remainingUnits = stockUnits(pack.remainingUnits - taken);
    need = roundToDecimals(need - taken, 2);
    deductedBatchId ??= pack.id;
    finishedPack ||= remainingUnits === 0;
    packs[packs.indexOf(pack)] = {
      ...pack,
      remainingUnits,
      packStatus: remainingUnits === 0 ? 'FINISHED' : 'ACTIVE',
      openedDateIso: pack.openedDateIso || dateIso,
    };
  }

  const updated = withPacks(normalized, packs);
  return {
    updated: deductedBatchId ? { ...updated, openedDateIso: updated.openedDateIso || dateIso } : updated,
    deductedBatchId,
    finishedPack,
    remainingSealedPacks: packs.filter((pack) => pack.packStatus === 'SEALED' && pack.remainingUnits > 0)
      .length,
  };
}

/**
 * Puts units back: into the pack they came from, then into open packs, then into finished ones from the
 * latest back, then into sealed ones. What was thrown away stays so. Units without room are dropped, as a
 * pack never holds more than its size.
 */
export function restorePackUnits(
  medicine: CabinetMedicine,
  units: number,
  batchId?: string | null,
): CabinetMedicine {
  const normalized = normalizeWholePackMedicine(medicine, todayIso());
  const packs = [...batchesOf(normalized)];
  if (packs.length === 0) {
    return { ...normalized, remainingUnits: stockUnits(normalized.remainingUnits + units) };
  }
  const inOrder = new Set([
    ...packs.filter((pack) => pack.id === batchId),
    ...packs.filter(isActive),
    ...packs.filter((pack) => pack.packStatus === 'FINISHED').reverse(),
    ...packs.filter((pack) => pack.packStatus === 'SEALED'),
  ]);

  let left = units;
  for (const pack of inOrder) {
    const room = stockUnits(pack.packSize - pack.remainingUnits);
    if (left <= NOTHING) break;
    if (room <= NOTHING || pack.packStatus === 'DISCARDED') continue;
    const amount = Math.min(room, left);
    left = roundToDecimals(left - amount, 2);
    const remainingUnits = stockUnits(pack.remainingUnits + amount);
    const isFull = remainingUnits >= pack.packSize;
    packs[packs.indexOf(pack)] = {
      ...pack,
      remainingUnits,
      packStatus: isFull ? 'SEALED' : 'ACTIVE',
      openedDateIso: isFull ? null : pack.openedDateIso,
    };
  }
  return withPacks(normalized, packs);
}

function isActive(pack: CabinetBatch): boolean {
  return pack.packStatus === 'ACTIVE';
}
