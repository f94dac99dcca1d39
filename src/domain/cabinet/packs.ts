import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import type { PackStatus } from '../records/enumerations';
import type { PackCycle } from './packPresets';

export interface PackSummary extends PackCycle {
  isWholePacks: boolean;
  packSize: number;
  activePack: CabinetBatch | null;
  /** In the order in which they are to be opened. */
  sealedPacks: CabinetBatch[];
  finishedOrDiscardedPacks: CabinetBatch[];
  sealedCount: number;
  /** The sealed packs and the open one. */
  totalUsablePacks: number;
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

declare const pending: never;

export function isWholePackMedicine(medicine: CabinetMedicine | null | undefined): boolean {
  return medicine?.packAccountingMode === 'WHOLE_PACKS';
}
export function inferBatchPackStatus(_pack: CabinetBatch): PackStatus {
  return pending;
}
export function normalizeWholePackMedicine(_medicine: CabinetMedicine, _dateIso?: string): CabinetMedicine {
  return pending;
}
export function appendWholePacksToMedicine(
  _medicine: CabinetMedicine,
  _count: number,
  _options: NewPacksOptions = {},
): CabinetMedicine {
  return pending;
}
export function adjustActivePackUnits(
  _medicine: CabinetMedicine,
  _units: number,
  _openedDateIso?: string,
  _options: { allowGrowPackSize?: boolean } = {},
): CabinetMedicine {
  return pending;
}
export function startNextSealedPack(
  _medicine: CabinetMedicine,
  _options: { today?: string; discardActiveRemainder?: boolean } = {},
): StartedPack {
  return pending;
}
export function summarizeMedicinePacks(_medicine: CabinetMedicine, _language?: string | null): PackSummary {
  return pending;
}
export function formatPacksCount(_count: number, _language?: string | null): string {
  return pending;
}
export const pluralPacksRu = formatPacksCount;
export function getExclusiveOwnerId(_medicine: CabinetMedicine | null | undefined): string | null {
  return pending;
}
export function canMemberUseCabinetMedicine(
  _medicine: CabinetMedicine,
  _memberId: string | null | undefined,
): boolean {
  return pending;
}
