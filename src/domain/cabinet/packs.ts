import { todayIso } from '@/core/dates';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import { numberOr } from '../records/storedNumbers';
import { batchesOf, isWholePackMedicine, stockUnits } from './batches';
import { getUsableBatches, NO_LABELS } from './expiry';
import { canMemberUseCabinetMedicine, getExclusiveOwnerId } from './ownership';
import {
  inferBatchPackStatus,
  isOpenPack,
  normalizeWholePackMedicine,
  packSizeOr,
  sealedInOpeningOrder,
  sealedPack,
  withPacks,
} from './packNormalization';
import { formatPacksCount, summarizeMedicinePacks } from './packSummary';

export {
  canMemberUseCabinetMedicine,
  formatPacksCount,
  getExclusiveOwnerId,
  inferBatchPackStatus,
  isWholePackMedicine,
  normalizeWholePackMedicine,
  summarizeMedicinePacks,
};

/** The most packs that are bought at once. */
const MOST_NEW_PACKS = 24;

export interface NewPacksOptions {
  today?: string;
  packSize?: number | null;
  /** Gets the pack's index. */
  idFactory?: (packIndex: number) => string;
  batchNumber?: string | null;
  expiryDateIso?: string | null;
  shelfLifeAfterOpeningDays?: number | null;
}

export interface StartedPack {
  updated: CabinetMedicine;
  openedPackId: string | null;
  discardedUnits: number;
}

export interface StartPackOptions {
  today?: string;
  /** Without it the open pack stays open beside the next one. */
  discardActiveRemainder?: boolean;
}

/** Reads how many packs were bought: at least one, at most 24 at a time. */
export function newPackCount(count: number): number {
  return Math.min(MOST_NEW_PACKS, Math.max(1, Math.trunc(count) || 1));
}

/**
 * What every way of restocking says of the medicine. What it said of stock that is used up says nothing of what was
 * bought.
 */
export function asRestocked(medicine: CabinetMedicine): Partial<CabinetMedicine> {
  return {
    ...(getUsableBatches(medicine).length === 0 && NO_LABELS),
    replenishedToday: true,
    isArchived: false,
  };
}

/** Adds packs that were bought. The medicine is counted in packs from then on, and comes back from the archive. */
export function appendWholePacksToMedicine(
  medicine: CabinetMedicine,
  count: number,
  options: NewPacksOptions = {},
): CabinetMedicine {
  const wholePacks: CabinetMedicine = { ...medicine, packAccountingMode: 'WHOLE_PACKS' };
  const normalized = normalizeWholePackMedicine(wholePacks, options.today);
  const packs = batchesOf(normalized);
  const packSize = packSizeOr(options.packSize, normalized.packSize);
  const firstIndex = nextPackIndex(packs);
  const makeId = options.idFactory ?? ((index: number) => `pack_${medicine.id}_${Date.now()}_${index}`);
  const origin = {
    batchNumber: options.batchNumber?.trim() || null,
    expiryDateIso: options.expiryDateIso?.trim() || null,
    shelfLifeAfterOpeningDays: options.shelfLifeAfterOpeningDays ?? medicine.shelfLifeAfterOpeningDays,
  };
  const added = Array.from({ length: newPackCount(count) }, (_, n) =>
    sealedPack(makeId(firstIndex + n), firstIndex + n, packSize, origin),
  );
  return {
    ...withPacks(normalized, [...packs, ...added]),
    ...asRestocked(normalized),
    packSize,
    inShoppingList: false,
  };
}

/**
 * Sets the units left in the open pack.
 *
 * 1. The open pack takes them; with `allowGrowPackSize` it may turn out larger than it was thought to be.
 * 2. Without an open pack the next sealed one is opened, unless it still is as full as asked for.
 * 3. Without any pack a new one is made.
 */
export function adjustActivePackUnits(
  medicine: CabinetMedicine,
  units: number,
  openedDateIso: string = todayIso(),
  { allowGrowPackSize = false }: { allowGrowPackSize?: boolean } = {},
): CabinetMedicine {
  const normalized = normalizeWholePackMedicine(medicine, openedDateIso);
  const packs = batchesOf(normalized);
  const target = stockUnits(units);
  const open = packs.find(isOpenPack);
  const pack = open ?? sealedInOpeningOrder(packs)[0];
  if (!pack) {
    if (target === 0) return normalized;
    const packSize = Math.max(normalized.packSize || 1, target);
    const id = `pack_${medicine.id}_adj_${Date.now()}`;
    const found = sealedPack(id, nextPackIndex(packs), packSize, medicine);
    const inUse: CabinetBatch = { ...found, packStatus: 'ACTIVE', remainingUnits: target, openedDateIso };
    return withPacks(normalized, [...packs, inUse]);
  }

  const packSize = allowGrowPackSize ? Math.max(pack.packSize, target) : pack.packSize;
  const remainingUnits = Math.min(packSize, target);
  if (!open && remainingUnits === pack.packSize) return normalized;
  return withPacks(
    normalized,
    replaced(packs, {
      ...pack,
      packSize,
      remainingUnits,
      packStatus: remainingUnits === 0 ? 'FINISHED' : 'ACTIVE',
      openedDateIso: open?.openedDateIso || openedDateIso,
    }),
  );
}

/**
 * Ends the open pack and opens the next one. What the old pack still held is thrown away.
 *
 * Undoing an intake can leave a second pack open. Then that one is the next, and no sealed pack is touched.
 */
export function startNextSealedPack(
  medicine: CabinetMedicine,
  { today = todayIso(), discardActiveRemainder = true }: StartPackOptions = {},
): StartedPack {
  const normalized = normalizeWholePackMedicine(medicine, today);
  const stored = batchesOf(normalized);
  const ending = stored.find(isOpenPack);
  const packs = stored.map((pack): CabinetBatch => {
    if (pack.packStatus !== 'ACTIVE') return pack;
    if (pack.remainingUnits === 0) return { ...pack, packStatus: 'FINISHED' };
    const isDiscarded = pack === ending && discardActiveRemainder;
    return isDiscarded ? { ...pack, packStatus: 'DISCARDED', remainingUnits: 0 } : pack;
  });
  const discardedUnits = ending && discardActiveRemainder ? ending.remainingUnits : 0;

  const alsoOpen = packs.find((pack) => isOpenPack(pack) && pack.id !== ending?.id);
  const sealed = sealedInOpeningOrder(packs)[0];
  const next = alsoOpen ?? sealed;
  if (!next) return { updated: withPacks(normalized, packs), openedPackId: null, discardedUnits };
  const openedDateIso = alsoOpen?.openedDateIso || today;
  const opened = replaced(packs, { ...next, packStatus: 'ACTIVE', openedDateIso });
  return {
    updated: { ...withPacks(normalized, opened), openedDateIso },
    openedPackId: next.id,
    discardedUnits,
  };
}

function replaced(packs: readonly CabinetBatch[], pack: CabinetBatch): CabinetBatch[] {
  return packs.map((other) => (other.id === pack.id ? pack : other));
}

function nextPackIndex(packs: readonly CabinetBatch[]): number {
  return Math.max(0, ...packs.map((pack) => numberOr(pack.packIndex, 0))) + 1;
}
