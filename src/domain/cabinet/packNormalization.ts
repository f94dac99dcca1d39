import { todayIso } from '@/core/dates';
import type { CabinetBatch, CabinetMedicine } from '../records/cabinet';
import { changeList, changeRecord } from '../records/change';
import type { PackStatus } from '../records/enumerations';
import { numberOr } from '../records/storedNumbers';
import {
  batchesOf,
  compareExpiry,
  comparePackIndex,
  isUsedUp,
  isWholePackMedicine,
  stockUnits,
  sumOfPacks,
} from './batches';

const DEFAULT_PACK_SIZE = 28;
const PACK_STATUSES: ReadonlySet<unknown> = new Set<PackStatus>([
  'SEALED',
  'ACTIVE',
  'FINISHED',
  'DISCARDED',
]);
/** More packs than anyone keeps. */
const TOO_MANY_PACKS = 1000;
/** Keeps a rounding remainder from counting as one more pack, or as one less. */
const TOLERANCE = 0.0001;

/** Says what a pack without a status is. */
export function inferBatchPackStatus(pack: CabinetBatch): PackStatus {
  if (!(pack.remainingUnits > 0)) return 'FINISHED';
  return pack.openedDateIso || pack.remainingUnits < pack.packSize ? 'ACTIVE' : 'SEALED';
}

/** Reads a pack size, which older records and other devices may have as text or not at all. */
export function packSizeOr(value: unknown, fallback = DEFAULT_PACK_SIZE): number {
  return Math.max(1, Number(value) || fallback);
}

/**
 * Brings the packs of a medicine counted in whole packs into a consistent shape: every pack has a status, an
 * index and a size that holds its units, and no full pack stands open beside another open one. Normalising
 * again gives the same medicine with the same ids, whichever device does it.
 */
export function normalizeWholePackMedicine(
  medicine: CabinetMedicine,
  dateIso: string = todayIso(),
): CabinetMedicine {
  if (!isWholePackMedicine(medicine)) return medicine;
  const packSize = packSizeOr(medicine.packSize);
  const stored = batchesOf(medicine);
  const packs = resealOpenedInVain(
    stored.length > 0 ? splitIntoPacks(stored, packSize) : packsFromUnits(medicine, packSize, dateIso),
  );
  return changeRecord(withPacks(medicine, packs), { packSize });
}

function splitIntoPacks(stored: readonly CabinetBatch[], medicinePackSize: number): CabinetBatch[] {
  let lastIndex = Math.max(...stored.map((pack, position) => numberOr(pack.packIndex, position + 1)));
  return stored.flatMap((pack, position) => {
    const units = stockUnits(pack.remainingUnits);
    const size = plausibleSize(packSizeOr(pack.packSize, medicinePackSize), units);
    const packIndex = numberOr(pack.packIndex, position + 1);
    const packStatus = PACK_STATUSES.has(pack.packStatus)
      ? pack.packStatus
      : inferBatchPackStatus({ ...pack, packSize: size, remainingUnits: units });
    const fields: Partial<CabinetBatch> = { packSize: size, packIndex, packStatus, remainingUnits: units };
    if (isUsedUp(fields)) return changeRecord(pack, { ...fields, remainingUnits: 0 });
    if (units <= size) return changeRecord(pack, fields);

    // A batch entered as one holds several packs.
    const extraPacks = Math.floor((units - TOLERANCE) / size);
    const ownUnits = stockUnits(units - extraPacks * size);
    const isOpen = ownUnits < size || Boolean(pack.openedDateIso);
    return [
      { ...pack, ...fields, remainingUnits: ownUnits, packStatus: isOpen ? 'ACTIVE' : 'SEALED' },
      ...Array.from({ length: extraPacks }, () => {
        lastIndex += 1;
        return sealedPack(`${pack.id}_split_${lastIndex}`, lastIndex, size, pack);
      }),
    ];
  });
}

/** The loose units of a medicine that had no packs: a broken pack is the open one, the full ones wait. */
function packsFromUnits(medicine: CabinetMedicine, packSize: number, dateIso: string): CabinetBatch[] {
  const units = stockUnits(medicine.remainingUnits);
  const size = plausibleSize(packSize, units);
  const fullPacks = Math.floor((units + TOLERANCE) / size);
  const remainder = stockUnits(units - fullPacks * size);
  const count = fullPacks + (remainder > 0 ? 1 : 0);
  const packs = Array.from({ length: count }, (_, position) =>
    sealedPack(`pack_${medicine.id}_${position + 1}`, position + 1, size, medicine),
  );
  const openedDateIso = medicine.openedDateIso || (remainder > 0 ? dateIso : null);
  if (packs.length > 0 && openedDateIso) {
    packs[0] = { ...packs[0], packStatus: 'ACTIVE', remainingUnits: remainder || size, openedDateIso };
  }
  return packs;
}

/**
 * A mistyped stock would become millions of packs, and the app would stand still. It stays one large pack,
 * which the user can put right.
 */
function plausibleSize(size: number, units: number): number {
  return units > size * TOO_MANY_PACKS ? units : size;
}

/** Of several open packs the one nearest its end stays open; the others, if still full, are sealed again. */
function resealOpenedInVain(packs: CabinetBatch[]): CabinetBatch[] {
  const open = packs.filter(isOpenPack);
  if (open.length < 2) return packs;
  const [inUse] = open.sort(
    (a, b) => a.remainingUnits - b.remainingUnits || compareExpiry(a, b) || comparePackIndex(a, b),
  );
  const isOpenedInVain = (pack: CabinetBatch) =>
    pack !== inUse && open.includes(pack) && pack.remainingUnits >= pack.packSize;
  return packs.map((pack) =>
    isOpenedInVain(pack) ? { ...pack, packStatus: 'SEALED', openedDateIso: null } : pack,
  );
}

/** A full pack, which takes batch and dates from where it comes from. */
export function sealedPack(
  id: string,
  packIndex: number,
  packSize: number,
  origin: Partial<Pick<CabinetBatch, 'batchNumber' | 'expiryDateIso' | 'shelfLifeAfterOpeningDays'>>,
): CabinetBatch {
  return {
    id,
    batchNumber: origin.batchNumber ?? null,
    expiryDateIso: origin.expiryDateIso ?? null,
    openedDateIso: null,
    shelfLifeAfterOpeningDays: origin.shelfLifeAfterOpeningDays ?? null,
    remainingUnits: packSize,
    packSize,
    packStatus: 'SEALED',
    packIndex,
  };
}

export function isOpenPack(pack: CabinetBatch): boolean {
  return pack.packStatus === 'ACTIVE' && pack.remainingUnits > 0;
}

/** Gives the packs in reserve, the one to open next first. */
export function sealedInOpeningOrder(packs: readonly CabinetBatch[]): CabinetBatch[] {
  return packs
    .filter((pack) => pack.packStatus === 'SEALED' && pack.remainingUnits > 0)
    .sort((a, b) => compareExpiry(a, b) || comparePackIndex(a, b));
}

/** Gives the medicine these packs, and their units as its total. */
export function withPacks(medicine: CabinetMedicine, packs: CabinetBatch[]): CabinetMedicine {
  return changeRecord(medicine, {
    batches: changeList(medicine.batches, packs),
    remainingUnits: sumOfPacks(packs),
  });
}
