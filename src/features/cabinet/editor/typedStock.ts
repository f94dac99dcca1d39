import { readTypedNumber } from '@/core/numbers';
import { USUAL_PACK_SIZE } from '@/domain/intakes/doseRules';
import { FIGURE_RULES, type FigureRule, keeping } from '@/domain/intakes/typedFigures';
import type { CabinetMedicine } from '@/domain/records/cabinet';

export function packSizeRule(stored: CabinetMedicine | undefined): FigureRule {
  return stored ? keeping(FIGURE_RULES.packSize, stored.packSize) : FIGURE_RULES.packSize;
}

/** The usual size where nothing was typed. What is no size is not saved, and counts as the usual one meanwhile. */
export function readPackSize(text: string): number {
  const size = readTypedNumber(text);
  return size && Number.isFinite(size) ? Math.max(1, size) : USUAL_PACK_SIZE;
}

/** Nothing typed means one full pack. */
export function readRemaining(text: string, packSize: number): number {
  const units = readTypedNumber(text);
  return text.trim() !== '' && Number.isFinite(units) ? Math.max(0, units) : packSize;
}

/** Gives null for what cannot be left in a pack. Here nothing typed means that nothing is left. */
export function readActivePackRemaining(text: string): number | null {
  const units = readTypedNumber(text);
  return Number.isFinite(units) && units >= 0 ? units : null;
}
