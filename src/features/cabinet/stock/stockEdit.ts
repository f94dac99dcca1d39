import { isValidIsoDate } from '@/core/dates';
import { readTypedNumber, roundToDecimals } from '@/core/numbers';
import type { TextKey } from '@/core/textKeys';
import { stockUnits } from '@/domain/cabinet/batches';
import type { CabinetBatchPatch } from '@/domain/cabinet/stock';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import { stockUnitOfMedicine } from '@/domain/cabinet/stockUnit';
import { getUnitDoseConfig } from '@/domain/intakes/doseRules';
import { numberText } from '@/domain/intakes/typedFigures';
import type { CabinetBatch, CabinetMedicine } from '@/domain/records/cabinet';
import { defaultBatchId } from './offeredBatches';

/** The fields as typed. */
export interface StockTexts {
  amount: string;
  packSize: string;
  /** Dates are "YYYY-MM-DD", or empty for none. */
  expiry: string;
  opened: string;
  batchNumber: string;
}

/** What the user is changing. Its medicine has its packs normalised: only those have ids that the store finds. */
export interface StockEdit {
  /** Null for the medicine as a whole. */
  selectedBatchId: string | null;
  defaultId: string | null;
  texts: StockTexts;
  /** What the fields were filled with. Null when they no longer come from the store, which holds what was typed. */
  filledWith: StockTexts | null;
  /** With them open the whole batch is edited, otherwise only its amount. */
  detailsOpen: boolean;
  confirmingDelete: boolean;
  error: TextKey<'cabinet'> | null;
}

export type StockChange =
  | { kind: 'amount'; units: number; options: { batchId?: string; packSize?: number } }
  | { kind: 'batch'; batchId: string; patch: CabinetBatchPatch };

const BIG_STEP = 5;
/** From this size on, single units take too many presses. */
const LARGE_PACK = 20;

export function beginStockEdit(medicine: CabinetMedicine, initialBatchId: string | null): StockEdit {
  const defaultId = defaultBatchId(medicine, initialBatchId);
  return {
    ...filledFrom(medicine, defaultId),
    defaultId,
    detailsOpen: initialBatchId !== null,
  };
}

/**
 * Takes over what the store has changed meanwhile; gives the same edit when that is not shown here.
 *
 * 1. What was typed gives way to new figures of the same batch, and to nothing else.
 * 2. Another default batch takes the place of the former one, but not of a batch that the user picked himself.
 */
export function followStore(
  edit: StockEdit,
  medicine: CabinetMedicine,
  initialBatchId: string | null,
): StockEdit {
  const isGone = edit.selectedBatchId !== null && !findBatch(medicine, edit.selectedBatchId);
  if (isGone) return beginStockEdit(medicine, initialBatchId);
  const defaultId = defaultBatchId(medicine, initialBatchId);
  const stored = textsOf(medicine, edit.selectedBatchId);
  if (edit.filledWith === null) return { ...edit, defaultId, filledWith: stored };

  const followsDefault = edit.selectedBatchId === edit.defaultId && edit.selectedBatchId !== defaultId;
  if (followsDefault) return beginStockEdit(medicine, initialBatchId);
  if (!isSame(stored, edit.filledWith))
    return { ...edit, ...filledFrom(medicine, edit.selectedBatchId), defaultId };
  return defaultId === edit.defaultId ? edit : { ...edit, defaultId };
}

export function pickBatch(edit: StockEdit, medicine: CabinetMedicine, batchId: string): StockEdit {
  return { ...edit, ...filledFrom(medicine, batchId) };
}

export function findBatch(medicine: CabinetMedicine, batchId: string | null): CabinetBatch | undefined {
  return medicine.batches?.find((batch) => batch.id === batchId);
}

function filledFrom(medicine: CabinetMedicine, selectedBatchId: string | null) {
  const texts = textsOf(medicine, selectedBatchId);
  return { selectedBatchId, texts, filledWith: texts, confirmingDelete: false, error: null };
}

function textsOf(medicine: CabinetMedicine, batchId: string | null): StockTexts {
  const batch = findBatch(medicine, batchId);
  const { packSize, expiryDateIso, openedDateIso, batchNumber } = batch ?? medicine;
  return {
    amount: numberText(unitsOf(medicine, batch)),
    packSize: packSize ? numberText(packSize) : '',
    expiry: expiryDateIso ?? '',
    opened: openedDateIso ?? '',
    batchNumber: batchNumber ?? '',
  };
}

function unitsOf(medicine: CabinetMedicine, batch: CabinetBatch | undefined): number {
  return batch ? stockUnits(batch.remainingUnits) : getEffectiveCabinetRemaining(medicine);
}

function isSame(a: StockTexts, b: StockTexts): boolean {
  return JSON.stringify(a) === JSON.stringify(b);
}

/** What the sheet shows of the edit. */
export interface StockFigures {
  current: number;
  /** What will be there once it is saved. */
  target: number;
  change: number;
  capacity: number;
  /** By how much one press changes the amount; the larger one only where packs are large. */
  step: number;
  bigStep: number | null;
  presets: { name: 'empty' | 'half' | 'full'; units: number }[];
}

export function stockFigures({ selectedBatchId, texts }: StockEdit, medicine: CabinetMedicine): StockFigures {
  const batch = findBatch(medicine, selectedBatchId);
  const current = unitsOf(medicine, batch);
  const capacity = Math.max(1, (batch ?? medicine).packSize || 1);
  const typed = parseNum(texts.amount);
  const target = typed >= 0 ? typed : current;
  const half = roundToDecimals(capacity / 2, 1);
  const { step } = getUnitDoseConfig(stockUnitOfMedicine(medicine));
  return {
    current,
    target,
    change: roundToDecimals(target - current, 2),
    capacity,
    step: Math.max(1, step),
    bigStep: capacity >= LARGE_PACK ? BIG_STEP : null,
    presets: [
      { name: 'empty', units: 0 },
      ...(half > 0 && half < capacity ? [{ name: 'half', units: half } as const] : []),
      { name: 'full', units: capacity },
    ],
  };
}

/** Adds to what is typed, or to the present amount when that cannot be read. */
export function steppedAmount(text: string, current: number, by: number): string {
  const typed = parseNum(text);
  return numberText(Math.max(0, roundToDecimals((Number.isNaN(typed) ? current : typed) + by, 2)));
}

/** Reads the change to save, or the first thing that is wrong with it. Only open details are read. */
export function readStockChange(
  edit: StockEdit,
  medicine: CabinetMedicine,
): StockChange | { kind: 'error'; error: TextKey<'cabinet'> } {
  const { texts, detailsOpen } = edit;
  const batch = findBatch(medicine, edit.selectedBatchId);
  const units = parseNum(texts.amount);
  if (!(units >= 0)) return { kind: 'error', error: 'stockAdjust.errors.invalidAmount' };
  if (!detailsOpen) {
    const { capacity } = stockFigures(edit, medicine);
    const options = { ...(batch && { batchId: batch.id }), ...(units > capacity && { packSize: units }) };
    return { kind: 'amount', units, options };
  }

  const packSize = parseNum(texts.packSize);
  const [expiry, opened] = [texts.expiry.trim(), texts.opened.trim()];
  if (!(packSize > 0)) return { kind: 'error', error: 'stockAdjust.errors.invalidPackSize' };
  if (expiry && !isValidIsoDate(expiry)) return { kind: 'error', error: 'edit.errors.invalidExpiry' };
  if (opened && !isValidIsoDate(opened)) return { kind: 'error', error: 'edit.errors.invalidOpened' };
  if (!batch) return { kind: 'amount', units, options: { packSize } };
  return {
    kind: 'batch',
    batchId: batch.id,
    patch: {
      remainingUnits: units,
      packSize,
      expiryDateIso: expiry || null,
      batchNumber: texts.batchNumber.trim() || null,
      openedDateIso: opened || null,
    },
  };
}

/** Gives NaN for what is no amount. An empty field is none, or clearing it would write the stock off. */
function parseNum(text: string): number {
  const typed = text.trim() === '' ? Number.NaN : readTypedNumber(text);
  return Number.isFinite(typed) ? typed : Number.NaN;
}
