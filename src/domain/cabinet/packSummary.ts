/*
 * Turns a medicine's stock into the figures and short texts that describe it. Stock in whole packs
 * is normalised first, then sorted into the open pack, the reserve and the used-up packs, and the
 * pill number, placebo flag and both texts follow from these. The normalised packs serve the
 * summary alone; the medicine passed in is not updated.
 */
import { tCore } from '@/core/texts';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import { batchesOf, isUsedUp, isWholePackMedicine, stockUnits } from './batches';
import {
  isOpenPack,
  normalizeWholePackMedicine,
  packSizeOr,
  sealedInOpeningOrder,
} from './packNormalization';
import { PACK_CYCLE_PRESETS, type PackCycle } from './packPresets';

export interface PackSummary extends PackCycle {
  isWholePacks: boolean;
  /**
   * The open pack's own size if there is one, otherwise the medicine's.
   */
  packSize: number;
  activePack: CabinetBatch | null;
  /** In the order in which they are to be opened. */
  sealedPacks: CabinetBatch[];
  /**
   * Also holds a pack with no units left, whatever its status says.
   */
  finishedOrDiscardedPacks: CabinetBatch[];
  sealedCount: number;
  /** The sealed packs and the open one. */
  totalUsablePacks: number;
  /**
   * For a medicine counted in units this is its whole stock, although there is no active pack.
   */
  activeRemaining: number;
  activeTaken: number;
  /** The position in its pack of the next unit, from 1. */
  nextPillNumber: number | null;
  nextPillIsPlacebo: boolean;
  /** One line on the stock, in the language asked for. */
  compactSummaryRu: string;
  /** A few words for today's intake: pill number, placebo or new pack. */
  todaySlotMetaRu: string | null;
}

/** Describes a medicine's stock pack by pack. One counted in units has none, only its figures. */
export function summarizeMedicinePacks(medicine: CabinetMedicine, language?: string | null): PackSummary {
  const lng = language || undefined;
  const packSize = packSizeOr(medicine.packSize);
  const cycle = packCycleOf(medicine);
  if (!isWholePackMedicine(medicine)) {
    return {
      ...cycle,
      isWholePacks: false,
      packSize,
      activePack: null,
      sealedPacks: [],
      finishedOrDiscardedPacks: [],
      sealedCount: 0,
      totalUsablePacks: 0,
      activeRemaining: medicine.remainingUnits,
      activeTaken: 0,
      nextPillNumber: null,
      nextPillIsPlacebo: false,
      compactSummaryRu: tCore('packs.summary.unitsOfPack', {
        lng,
        remaining: medicine.remainingUnits,
        packSize,
      }),
      todaySlotMetaRu: null,
    };
  }

  const packs = batchesOf(normalizeWholePackMedicine(medicine));
  // Normalising can leave several broken packs open; the first in list order is the one described.
  const activePack = packs.find(isOpenPack) ?? null;
  const sealedPacks = sealedInOpeningOrder(packs);
  const sealedCount = sealedPacks.length;
  const size = activePack?.packSize ?? packSize;
  const activeRemaining = activePack?.remainingUnits ?? 0;
  // With 5 of 28 units left, 23 are taken and the next pill is number 24.
  const activeTaken = activePack ? stockUnits(size - activeRemaining) : 0;
  const firstOfNextPack = sealedCount > 0 ? 1 : null;
  // A part of a pill taken doesn't move the number on: 23.5 taken still gives 24. The cap keeps
  // the number within the pack.
  const nextPillNumber = activePack ? Math.min(size, Math.trunc(activeTaken) + 1) : firstOfNextPack;
  const { activeUnitsPerPack, placeboUnitsPerPack } = cycle;
  // In a cycle of 24 active and 4 placebo units, pill 24 is the last active one and 25 the first
  // placebo. Without a known active count, or with no placebo units, the answer is false.
  const nextPillIsPlacebo =
    nextPillNumber !== null &&
    activeUnitsPerPack !== null &&
    (placeboUnitsPerPack ?? 0) > 0 &&
    nextPillNumber > activeUnitsPerPack;

  const reserve = formatPacksCount(sealedCount, lng);
  const stockText = () => {
    if (activePack && sealedCount > 0) {
      return tCore('packs.summary.activeWithReserve', {
        lng,
        remaining: activeRemaining,
        packSize: size,
        reserve,
      });
    }
    if (activePack)
      return tCore('packs.summary.lastPack', { lng, remaining: activeRemaining, packSize: size });
    return sealedCount > 0
      ? tCore('packs.summary.onlyReserve', { lng, reserve, packSize })
      : tCore('packs.summary.empty', { lng });
  };
  const todayText = () => {
    if (activePack) {
      const key = nextPillIsPlacebo ? 'packs.summary.slotPlacebo' : 'packs.summary.slotActive';
      return tCore(key, { lng, day: nextPillNumber, packSize: size });
    }
    // With only sealed packs the size shown is the medicine's, which may differ from that of the
    // pack opened next.
    return sealedCount > 0
      ? tCore('packs.summary.slotNew', { lng, packSize })
      : tCore('packs.summary.slotEmpty', { lng });
  };
  return {
    ...cycle,
    isWholePacks: true,
    packSize: size,
    activePack,
    sealedPacks,
    finishedOrDiscardedPacks: packs.filter((pack) => isUsedUp(pack) || pack.remainingUnits === 0),
    sealedCount,
    totalUsablePacks: sealedCount + (activePack ? 1 : 0),
    activeRemaining,
    activeTaken,
    nextPillNumber,
    nextPillIsPlacebo,
    compactSummaryRu: stockText(),
    todaySlotMetaRu: todayText(),
  };
}

/** "2 packs". */
export function formatPacksCount(count: number, language?: string | null): string {
  return tCore('packs.count', { lng: language || undefined, count });
}

/**
 * Despite its name it follows the language it is given.
 */
export const pluralPacksRu = formatPacksCount;

/** A medicine's own figures win over its preset's. */
function packCycleOf(medicine: CabinetMedicine): PackCycle {
  // Each figure falls back by itself, so a medicine may set its active units and keep the preset's
  // pause. Zero counts as a figure of its own. A stored preset that the table doesn't know adds
  // nothing, which leaves null.
  const preset = medicine.packCyclePreset && PACK_CYCLE_PRESETS[medicine.packCyclePreset];
  return {
    activeUnitsPerPack: medicine.activeUnitsPerPack ?? preset?.activeUnitsPerPack ?? null,
    placeboUnitsPerPack: medicine.placeboUnitsPerPack ?? preset?.placeboUnitsPerPack ?? null,
    pauseDaysAfterPack: medicine.pauseDaysAfterPack ?? preset?.pauseDaysAfterPack ?? null,
  };
}
